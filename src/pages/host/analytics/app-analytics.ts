type Properties = Record<string, unknown>;

export interface Heap {
  identify(id: string): void;
  addUserProperties(properties: Properties): void;
}

export interface Appcues {
  identify(userId: string | undefined, properties: Properties): void;
  page(): void;
}

export interface Pendo {
  initialize(options: Properties): void;
  identify(identity: Properties): void;
  updateOptions(options: { visitor: Properties }): void;
  track(eventName: string, properties?: Properties): void;
}

/** The page's globals, which the vendors' scripts take over. */
export const vendors = globalThis as { heap?: Heap; Appcues?: Appcues; pendo?: Pendo };

/** In the deployment's address of a script, "{id}" stands for the account. */
function insertScript(scriptUrl: string, id: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = document.createElement('script');
    script.src = scriptUrl.replace('{id}', encodeURIComponent(id));
    script.onload = () => resolve();
    script.onerror = () => reject(new Error(`Failed to load ${script.src}`));
    document.head.append(script);
  });
}

/** Methods that only note their calls, as [name, ...arguments], for the script to come. */
function queueing<Vendor>(queue: unknown[][], names: (keyof Vendor)[]): Vendor {
  return Object.fromEntries(names.map((name) => [name, (...args: unknown[]) => queue.push([name, ...args])])) as Vendor;
}

/** Inserts the vendors' scripts. Each promise resolves when its script has run. */
export const appAnalytics = {
  loadHeap(scriptUrl: string, appId: string, options: Properties): Promise<void> {
    const queue: unknown[][] = [];
    const methods = queueing<Heap>(queue, ['identify', 'addUserProperties']);
    vendors.heap ??= Object.assign(queue, methods, { appid: appId, config: options });
    return insertScript(scriptUrl, appId);
  },

  loadAppCues: insertScript,

  loadPendo(scriptUrl: string, apiKey: string): Promise<void> {
    const queue: unknown[][] = [];
    const methods = queueing<Pendo>(queue, ['initialize', 'identify', 'updateOptions', 'track']);
    vendors.pendo ??= Object.assign(methods, { _q: queue });
    return insertScript(scriptUrl, apiKey);
  },
};
