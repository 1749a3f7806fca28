import { css } from '@emotion/css';
import { type ComponentType, createContext, type PropsWithChildren, use } from 'react';
import { type DesignTokens, designTokens } from './design-tokens';
import { globalThemeStyles } from './global-styles';

const ThemeContext = createContext(designTokens);

export const useDesignTokens = (): DesignTokens => use(ThemeContext);

const column = css({ display: 'flex', flexDirection: 'column', height: '100%', background: 'var(--gray-1)' });

function TokensOnly({ children }: PropsWithChildren) {
  return <ThemeContext value={designTokens}>{children}</ThemeContext>;
}

/** The page itself loads the kit's style sheet. */
export function ThemeRoot({ children }: PropsWithChildren) {
  return (
    <TokensOnly>
      <div className={globalThemeStyles(designTokens)}>
        <div className={column}>{children}</div>
      </div>
    </TokensOnly>
  );
}

export function themeWrapperForMode(mode?: number): ComponentType<PropsWithChildren> {
  return mode === 1 ? TokensOnly : ThemeRoot;
}
