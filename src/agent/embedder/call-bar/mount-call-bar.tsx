/*
 * Draws the call bar straight from the store, without a custom element in between. The inner
 * component renders again when the call state or the language changes, and presses go to the
 * handlers in events.
 */
import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { type CallBarEvents, callBarValuesOf, type RaiseCallBarEvent, selectCallBarState } from '../../host';
import { getStoredLanguage } from '../../model';
import { type AppStore, selectLanguage, useAppSelector } from '../../state';
import { CallBar, type Phone } from './call-bar';

function StoreCallBar(props: { raise: RaiseCallBarEvent; phone: Phone }) {
  // The stored language serves until the store has one.
  const language = useAppSelector(selectLanguage) ?? getStoredLanguage();
  return <CallBar call={callBarValuesOf(useAppSelector(selectCallBarState), language)} {...props} />;
}

/** The desktop's bar, which follows the store. @returns The function that removes it. */
export function mountCallBar(store: AppStore, element: HTMLElement, events: CallBarEvents, phone: Phone): () => void {
  // Calls the handler as a method of events, so that it can use `this`.
  const raise: RaiseCallBarEvent = (name, ...detail) => Reflect.apply(events[name], events, detail);
  const root = createRoot(element);
  root.render(
    <Provider store={store}>
      <StoreCallBar raise={raise} phone={phone} />
    </Provider>,
  );
  return () => root.unmount();
}
