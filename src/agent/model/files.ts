const maxAttachmentBytes = 25_000_000;

export function isFileTooLarge(bytes: number): boolean {
  return bytes > maxAttachmentBytes;
}

export async function saveResponseAsFile(response: Response, fileName: string): Promise<void> {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(await response.blob());
  link.download = fileName;
  link.click();
  URL.revokeObjectURL(link.href);
}
