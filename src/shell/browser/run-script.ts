import type { Target } from './connection';

/** Runs a script among a target's own and gives its awaited value. */
export async function runScript(target: Target, script: string): Promise<unknown> {
  const { result, exceptionDetails } = await target.send('Runtime.evaluate', {
    expression: script,
    awaitPromise: true,
    returnByValue: true,
  });
  if (exceptionDetails) throw new Error(exceptionDetails.exception?.description ?? exceptionDetails.text);
  return result.value;
}
