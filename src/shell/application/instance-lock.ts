import { createServer, type Server, type Socket } from 'node:net';
import { join } from 'node:path';
import { holdSocket, reachSocket } from '../files/private-socket';

const longestMessage = 1_000_000;
const patienceMs = 10_000;
const received = 'received';

/** Confirms once the command line has been heard. Until then the start waits, to take the place of an owner that ends. */
type OnSecondInstance = (commandLine: string[], confirm: () => void) => void;

const lockOf = (folder: string) => join(folder, 'instance-lock');

/** Claims an existing folder until this process ends, however that happens. Undefined: another holds it. */
export async function claimFolder(
  folder: string,
  onVisitor: (socket: Socket) => void = (socket) => socket.destroy(),
): Promise<Server | undefined> {
  const server = createServer({ allowHalfOpen: true }, onVisitor).unref();
  return (await holdSocket(lockOf(folder), server)) ? server : undefined;
}

/**
 * Becomes the owner of the folder, or hands the command line to the owner.
 * @returns False: the owner has taken it. Undefined: the owner doesn't answer, but may still read it.
 */
export async function lockInstance(
  folder: string,
  commandLine: readonly string[],
  onSecondInstance: OnSecondInstance,
): Promise<Server | false | undefined> {
  // An owner that doesn't confirm has just ended, which frees the lock.
  for (let attempt = 0; attempt < 5; attempt++) {
    const lock = await claimFolder(folder, (socket) => receive(socket, onSecondInstance));
    if (lock) return lock;
    const outcome = await handOver(folder, commandLine);
    if (outcome !== 'ended') return outcome === 'taken' ? false : undefined;
  }
  throw new Error(`Another process uses the folder ${folder} and doesn't answer. End it and start again.`);
}

async function handOver(folder: string, commandLine: readonly string[]): Promise<'taken' | 'ended' | 'unanswered'> {
  const socket = await reachSocket(lockOf(folder));
  if (!socket) return 'ended';
  return new Promise((resolve) => {
    socket.setEncoding('utf8').end(JSON.stringify(commandLine));
    socket.on('data', (answer: string) => resolve(answer === received ? 'taken' : 'ended'));
    socket.on('close', () => resolve('ended'));
    // A busy owner reads the message later. Sending it again would open a link twice.
    socket.setTimeout(patienceMs, () => resolve('unanswered'));
  });
}

/** Any process of the user can connect, so nothing is taken on trust. */
function receive(socket: Socket, onSecondInstance: OnSecondInstance): void {
  let text = '';
  socket.setEncoding('utf8').on('error', () => {});
  socket.setTimeout(patienceMs, () => socket.destroy());
  socket.on('data', (chunk: string) => {
    text += chunk;
    if (text.length > longestMessage) socket.destroy();
  });
  socket.on('end', () => {
    const commandLine = parseCommandLine(text);
    if (!commandLine) return socket.end();
    socket.setTimeout(0);
    return onSecondInstance(commandLine, () => socket.end(received));
  });
}

function parseCommandLine(text: string): string[] | undefined {
  try {
    const value: unknown = JSON.parse(text);
    const fits = Array.isArray(value) && value.length > 0 && value.every((item) => typeof item === 'string');
    return fits ? value : undefined;
  } catch {
    return undefined;
  }
}
