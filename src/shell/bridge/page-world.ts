/** Runs among the page's own scripts, ahead of them, in every frame. */
import { bridgeName } from '../common/wire';
import { defineGuestElement } from './define-guest-element';
import { fullScreenEvent, handoverEvent, linkWorlds, type Offer, openEvent, type Published } from './world-link';

declare const isGuest: boolean;

/**
 * Calls itself for nested members. What it defines has no setter and isn't configurable, so
 * defining a different value under the same name later throws, and the link carries that error
 * back to the isolated caller.
 */
function define(target: object, name: string, published: Published): void {
  if ('get' in published) {
    Object.defineProperty(target, name, { enumerable: true, get: published.get });
  } else if ('value' in published) {
    Object.defineProperty(target, name, { enumerable: true, value: published.value });
  } else {
    const value = {};
    for (const [key, member] of published.members) define(value, key, member);
    Object.defineProperty(target, name, { enumerable: true, value: Object.freeze(value) });
  }
}

window.open = (url) => {
  dispatchEvent(new CustomEvent(openEvent, { detail: String(url || 'about:blank') }));
  return null;
};

for (const name of ['requestFullscreen', 'webkitRequestFullscreen', 'webkitRequestFullScreen']) {
  const request = Reflect.get(Element.prototype, name);
  Reflect.set(Element.prototype, name, function (this: Element, ...options: unknown[]) {
    // Dispatch is synchronous, so listeners have run before the browser gets the request.
    dispatchEvent(new CustomEvent(fullScreenEvent));
    return Reflect.apply(request, this, options);
  });
}

// In full screen it would take Escape and Alt+F4 from the user.
if ('Keyboard' in window) Reflect.deleteProperty(Object(window.Keyboard).prototype, 'lock');

// For a guest the parent must be the top window, otherwise the frame itself must be. Frames nested
// deeper skip the block and get no link.
if ((isGuest ? parent : self) === top) {
  const host = document.createElementNS('http://www.w3.org/1999/xhtml', 'div');
  host.attachShadow({ mode: 'open' });
  const askForOffer = linkWorlds(host, 'page', (name, published) => {
    define(window, name as string, published as Published);
  });
  // The isolated side links itself while this dispatch runs. Asking for the offer any earlier
  // would find no listener on the node, and the call would throw.
  document.dispatchEvent(new MouseEvent(handoverEvent, { relatedTarget: host }));

  const { bridge, connectGuest } = askForOffer() as Offer;
  if (connectGuest) defineGuestElement(connectGuest);
  // Sets the very object, with no copy or freezing as in `define`.
  const publish = (name: string, object: object) => Reflect.set(window, name, object);
  if (bridge) Reflect.set(window, bridgeName, { ...bridge, publish });
}
