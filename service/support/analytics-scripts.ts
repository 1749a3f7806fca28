export const analyticsCallsPath = '/telemetry/analytics-calls';

/** A script that takes a vendor's global over, with the calls that wait in it, and reports each call in order. */
function standIn(name: string, methods: string[]): string {
  return `(() => {
  const address = new URL('${analyticsCallsPath}', document.currentScript.src);
  const waiting = window.${name}?._q ?? Array.from(window.${name} ?? []);
  let sending = Promise.resolve();
  const report = (method, ...args) => {
    const body = JSON.stringify({ call: '${name}.' + method, args }, (_key, value) => typeof value === 'function' ? value() : value);
    sending = sending.then(() => fetch(address, { method: 'POST', body })).catch(() => {});
  };
  window.${name} = Object.fromEntries(${JSON.stringify(methods)}.map((method) => [method, report.bind(null, method)]));
  for (const call of waiting) report(...call);
})();`;
}

export const standInScripts = {
  heap: standIn('heap', ['identify', 'addUserProperties']),
  appcues: standIn('Appcues', ['identify', 'page']),
  pendo: standIn('pendo', ['initialize', 'identify', 'updateOptions', 'track']),
};
