import { createWriteStream, rmSync } from 'node:fs';
import { mkdir, rename } from 'node:fs/promises';
import { basename, resolve } from 'node:path';
import { buffer } from 'node:stream/consumers';
import { pipeline } from 'node:stream/promises';
import type { ExportLogsPayload, ExportLogsResult } from '#shared/channels/declarations/logging';
import { getLogUploadUrl } from '#shared/support/log-upload';
import { showItemInFolder } from '../links/external-links';
import { onlyLogFiles, sanitizeFileName } from './file-names';
import { compressFolder } from './zip-archive';

export interface ExportOptions {
  payload: ExportLogsPayload;
  logFilesDir: string;
  downloadsDir: string;
  exportLogsRemoteUrl: string | undefined;
  /** Writes to the log file alone. */
  logSystem(message: string, ...data: unknown[]): void;
}

type Pieces = AsyncIterable<Uint8Array>;

const exportRemoteTimeoutMs = 60_000;

/** Packs the log files into a ZIP archive, and saves it for the user or uploads it. */
export async function exportLogs(options: ExportOptions): Promise<ExportLogsResult> {
  const { payload, logFilesDir, logSystem } = options;
  const unreadableFiles: string[] = [];
  const pieces = compressFolder(logFilesDir, onlyLogFiles, (path, error) => {
    logSystem('failed to compress file:', path, error);
    unreadableFiles.push(basename(path));
  });
  logSystem('[ExportLogs] export logs to:', payload.destinationType);
  try {
    if (payload.destinationType === 'local') await exportLocal(pieces, options);
    else if (payload.destinationType === 'remote') await exportRemote(pieces, options);
    else throw new Error(`Invalid export destination: ${payload.destinationType}`);
  } catch (error) {
    logSystem('[ExportLogs] export logs failed.', error);
    throw error;
  }
  return { unreadableFiles };
}

async function exportLocal(pieces: Pieces, { logFilesDir, downloadsDir, logSystem }: ExportOptions): Promise<void> {
  const destination = resolve(downloadsDir, sanitizeFileName(`logs ${new Date().toISOString()}.zip`));
  // Half an archive must not pass for a whole one, also when the application ends meanwhile.
  const draft = `${destination}.part`;
  const discardDraft = () => rmSync(draft, { force: true });
  await mkdir(downloadsDir, { recursive: true });
  process.once('exit', discardDraft);
  try {
    await pipeline(pieces, createWriteStream(draft));
    await rename(draft, destination);
  } finally {
    process.off('exit', discardDraft);
    discardDraft();
  }
  showItemInFolder(destination);
  logSystem('Logs archive was created', { source: logFilesDir, destination });
}

async function exportRemote(pieces: Pieces, { payload, exportLogsRemoteUrl, logSystem }: ExportOptions): Promise<void> {
  const url = getLogUploadUrl(exportLogsRemoteUrl);
  if (payload.url !== url) throw new Error("Logs are sent to the deployment's upload address only.");

  const archive = await buffer(pieces);
  logSystem('[ExportLogs] logs compressed:', archive.length);

  const headers = new Headers(payload.additionalHeaders);
  headers.set('Content-Type', 'application/octet-stream');
  headers.set('Content-Length', `${archive.length}`);
  const response = await fetch(url, {
    method: 'POST',
    headers,
    body: archive,
    redirect: 'manual',
    signal: AbortSignal.timeout(exportRemoteTimeoutMs),
  });
  const answerHeaders = Object.fromEntries([...response.headers].filter(([name]) => name !== 'set-cookie'));
  logSystem('[ExportLogs] logs archive uploaded:', response.status, answerHeaders, await response.text());
  if (!response.ok) throw new Error(`The log service answered ${response.status}.`);
}
