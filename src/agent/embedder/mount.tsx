import { css } from '@emotion/css';
import { useEffect, useRef } from 'react';
import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { AppRoot } from '../app/app-root';
import type { AgentRoute } from '../model';
import type { AppStore } from '../state';
import { ErrorBoundary, offerFocus, themeWrapperForMode } from '../ui';
import { views } from './views';

export interface MountedAgent {
  showRoute(route: AgentRoute): void;
  unmount(): void;
}

const Theme = themeWrapperForMode(0);

// In a flex column, the root's full height would take half of the room.
const layout = css({ display: 'grid', gridTemplate: 'auto minmax(0, 1fr) / minmax(0, 1fr)', height: '100%' });
const viewport = css({ display: 'flex', flexDirection: 'column', minHeight: 0, overflow: 'auto', outline: 0 });

function ShownView({ route }: { route?: AgentRoute }) {
  const View = route && views[route];
  const element = useRef<HTMLDivElement>(null);

  // The view before has taken the focus with it. The keyboard goes on here, unless something has claimed it.
  useEffect(() => {
    if (route && document.activeElement === document.body) offerFocus(element.current);
  }, [route]);

  return (
    <div ref={element} className={viewport} tabIndex={-1}>
      <ErrorBoundary key={route}>{View && <View />}</ErrorBoundary>
    </div>
  );
}

/** Draws the application of a signed-in agent: its bars, and below them the view of the route that is shown. */
export function mountAgent(store: AppStore, element: HTMLElement): MountedAgent {
  const root = createRoot(element);

  function render(route?: AgentRoute): void {
    root.render(
      <Provider store={store}>
        <Theme>
          <div className={layout}>
            <AppRoot />
            <ShownView route={route} />
          </div>
        </Theme>
      </Provider>,
    );
  }

  render();
  return { showRoute: render, unmount: () => root.unmount() };
}
