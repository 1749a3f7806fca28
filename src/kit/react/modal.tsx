import { FloatingFocusManager, FloatingPortal, useFloating } from '@floating-ui/react';
import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { StrellIconButton } from './button';

interface StrellModalProps {
  /** Also begins the ids of heading and description. */
  qaIdentifier: string;
  role?: 'dialog' | 'alertdialog';
  /** Without it the content decides. */
  width?: number;
  heading: string;
  description?: string;
  closeLabel: string;
  /** At the close button, a press beside the dialog, and an Escape that nothing in it has spent. */
  onClose(): void;
  /** The buttons go into a `footer`. */
  children: ReactNode;
}

/** Open for as long as it is rendered. */
export function StrellModal({
  qaIdentifier,
  role = 'dialog',
  width,
  heading,
  description,
  closeLabel,
  onClose,
  children,
}: StrellModalProps) {
  const { refs, context } = useFloating({ open: true });
  const closeOnEscape = useEffectEvent(({ key, defaultPrevented }: KeyboardEvent) => {
    if (key === 'Escape' && !defaultPrevented) onClose();
  });
  useEffect(() => {
    addEventListener('keydown', closeOnEscape);
    return () => removeEventListener('keydown', closeOnEscape);
  }, []);

  const [header, content] = [`${qaIdentifier}-header`, `${qaIdentifier}-content`];
  const naming = { role, 'aria-modal': true, 'aria-labelledby': header, 'aria-describedby': description && content };
  return (
    <FloatingPortal>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: Escape does the same */}
      <div
        className="strell-dialog-layer"
        onMouseDown={({ target, currentTarget }) => target === currentTarget && onClose()}
      >
        <FloatingFocusManager context={context}>
          <div ref={refs.setFloating} className="strell-dialog" style={{ width }} data-qa={qaIdentifier} {...naming}>
            <h3 id={header}>{heading}</h3>
            {description && <p id={content}>{description}</p>}
            {children}
            <StrellIconButton
              className="strell-dialog__close"
              icon="ic-close-16"
              type="tertiary"
              style="neutral"
              ariaLabel={closeLabel}
              onClick={onClose}
            />
          </div>
        </FloatingFocusManager>
      </div>
    </FloatingPortal>
  );
}
