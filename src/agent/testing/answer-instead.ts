import { onTestFinished, vi } from 'vitest';

type Answer = (request: string, send: () => Promise<Response>) => Response | Promise<Response>;

/** Answers in place of the service where "METHOD address" matches. The result ends that, as the test's end does. */
export function answerInstead(pattern: RegExp, answer: Answer): () => void {
  const { fetch } = globalThis;
  const network = vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    const request = `${options?.method} ${address}`;
    const send = () => fetch(address, options);
    return pattern.test(request) ? answer(request, send) : send();
  });
  const stop = () => network.mockRestore();
  onTestFinished(stop);
  return stop;
}
