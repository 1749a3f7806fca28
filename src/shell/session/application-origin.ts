import { statSync } from 'node:fs';
import { extname, join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';

const contentTypes: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.gif': 'image/gif',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.mjs': 'text/javascript; charset=utf-8',
  '.mp3': 'audio/mpeg',
  '.ogg': 'audio/ogg',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.wasm': 'application/wasm',
  '.wav': 'audio/wav',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
};

export function contentTypeOf(file: string): string {
  return contentTypes[extname(file)] ?? 'application/octet-stream';
}

function isFile(path: string): boolean {
  try {
    return statSync(path).isFile();
  } catch {
    return false;
  }
}

/**
 * The https origin under which the browser sees the application folder. Unlike `file:` pages, its pages have cookies
 * and module scripts, and can't read the user's files. No server is behind it: the shell answers its requests.
 */
export class ApplicationOrigin {
  readonly origin: string;
  /** The origin without its first label. */
  readonly site: string;
  private readonly shownRoot: string;
  private readonly fileRoot: string;

  constructor(name: string, folder: string) {
    this.origin = `https://app.${name.toLowerCase().replace(/[^a-z0-9]+/g, '-')}.invalid`;
    this.site = this.origin.replace('//app.', '//');
    this.shownRoot = `${this.origin}/`;
    this.fileRoot = pathToFileURL(join(folder, '/')).href;
  }

  has(shownUrl: string): boolean {
    return shownUrl.startsWith(this.shownRoot);
  }

  /** An address of the main process as the browser shows it. */
  toShown(url: string): string {
    const normal = url.startsWith('file:') ? new URL(url).href : url;
    return normal.startsWith(this.fileRoot) ? this.shownRoot + normal.slice(this.fileRoot.length) : normal;
  }

  /** An address of the browser as the main process knows it. */
  fromShown(shownUrl: string): string {
    return this.has(shownUrl) ? this.fileRoot + shownUrl.slice(this.shownRoot.length) : shownUrl;
  }

  /** The file of the application folder that an address names, with or without its ".html". */
  fileOf(shownUrl: string): string | undefined {
    if (!this.has(shownUrl)) return undefined;
    const url = new URL(this.fromShown(shownUrl));
    if (!url.href.startsWith(this.fileRoot) || /%2f|%5c/i.test(url.pathname)) return undefined;
    try {
      const path = fileURLToPath(url);
      return [path, `${path}.html`].find(isFile);
    } catch {
      return undefined;
    }
  }
}
