/*
 * Attaches a floating text to a trigger and renders it in a portal, outside the trigger's own
 * containers. Floating UI supplies the handlers for hover, focus and dismissal, which set one
 * state; that state, the content and the disabling prop together decide whether the text is shown.
 * The trigger is either a cloned child or whatever a function renders with the props it is given.
 */
import {
  autoUpdate,
  FloatingPortal,
  flip,
  offset,
  type Placement,
  shift,
  useDismiss,
  useFloating,
  useFocus,
  useHover,
  useInteractions,
  useMergeRefs,
  useRole,
} from '@floating-ui/react';
import { cloneElement, type DOMAttributes, type ReactElement, type ReactNode, type Ref, useState } from 'react';

/**
 * A child function has to put these on its trigger: the handlers open and close the tooltip, and
 * `ref` gives the element beside which it is placed.
 */
export interface TooltipTriggerProps extends DOMAttributes<Element> {
  ref: (element: Element | null) => void;
}

export interface StrellTooltipProps {
  content: ReactNode;
  maxWidth?: number;
  placement?: Placement;
  /** Pixels between trigger and tooltip. */
  distance?: number;
  className?: string;
  disableTooltip?: boolean;
  children: ReactElement<{ ref?: Ref<Element> }> | ((trigger: TooltipTriggerProps) => ReactNode);
}

// The delay at closing lets the pointer cross over to the tooltip.
const delay = { open: 400, close: 120 };

/** Shows a text beside its child on hover and on keyboard focus. */
export function StrellTooltip(props: StrellTooltipProps) {
  const { content, maxWidth, placement = 'top', distance = 6, className = '', disableTooltip, children } = props;
  const [wanted, setWanted] = useState(false);
  // `wanted` is kept apart from what is shown: disabling hides the tooltip at once, and empty
  // content never opens an empty box.
  const open = wanted && !disableTooltip && Boolean(content);
  const { refs, floatingStyles, context } = useFloating({
    open,
    onOpenChange: setWanted,
    placement,
    strategy: 'fixed',
    middleware: [offset(distance), flip(), shift({ padding: 4 })],
    whileElementsMounted: autoUpdate,
  });
  const { getReferenceProps, getFloatingProps } = useInteractions([
    useHover(context, { delay, move: false }),
    useFocus(context),
    useDismiss(context, { referencePress: true }),
    useRole(context, { role: 'tooltip' }),
  ]);
  // The clone's `ref` replaces the child's own, so both are merged. The hook runs for a child
  // function too, since hooks must not be conditional.
  const ref = useMergeRefs([refs.setReference, typeof children === 'function' ? null : children.props.ref]);

  return (
    <>
      {typeof children === 'function'
        ? children({ ...getReferenceProps(), ref: refs.setReference })
        : cloneElement(children, { ...getReferenceProps(children.props), ref })}
      {open && (
        <FloatingPortal>
          <div
            ref={refs.setFloating}
            className={`strell-tooltip ${className}`}
            style={{ ...floatingStyles, maxWidth }}
            {...getFloatingProps()}
          >
            {content}
          </div>
        </FloatingPortal>
      )}
    </>
  );
}
