import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { callBarReactions } from '../app/call-bar-reactions';
import { ErrorBar } from '../app/error-bar';
import { callBarValuesOf, type RaiseCallBarEvent, selectCallBarState } from '../host';
import { getStoredLanguage } from '../model';
import { type AppStore, selectLanguage, useAppSelector } from '../state';
import { CallBar, type Phone } from './call-bar/call-bar';

function StoreCallBar(props: { raise: RaiseCallBarEvent; phone: Phone }) {
  const language = useAppSelector(selectLanguage) ?? getStoredLanguage();
  return <CallBar call={callBarValuesOf(useAppSelector(selectCallBarState), language)} {...props} />;
}

interface FrameBars {
  phone: Phone;
  /** Whether the agent looks at the application, and not at another area. */
  isInView(): boolean;
}

/** The desktop's error bar and call bar, for every area. They follow the store. @returns The function that removes them. */
export function mountFrameBars(store: AppStore, element: HTMLElement, { phone, isInView }: FrameBars) {
  const events = callBarReactions(store);
  const raise: RaiseCallBarEvent = (name, ...detail) => Reflect.apply(events[name], events, detail);
  const root = createRoot(element);
  root.render(
    <Provider store={store}>
      <ErrorBar mayTakeFocus={isInView} />
      <StoreCallBar raise={raise} phone={phone} />
    </Provider>,
  );
  return () => root.unmount();
}
