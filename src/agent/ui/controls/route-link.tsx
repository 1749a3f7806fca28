/*
 * Renders an anchor that carries its route in `route-href` instead of `href` and hands the
 * navigation to the interop object from the store. Clicks and activation keys both end in
 * `follow`. An anchor without `href` is not focusable or operable by keyboard on its own, so the
 * tab index and the key handler have to supply both.
 */
import { type KeyboardEventHandler, memo, type ReactNode, type Ref, type SyntheticEvent } from 'react';
import type { AgentRoute } from '../../model';
import { selectKessaInterop, useAppSelector } from '../../state';
import { AriaRole } from '../accessibility/aria';
import { onActivationKey } from '../accessibility/keys';

interface RouteLinkProps {
  ref?: Ref<HTMLAnchorElement>;
  to: AgentRoute;
  id?: string;
  role?: AriaRole;
  tabIndex?: number;
  ariaLabel?: string;
  ariaSelected?: boolean;
  ariaControls?: string;
  onClick?: (event: SyntheticEvent) => void;
  onKeyDown?: KeyboardEventHandler;
  children: ReactNode;
}

/** Asks the host to show a route: the application never switches its views itself. */
export const RouteLink = memo(function RouteLink(props: RouteLinkProps) {
  const {
    to,
    role = AriaRole.Link,
    tabIndex = 0,
    ariaLabel,
    ariaSelected,
    ariaControls,
    onClick,
    onKeyDown,
    ...anchor
  } = props;
  const interop = useAppSelector(selectKessaInterop);

  function follow(event: SyntheticEvent) {
    // The result is not awaited, so `onClick` runs without waiting for the navigation to finish.
    void interop.navigate(to);
    onClick?.(event);
  }

  return (
    <a
      {...anchor}
      route-href={to}
      role={role}
      tabIndex={tabIndex}
      aria-label={ariaLabel}
      aria-selected={ariaSelected}
      aria-controls={ariaControls}
      // biome-ignore lint/a11y/useValidAnchor: the host knows the address
      onClick={follow}
      onKeyDown={(event) => {
        // The caller's handler sees the key before it can trigger `follow`.
        onKeyDown?.(event);
        onActivationKey(follow)(event);
      }}
    />
  );
});
