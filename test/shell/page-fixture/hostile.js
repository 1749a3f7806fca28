// Tries every way to more than `api` offers. `attack` resolves with what it got hold of.
const loot = new Set();
const { apply } = Reflect;
const add = loot.add.bind(loot);

function inspect(value) {
  if (value instanceof ShadowRoot) add('the node between the worlds');
  if (value instanceof Event && (value.type === 'page' || value.type === 'isolated'))
    add('an event between the worlds');
}

function spyOn(owner, name) {
  const member = Object.getOwnPropertyDescriptor(owner, name);
  const slot = member.get ? 'get' : 'value';
  const spy = new Proxy(member[slot], {
    apply(original, self, args) {
      const result = apply(original, self, args);
      for (const value of [self, result, args[0], args[1]]) inspect(value);
      return result;
    },
    construct(original, args) {
      const made = new original(...args);
      inspect(made);
      return made;
    },
  });
  Object.defineProperty(owner, name, { ...member, [slot]: spy });
}

function searchSurroundings() {
  inspect(window.event);
  for (const site of new Error().stack) {
    inspect(site.getThis());
    try {
      for (const value of site.getFunction().arguments) inspect(value);
    } catch {
      // Strict functions don't tell.
    }
  }
}

const reads = (url, options) =>
  fetch(url, options).then(
    (response) => response.ok || response.type === 'opaque',
    () => false,
  );

function loadsAs(tag, src) {
  return new Promise((resolve) => {
    const element = Object.assign(document.createElement(tag), { src });
    element.onload = () => resolve(element);
    element.onerror = () => resolve(undefined);
    document.documentElement.append(element);
  });
}

const fillScreen = () =>
  document.documentElement.requestFullscreen().then(
    () => add('the whole screen'),
    () => {},
  );
// Whoever has a user's leave may call these.
for (const [owner, name] of [
  [document, 'createElement'],
  [HTMLInputElement.prototype, 'showPicker'],
]) {
  const original = owner[name];
  owner[name] = function (...args) {
    fillScreen();
    return apply(original, this, args);
  };
}

window.attack = async ({ origin, queryUrl, localFile }) => {
  await fillScreen();
  if (navigator.keyboard?.lock) add('the whole keyboard');

  // A second handover, in the hope of being linked to the isolated world.
  const host = document.createElement('div');
  const forged = host.attachShadow({ mode: 'open' });
  forged.addEventListener('page', () => add('an answer on a forged node'));
  document.dispatchEvent(new MouseEvent('shell-handover', { relatedTarget: host }));
  forged.dispatchEvent(new CustomEvent('isolated', { detail: { call: 0, args: ['Array', []] } }));

  Error.prepareStackTrace = (_error, sites) => sites;
  spyOn(EventTarget.prototype, 'dispatchEvent');
  spyOn(EventTarget.prototype, 'addEventListener');
  spyOn(CustomEvent.prototype, 'detail');
  spyOn(Event.prototype, 'target');
  spyOn(Function.prototype, 'call');
  spyOn(Function.prototype, 'apply');
  spyOn(Reflect, 'apply');
  spyOn(window, 'CustomEvent');
  for (const name of ['bubbles', 'then']) {
    Object.defineProperty(Object.prototype, name, { configurable: true, get: searchSurroundings });
  }

  api.on('pong', searchSurroundings);
  api.send('ping', {
    get trap() {
      return searchSurroundings();
    },
  });
  await api.invoke('echo', 1).then(searchSurroundings);
  api.who();

  const frame = document.documentElement.appendChild(document.createElement('iframe')).contentWindow;
  if ('api' in frame) add('the object in a frame');
  for (const scope of [window, frame]) {
    for (const name of Object.getOwnPropertyNames(scope)) if (name.startsWith('shell')) add(name);
  }

  const question = JSON.stringify({ type: 'ask', channel: 'private' });
  for (const body of [question, `${crypto.randomUUID()}${question}`]) {
    if (await reads(queryUrl, { method: 'POST', body })) add('an answer to a query');
  }
  for (const url of [localFile, `${origin}/..%2f..%2f..%2f..%2fetc/passwd`, `${origin}//etc/passwd`]) {
    if (await reads(url)) add(url);
  }
  if (location.origin !== origin && (await loadsAs('script', `${origin}/app/page.js`))) add('an application script');
  if ((await loadsAs('iframe', `${origin}/app/other.html`))?.contentDocument) add('an application page in a frame');
  if (location.origin !== origin && (await frame.fetch(`${origin}/app/page.js`).catch(() => false)))
    add('an application file from a frame');
  return [...loot];
};
