import { createHash } from 'node:crypto';
import { realpathSync } from 'node:fs';
import { connect, createServer, type Server, type Socket } from 'node:net';

const longestMessage = 1_000_000;
const patienceMs = 10_000;
const received = 'received';

/** An abstract socket: the system frees it when its process ends, however that happens. */
function socketName(folder: string): string {
  return `\0desktop-shell-${createHash('sha256').update(realpathSync(folder)).digest('hex')}`;
}

/** Claims an existing folder among all processes of the machine. Undefined: another holds it. */
export function claimFolder(folder: string, onVisitor: (socket: Socket) => void = (socket) => socket.destroy()) {
  return new Promise<Server | undefined>((resolve, reject) => {
    const server = createServer({ allowHalfOpen: true }, onVisitor).unref();
    server.on('error', (error: NodeJS.ErrnoException) =>
      error.code === 'EADDRINUSE' ? resolve(undefined) : reject(error),
    );
    server.listen(socketName(folder), () => resolve(server));
  });
}

/** Becomes the owner of the folder, or hands the command line to the owner and gives undefined. */
export async function lockInstance(
  folder: string,
  commandLine: readonly string[],
  onSecondInstance: (commandLine: string[]) => void,
): Promise<Server | undefined> {
  // An owner that doesn't confirm has just ended, which frees the lock.
  for (let attempt = 0; attempt < 5; attempt++) {
    const lock = await claimFolder(folder, (socket) => receive(socket, onSecondInstance));
    if (lock || (await handOver(folder, commandLine))) return lock;
  }
  throw new Error(`Another process uses the folder ${folder} and doesn't answer. End it and start again.`);
}

function handOver(folder: string, commandLine: readonly string[]): Promise<boolean> {
  return new Promise((resolve) => {
    const socket = connect(socketName(folder)).setEncoding('utf8').end(JSON.stringify(commandLine));
    socket.on('data', (answer: string) => resolve(answer === received));
    socket.on('error', () => {}).on('close', () => resolve(false));
    // A busy owner reads the message later. Sending it again would open a link twice.
    socket.setTimeout(patienceMs, () => resolve(true));
  });
}

/** Any local process can connect, so nothing is taken on trust. */
function receive(socket: Socket, onSecondInstance: (commandLine: string[]) => void): void {
  let text = '';
  socket.setEncoding('utf8').on('error', () => {});
  socket.setTimeout(patienceMs, () => socket.destroy());
  socket.on('data', (chunk: string) => {
    text += chunk;
    if (text.length > longestMessage) socket.destroy();
  });
  socket.on('end', () => {
    const commandLine = parseCommandLine(text);
    socket.end(commandLine ? received : '');
    if (commandLine) onSecondInstance(commandLine);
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
