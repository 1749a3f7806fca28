import { readFileSync } from 'node:fs';
import { basename } from 'node:path';
import type { Protocol } from 'devtools-protocol';
import isolatedWorldScript from '../bridge/isolated-world.ts?raw';
import pageWorldScript from '../bridge/page-world.ts?raw';
import { bridgeName, type IsolatedSettings } from '../common/wire';

export const worldName = 'shell';

/** What runs in every new document, in this order. Strict mode keeps a page from walking up our stack. */
export function injectedScripts(
  settings: IsolatedSettings,
  bridgeScript: string | undefined,
): Protocol.Page.AddScriptToEvaluateOnNewDocumentRequest[] {
  const scripts = [
    { worldName, source: `((shellSettings) => {'use strict'; ${isolatedWorldScript}\n})(${JSON.stringify(settings)})` },
    { source: `((isGuest) => {'use strict'; ${pageWorldScript}\n})(${settings.isGuest})` },
  ];
  if (!bridgeScript && settings.isolated) return scripts;

  // On the script's first line, to keep its line numbers. Only a top page or a guest has the global.
  const takeBridge = `if (!Object.hasOwn(self, '${bridgeName}')) return; const { ${bridgeName} } = self; delete self.${bridgeName};`;
  const text = bridgeScript ? `${readFileSync(bridgeScript, 'utf8')}\n//# sourceURL=${basename(bridgeScript)}` : '';
  const source = `(() => {'use strict'; ${takeBridge} ${text}\n})()`;
  return [...scripts, settings.isolated ? { worldName, source } : { source }];
}
