import type { ConnectGuest, GuestNotice } from '../../common/guest-wire';
import { decode, encode } from '../../common/values';
import type { MainProcess } from './main-process';

/** Carries orders and notices between a page's guest elements and the main process. */
export function embedGuests(main: MainProcess): ConnectGuest {
  const elements = new Map<number, (notice: GuestNotice) => boolean>();
  let lastElement = 0;
  main.on('guest-notice', ({ element, notice }) => elements.get(element)?.(decode(notice) as GuestNotice));

  return (hear) => {
    const element = ++lastElement;
    elements.set(element, hear);
    return (order) => {
      if (order.type === 'remove') elements.delete(element);
      main.post({ type: 'guest-order', element, order: encode(order) });
      // The main process takes the frame that it heard of last for this element's.
      if (order.type === 'attach') main.flush();
    };
  };
}
