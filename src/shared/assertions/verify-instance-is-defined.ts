/** Acts on something that may be gone, such as a window. Throws for 0, "" and false too. */
export function verifyInstanceIsDefined<Instance, Result>(
  instance: Instance,
  action: (instance: NonNullable<Instance>) => Result,
): Result {
  if (!instance) throw new Error('Attempt to use undefined or null as object');
  return action(instance);
}
