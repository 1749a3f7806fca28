import { existsSync, lstatSync, realpathSync } from 'node:fs';
import { homedir } from 'node:os';
import { dirname } from 'node:path';
import { configHome } from './folders';

const [write, enter, sticky] = [0o022, 0o011, 0o1000];

/**
 * Throws when somebody else than this user, and root, can change what lies there or put another thing in its place.
 * @returns The place without links. Go on with that: whoever owns a link can lead it elsewhere in the meantime.
 */
export function ownPath(place: string): string {
  // Whoever can write the last two has the user's account anyway.
  const trusted = ['/', homedir(), configHome()].map((folder) => (existsSync(folder) ? realpathSync(folder) : folder));
  const ownPlace = realpathSync(place);
  let open: string | undefined;
  for (let path = ownPlace; !trusted.includes(path); path = dirname(path)) {
    const { uid, gid, mode } = lstatSync(path);
    if (uid !== 0 && uid !== process.getuid?.()) throw new Error(`${path} belongs to another user`);
    // The user's own group is mostly theirs alone, and a umask may let it write everything.
    const others = mode & (gid === process.getgid?.() ? 0o007 : 0o077);
    if (others & write && !(mode & sticky)) open ??= path;
    else if (!(others & enter)) open = undefined;
  }
  if (open) throw new Error(`another user can write ${open}`);
  return ownPlace;
}
