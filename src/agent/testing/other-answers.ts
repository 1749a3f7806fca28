import { onTestFinished, vi } from 'vitest';

const refusal = (message: string) => () => Response.json({ data: { message } }, { status: 409 });

/** What the hosted service may say where the local one takes a request. */
export const refusals = {
  'a refusal': refusal('OperationIsDisabled'),
  'a refusal, as if the call were over': refusal('CallerHungUpOrInvalidCallId'),
  'a gateway’s page': () => new Response('<h1>Not found</h1>', { status: 404 }),
};

type Answer = (ask: () => Promise<Response>) => Response | Promise<Response>;

/** Requests to such an address reach the service only through `ask`, until the test ends or calls what this returns. */
export function answerWith(answer: Answer, address: RegExp): () => void {
  const { fetch } = globalThis;
  const answering = vi.spyOn(globalThis, 'fetch').mockImplementation(async (...request) => {
    const ask = () => fetch(...request);
    return address.test(String(request[0])) ? answer(ask) : ask();
  });
  const stop = () => void answering.mockRestore();
  onTestFinished(stop);
  return stop;
}
