const maxAttachmentBytes = 25_000_000;

export function isFileTooLarge(bytes: number): boolean {
  return bytes > maxAttachmentBytes;
}

/** Where there is no name, the browser adds the ending that belongs to the type. */
export async function saveResponseAsFile(response: Response, fileName: string, mimeType?: string): Promise<void> {
  const content = await response.blob();
  const link = document.createElement('a');
  link.href = URL.createObjectURL(fileName ? content : new Blob([content], { type: mimeType || content.type }));
  link.download = fileName || 'attachment';
  link.click();
  URL.revokeObjectURL(link.href);
}
