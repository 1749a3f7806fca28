import type { Bridge } from '../index';
import { handoverEvent, linkWorlds, type Offer, type Published, type Remote } from '../world-link';

function describe(value: unknown): Published {
  if (!value || Object.getPrototypeOf(value) !== Object.prototype) return { value };
  const members = Object.entries(Object.getOwnPropertyDescriptors(value)).map(([key, member]): [string, Published] => {
    if (member.get) return [key, { get: member.get.bind(value) }];
    return [key, describe(typeof member.value === 'function' ? member.value.bind(value) : member.value)];
  });
  return { members };
}

/**
 * Takes the node that the page's world hands over, before any of the page's scripts runs and only that once.
 * @param offer What the page's world gets when it asks.
 */
export function linkToPage(offer: Offer): Bridge['publish'] {
  let define: Remote;
  document.addEventListener(
    handoverEvent,
    (event) => {
      define = linkWorlds((event as MouseEvent).relatedTarget as Element, 'isolated', () => offer);
    },
    { once: true },
  );
  return (name, object) => void define(name, describe(object));
}
