/*
 * Containers that give the screens their cards, tab panels and columns. A route's tab panel takes
 * its id and label from `tabPanelOf` and spreads them onto either panel component; cards and
 * columns go inside. They keep no state and pass their remaining props straight to a `div`.
 */
import { css, cx } from '@emotion/css';
import type { AriaRole, ReactNode } from 'react';
import { type AgentRoute, NARROW_WINDOW_WIDTH } from '../../model';
import { designTokens } from '../theme/design-tokens';
import { focusRing } from '../theme/focus-ring';

/**
 * An undefined value leaves its attribute out of the page.
 */
type DataAttributes = Record<`data-${string}`, string | undefined>;

interface SectionPanelProps {
  title?: string;
  titleDataQa?: DataAttributes;
  id?: string;
  className?: string;
  dataQa?: DataAttributes;
  role?: AriaRole;
  inert?: boolean;
  children?: ReactNode;
}

const heading = css({ marginBottom: 8, fontSize: 'inherit', lineHeight: '20px' });
const card = css({
  height: 'fit-content',
  padding: 24,
  '& a:focus-visible': focusRing(designTokens.focusDoubleBoxShadow),
});

/**
 * The id, role, `inert` and children travel in `rest` to the card, not to the heading, which is a
 * sibling before it. `inert` therefore doesn't cover the title.
 */
export function SectionPanel({ title, titleDataQa, className, dataQa, ...rest }: SectionPanelProps) {
  return (
    <>
      {title && (
        <h2 className={heading} {...titleDataQa}>
          {title}
        </h2>
      )}
      <div className={cx('strell-card', card, className)} {...dataQa} {...rest} />
    </>
  );
}

interface TabPanelProps {
  id?: string;
  role?: AriaRole;
  /** The id of the tab that names the panel. */
  ariaLabelledby?: string;
  children?: ReactNode;
}

const centred = css({
  width: 'fit-content',
  maxWidth: '100%',
  height: '100%',
  maxHeight: 'calc(100% - 32px)',
  margin: '20px auto 0',
});
/**
 * Without `minHeight: 0` a flex item won't shrink below its content, and a long panel would push
 * past its parent.
 */
const filling = css({ flex: 1, minHeight: 0, overflow: 'hidden' });

/** The props that pair a route's panel with its tab in the top bar. */
export const tabPanelOf = (route: AgentRoute): TabPanelProps => ({
  id: `${route}-tabpanel`,
  role: 'tabpanel',
  ariaLabelledby: `${route}-tab`,
});

/**
 * As wide as its content and centred, where `TabPanelContainer` takes up the free space of a flex
 * parent. `ariaLabelledby` is taken out of the rest because the DOM attribute is spelled
 * differently.
 */
export function InteractionTabPanel({ ariaLabelledby, ...rest }: TabPanelProps) {
  return <div className={centred} aria-labelledby={ariaLabelledby} {...rest} />;
}

export function TabPanelContainer({ ariaLabelledby, ...rest }: TabPanelProps) {
  return <div className={filling} aria-labelledby={ariaLabelledby} {...rest} />;
}

/**
 * The columns and their gap need 944 pixels. In a narrow window they give way to one column of at
 * most 620 pixels, with rows as high as their content.
 */
const twoColumns = css({
  display: 'grid',
  gridTemplate: '100% / 624px 304px',
  gap: 16,
  height: '100%',
  [`@media (max-width: ${NARROW_WINDOW_WIDTH}px)`]: {
    gridTemplate: 'none / minmax(0, 620px)',
    gridAutoRows: 'minmax(0, auto)',
    gap: 12,
  },
});

export function ResponsiveContentContainer({ className, children }: { className?: string; children: ReactNode }) {
  return <div className={cx(twoColumns, className)}>{children}</div>;
}
