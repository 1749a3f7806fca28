import { createReadStream } from 'node:fs';
import type { ControlExtension } from '../browser/control-extension';

const stallLimitMs = 30_000;

const networkErrors: Record<string, string> = {
  ECONNREFUSED: 'CONNECTION_REFUSED',
  ECONNRESET: 'CONNECTION_RESET',
  UND_ERR_SOCKET: 'CONNECTION_CLOSED',
  ENOTFOUND: 'NAME_NOT_RESOLVED',
  EAI_AGAIN: 'NAME_NOT_RESOLVED',
  ENOENT: 'FILE_NOT_FOUND',
};

interface Reading {
  headers: Record<string, string>;
  /** Reading stops as soon as it has more than this. */
  maxBytes: number;
  signal?: AbortSignal;
  onProgress?(bytes: number): void;
  /** Asked when Node.js can't reach the feed, as behind a company's proxy. */
  browser?: Pick<ControlExtension, 'fetch'>;
  /** How long the browser may take to answer, when less than a stall. */
  browserLimitMs?: number;
}

/** Reads a file of the feed. A failure's message is in the browser's manner: "net::ERR_…". */
export async function readFromFeed(url: URL, reading: Reading): Promise<Buffer> {
  const { maxBytes, signal, onProgress } = reading;
  const stall = new AbortController();
  const stallTimer = setTimeout(() => stall.abort(), stallLimitMs);
  const chunks: Uint8Array[] = [];
  let bytes = 0;
  try {
    for await (const chunk of await open(url, reading, AbortSignal.any([stall.signal, ...(signal ? [signal] : [])]))) {
      stallTimer.refresh();
      chunks.push(chunk);
      bytes += chunk.length;
      if (bytes > maxBytes) break;
      onProgress?.(bytes);
    }
    return Buffer.concat(chunks);
  } catch (error) {
    signal?.throwIfAborted();
    throw stall.signal.aborted ? new Error('net::ERR_TIMED_OUT') : asNetworkError(error as Error);
  } finally {
    clearTimeout(stallTimer);
  }
}

async function open(
  url: URL,
  { headers, browser, browserLimitMs }: Reading,
  signal: AbortSignal,
): Promise<AsyncIterable<Uint8Array> | []> {
  if (url.protocol === 'file:') return createReadStream(url, { signal });
  const { ok, status, body } = await fetch(url, { headers, signal }).catch(async (error) => {
    const response = await browser?.fetch(url, headers, signal, browserLimitMs).catch(() => undefined);
    if (!response) throw error;
    return response;
  });
  if (ok) return body ?? [];
  await body?.cancel();
  throw new Error(`net::ERR_HTTP_RESPONSE_CODE_FAILURE (${status})`);
}

function asNetworkError(error: Error): Error {
  if (error.message.startsWith('net::')) return error;
  const { code = '' } = (error.cause ?? error) as NodeJS.ErrnoException;
  return new Error(`net::ERR_${networkErrors[code] ?? 'FAILED'}`, { cause: error });
}
