import { useCallback, useEffect, useState } from 'react';

/** A live region reads only what changes in it, so the text arrives after the render. */
export function useLiveAnnouncement(text: string): [announcement: string, clear: () => void] {
  const [announcement, setAnnouncement] = useState('');
  useEffect(() => setAnnouncement(text), [text]);
  return [announcement, useCallback(() => setAnnouncement(''), [])];
}
