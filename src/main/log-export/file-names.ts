const logExtensions = /\.(csv(\.\d+)?|txt|log)$/i;

export function onlyLogFiles(name: string): boolean {
  return logExtensions.test(name);
}

/** A name that every file system takes. */
export function sanitizeFileName(name: string): string {
  return name
    .replace(/[/?<>\\:*|"]/g, '-')
    .replace(/(?!\x7f)\p{Cc}/gu, '-')
    .replace(/^\.+$/, '-')
    .replace(/^(con|prn|aux|nul|com\d|lpt\d)(\..*)?$/i, '-')
    .replace(/[. ]+$/, '-');
}
