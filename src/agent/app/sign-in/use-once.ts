import { useEffect, useRef } from 'react';

/** After mounting. A sign-in's code is good for one request. */
export function useOnce(effect: () => void): void {
  const hasRun = useRef(false);
  useEffect(() => {
    if (hasRun.current) return;
    hasRun.current = true;
    effect();
  });
}
