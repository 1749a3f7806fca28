import { css, cx } from '@emotion/css';
import { type ReactElement, useEffect } from 'react';
import { emailActions, selectActionPanelControls, useAppDispatch, useAppSelector } from '../../../state';

export const controlsRow = css({ display: 'flex', alignItems: 'center', justifyContent: 'space-between', gap: 8 });

/** In the top bar: the controls of the e-mail screen that is shown. */
export function EmailActionPanelHost({ className }: { className?: string }) {
  const controls = useAppSelector(selectActionPanelControls);
  return controls ? <div className={cx(controlsRow, className)}>{controls}</div> : null;
}

/** Keep the element the same between renders; its component selects what it shows. */
export function useActionPanelControls(controls: ReactElement): void {
  const dispatch = useAppDispatch();
  useEffect(() => {
    // The store freezes deeply what is not frozen yet, and would reach React's own records through the element.
    dispatch(emailActions.addControlsToActionPanel(Object.freeze(controls)));
    return () => void dispatch(emailActions.resetActionPanel());
  }, [controls, dispatch]);
}
