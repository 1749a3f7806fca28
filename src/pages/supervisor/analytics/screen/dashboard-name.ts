const maxLength = 50;

/** What is wrong with a dashboard's name, the first thing only. */
export function nameErrorOf(name: string): string | undefined {
  if (name === '') return 'Dashboard name cannot be empty';
  if (name.length > maxLength) return `Dashboard name must not exceed ${maxLength} characters`;
  if (!/^[a-zA-Z0-9\s\-_.]+$/.test(name)) return 'Name must be alphanumeric and basic symbols (-, _, .)';
  return name.trim() === '' ? 'Dashboard name cannot contain only spaces' : undefined;
}
