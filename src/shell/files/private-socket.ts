/**
 * A socket that one process at a time holds, and that only its user reaches. It lies alone, under a name that is never
 * used again, in a private folder. The holder is whoever has renamed their own folder to that place, which succeeds only
 * while the place is empty; and since a dead socket is removed by its name, nobody removes a successor's.
 */
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { closeSync, fstatSync, mkdtempSync, openSync, readdirSync, renameSync, rmSync } from 'node:fs';
import { connect, type Server, type Socket } from 'node:net';
import { setTimeout as delay } from 'node:timers/promises';

const hasCode = (error: unknown, ...codes: string[]) => codes.includes((error as NodeJS.ErrnoException).code ?? '');

/** Makes the server the holder. False, and the server is closed: a living process is. */
export async function holdSocket(place: string, server: Server): Promise<boolean> {
  const draft = mkdtempSync(`${place}-`);
  try {
    await inPrivateFolder(draft, (folder) => once(server.listen(`${folder}/${randomUUID()}`), 'listening'));
    while (!tryRename(draft, place)) {
      const holder = await reachSocket(place);
      if (!holder) continue;
      holder.destroy();
      server.close();
      return false;
    }
    return true;
  } finally {
    rmSync(draft, { recursive: true, force: true });
  }
}

/** A connection to the holder, if one lives. Clears away what a dead one has left. */
export async function reachSocket(place: string): Promise<Socket | undefined> {
  try {
    return await inPrivateFolder(place, async (folder) => {
      for (const name of readdirSync(folder)) {
        const socket = await connectTo(`${folder}/${name}`);
        if (socket) return socket;
        rmSync(`${folder}/${name}`, { recursive: true, force: true });
      }
      return undefined;
    });
  } catch (error) {
    if (hasCode(error, 'ENOENT')) return undefined;
    throw error;
  }
}

async function connectTo(path: string): Promise<Socket | undefined> {
  const socket = connect(path);
  try {
    await once(socket, 'connect');
    // The holder may end at any time, which the caller learns by "close".
    return socket.on('error', () => {});
  } catch (error) {
    if (hasCode(error, 'EAGAIN')) return delay(10).then(() => connectTo(path));
    if (hasCode(error, 'ECONNREFUSED', 'ECONNRESET', 'ENOENT')) return undefined;
    throw error;
  }
}

function tryRename(draft: string, place: string): boolean {
  try {
    renameSync(draft, place);
    return true;
  } catch (error) {
    if (hasCode(error, 'ENOTEMPTY', 'EEXIST')) return false;
    throw error;
  }
}

/** @param work Gets a short name for the folder: a socket's path may have only about a hundred characters. */
async function inPrivateFolder<Result>(path: string, work: (folder: string) => Promise<Result>): Promise<Result> {
  const descriptor = openSync(path, 'r');
  try {
    const { uid, mode } = fstatSync(descriptor);
    if (uid !== process.getuid?.() || mode & 0o077) {
      throw new Error(`The folder ${path} belongs or is open to another user. Remove it and start again.`);
    }
    return await work(`/proc/self/fd/${descriptor}`);
  } finally {
    closeSync(descriptor);
  }
}
