/*
 * Shows the store's current toast as a floating banner. A toast leaves by its timer or by the
 * close button, and both dispatch the same clearing action. The component keeps no state of its
 * own.
 */
import { css } from '@emotion/css';
import { useEffect } from 'react';
import { StrellIconButton } from '#kit/react/button';
import { selectToast, toastActions, useAppDispatch, useAppSelector } from '../state';
import { useLocalizedStrings } from '../ui';
import { toastStrings } from './toasts.strings';

const usualTtl = 5000;
const tones = { red: 'strell-banner_dangerous', orange: 'strell-banner_warning', default: 'strell-banner_neutral' };

const floating = css({
  position: 'fixed',
  // Above the footers' buttons.
  inset: 'auto 0 80px',
  zIndex: 'var(--layer-toast)',
  alignItems: 'center',
  width: 'fit-content',
  maxWidth: 520,
  marginInline: 'auto',
  boxShadow: 'var(--shadow-floating)',
});

/** The latest toast. As in the desktop, a failure stays until it is closed. */
export function Toasts() {
  const { strings } = useLocalizedStrings(toastStrings);
  const toast = useAppSelector(selectToast);
  const dispatch = useAppDispatch();

  useEffect(() => {
    // A toast's own `ttl` wins, even for a red one. Otherwise red gets 0, which starts no timer,
    // and the others get 5000 ms. With `??` an explicit 0 also means "stay".
    const ttl = toast && (toast.ttl ?? (toast.type === 'red' ? 0 : usualTtl));
    if (!ttl) return;
    const timer = setTimeout(() => dispatch(toastActions.clear()), ttl);
    // Without this an older toast's timer would close its successor: with the second shown after 4
    // s, the first one's timer would end it 1 s later.
    return () => clearTimeout(timer);
  }, [toast, dispatch]);

  // This return must stay below the hooks, which React needs to run in the same order on each
  // render.
  if (!toast?.text) return null;
  return (
    <div role="alert" className={`strell-banner ${tones[toast.type]} ${floating}`}>
      {toast.text}
      <StrellIconButton
        type="tertiary"
        style="neutral"
        size="tiny"
        icon="ic-close-16"
        ariaLabel={strings.close}
        onClick={() => dispatch(toastActions.clear())}
      />
    </div>
  );
}
