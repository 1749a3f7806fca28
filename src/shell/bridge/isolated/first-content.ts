import type { MainProcess } from './main-process';

/** Tells once when the page can be read and used, which a single picture that never comes doesn't hold up. */
export function reportFirstContent(main: MainProcess): void {
  let isPainted = false;
  const look = () => {
    if (!isPainted || document.readyState === 'loading') return;
    document.removeEventListener('readystatechange', look);
    main.post({ type: 'content-shown' });
  };
  document.addEventListener('readystatechange', look);
  const observer = new PerformanceObserver((entries) => {
    if (entries.getEntriesByName('first-contentful-paint').length === 0) return;
    observer.disconnect();
    isPainted = true;
    look();
  });
  observer.observe({ type: 'paint', buffered: true });
}
