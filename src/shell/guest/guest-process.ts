import { setTimeout as delay } from 'node:timers/promises';
import type { ControlExtension } from '../browser/control-extension';

const attempts = 40;
const pauseMs = 25;

/**
 * The system's id of the process that shows a frame with that address, or 0. The browser tells it only in its task
 * list, where a frame's title names its site: "Subframe: https://example.com/".
 */
export async function findFrameProcess(control: ControlExtension, url: string): Promise<number> {
  const { protocol, hostname } = new URL(url);
  const isItsSite = ({ title }: { title: string }) => {
    const [, scheme, site] = /\s(https?:)\/\/([^/]+?)(?::\d+)?\/\W*$/.exec(title) ?? [];
    return scheme === protocol && `.${hostname}`.endsWith(`.${site}`);
  };

  // The list learns of a new document a moment after we do, and nothing tells when.
  for (let attempt = 0; hostname && attempt < attempts; attempt++) {
    const processes = await control.evaluate<{ osProcessId: number; tasks: { title: string }[] }[]>(
      'chrome.processes.getProcessInfo([], false).then(Object.values)',
    );
    const pid = processes.find(({ tasks }) => tasks.some(isItsSite))?.osProcessId;
    if (pid) return pid;
    await delay(pauseMs);
  }
  return 0;
}
