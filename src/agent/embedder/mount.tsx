import { css } from '@emotion/css';
import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { AppRoot } from '../app/app-root';
import type { AgentRoute } from '../model';
import type { AppStore } from '../state';
import { ErrorBoundary, themeWrapperForMode } from '../ui';
import { views } from './views';

export interface MountedAgent {
  showRoute(route: AgentRoute): void;
  unmount(): void;
}

const Theme = themeWrapperForMode(0);

// In a flex column, the root's full height would take half of the room.
const layout = css({ display: 'grid', gridTemplate: 'auto minmax(0, 1fr) / minmax(0, 1fr)', height: '100%' });
const viewport = css({ display: 'flex', flexDirection: 'column', minHeight: 0, overflow: 'auto' });

/** Draws the application of a signed-in agent: its bars, and below them the view of the route that is shown. */
export function mountAgent(store: AppStore, element: HTMLElement): MountedAgent {
  const root = createRoot(element);

  function render(route?: AgentRoute): void {
    const View = route && views[route];
    root.render(
      <Provider store={store}>
        <Theme>
          <div className={layout}>
            <AppRoot />
            <div className={viewport}>
              <ErrorBoundary key={route}>{View && <View />}</ErrorBoundary>
            </div>
          </div>
        </Theme>
      </Provider>,
    );
  }

  render();
  return { showRoute: render, unmount: () => root.unmount() };
}
