/*
 * Gives the service's pages their common document shell and serves their static files. A caller
 * passes a body made with html to page, gets the finished document as a string, and sends it with
 * pageHeaders. The files are served under assetsPath, which the shell's own links use too.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { extname, join } from 'node:path';
import type { FastifyInstance } from 'fastify';
import { type Html, html } from './html';

export const assetsPath = '/assets';

const assetTypes: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.woff2': 'font/woff2',
};

/**
 * The policy admits scripts and styles from the same origin but no inline ones, so pages must load
 * both as assets. It also forbids other pages to frame them.
 */
export const pageHeaders = {
  'Content-Type': 'text/html; charset=utf-8',
  'Content-Security-Policy': "default-src 'self'; img-src 'self' data:; base-uri 'none'; frame-ancestors 'none'",
};

export const brand = html`<span class="logo" role="img" aria-label="Orvane Kessa"></span>`;

export function page(language: string, title: string, body: Html, styleSheet = 'pages.css', head?: Html): string {
  return html`<!doctype html>
<html lang="${language}">
  <head>
    <meta charset="utf-8">
    <meta name="viewport" content="width=device-width, initial-scale=1">
    <title>${title} – Orvane Kessa</title>
    <link rel="icon" href="${assetsPath}/mark.svg">
    <link rel="stylesheet" href="${assetsPath}/${styleSheet}">${head}
  </head>
  <body>${body}</body>
</html>`.markup;
}

export function addAssetRoutes(app: FastifyInstance): void {
  const folder = join(import.meta.dirname, 'assets');
  // Files are listed and read once, at registration, so a change shows after a restart. A new kind
  // of file needs its extension in assetTypes.
  for (const name of readdirSync(folder)) {
    const content = readFileSync(join(folder, name));
    const headers = { 'Content-Type': assetTypes[extname(name)], 'Cache-Control': 'max-age=600' };
    app.get(`${assetsPath}/${name}`, (_request, reply) => reply.headers(headers).send(content));
  }
}
