import type { Protocol } from 'devtools-protocol';
import type { Target } from '../browser/connection';

/** The shell's own windows start at "about:blank#…", and are known before they leave it. */
const mayBeOurs = /^$|^about:blank|^devtools:/;

/**
 * Closes the windows that the scripts in the pages could not prevent: those of foreign frames, forms and files.
 * @param refused Hears the address, if the window has one by then, and whether a foreign frame asked for it.
 */
export function closeStrayWindows(
  browser: Target,
  isOurs: (targetId: string) => boolean,
  refused: (openerId: string, url: string, byForeignFrame: boolean) => void,
): void {
  const closing = new Set<string>();
  const foreignFrames = new Set<string>();
  function look({ targetInfo }: Protocol.Target.TargetCreatedEvent): void {
    const { type, targetId, url, openerId, openerFrameId = '' } = targetInfo;
    if (type === 'iframe') foreignFrames.add(targetId);
    if (type !== 'page' || isOurs(targetId) || closing.has(targetId)) return;
    if (mayBeOurs.test(url) && !(url && openerId && !url.startsWith('devtools:'))) return;
    closing.add(targetId);
    browser.send('Target.closeTarget', { targetId }).catch(() => {});
    if (openerId && !mayBeOurs.test(url)) refused(openerId, url, foreignFrames.has(openerFrameId));
  }
  browser.on('Target.targetCreated', look).on('Target.targetInfoChanged', look);
  browser.on('Target.targetDestroyed', ({ targetId }) => closing.delete(targetId) || foreignFrames.delete(targetId));
}
