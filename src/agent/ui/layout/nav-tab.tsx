/*
 * Renders one tab of a navigation bar as a link to its route, with an optional arrow before it and
 * a counter after the name. The caller owns the state: it says which tab is active, handles the
 * keys and learns of a click through `updateActiveTab`. The component itself only moves the focus,
 * when an active tab asks for it.
 */
import { cx } from '@emotion/css';
import { useMergeRefs } from '@floating-ui/react';
import { type KeyboardEventHandler, type Ref, useEffect, useRef } from 'react';
import { StrellIcon } from '#kit/react/icon';
import type { AgentRoute } from '../../model';
import { AriaRole } from '../accessibility/aria';
import { offerFocus } from '../accessibility/focus';
import { RouteLink } from '../controls/route-link';
import { applyFocusRing } from '../theme/focus-ring';
import * as styles from './nav-tab.styles';

interface NavTabProps {
  /** Receives the link. */
  ref?: Ref<HTMLAnchorElement>;
  /**
   * Goes on the box around the link, and with "-tab-name" added on the text.
   */
  id: string;
  /** The id of the link. */
  tabId?: string;
  name: string;
  /**
   * Shown in parentheses after the name, in the text and in the tooltip.
   */
  subname?: string;
  /**
   * Zero shows no counter. The conversion to a boolean matters, as React would print a bare 0.
   */
  count?: number;
  route: AgentRoute;
  updateActiveTab: (route: AgentRoute) => void;
  isActive: boolean;
  tabIndex?: number;
  /**
   * The id of the panel. With `tabPanelOf` that is the route plus "-tabpanel", and `tabId` must
   * then be the route plus "-tab".
   */
  ariaControls?: string;
  /** Takes the focus when it is active. */
  autoFocus?: boolean;
  hideArrow?: boolean;
  noShrinkage?: boolean;
  dataSkipIndex?: number;
  onKeyDownFn?: KeyboardEventHandler;
}

export function NavTab(props: NavTabProps) {
  const { id, name, subname, count, route, isActive, autoFocus } = props;
  const link = useRef<HTMLAnchorElement>(null);
  // Three parties need the link element: the effect below, the focus ring and the caller.
  const ref = useMergeRefs([link, applyFocusRing, props.ref]);
  const addition = subname ? `(${subname})` : '';

  // Runs on mount and when either flag changes, so other renders don't pull the focus back to the
  // tab.
  useEffect(() => {
    if (isActive && autoFocus) offerFocus(link.current);
  }, [isActive, autoFocus]);

  return (
    <>
      {!props.hideArrow && <StrellIcon type="ic-chevron-right-16" className={styles.arrow} />}
      <div
        id={id}
        className={cx(styles.tab, props.noShrinkage && styles.unshrinking)}
        data-qa="nav-tab"
        data-qa-active={isActive}
        data-qa-tab-name={name}
        data-qa-display-value={name}
        data-skip-index={props.dataSkipIndex}
      >
        <RouteLink
          ref={ref}
          id={props.tabId}
          to={route}
          role={AriaRole.Tab}
          ariaSelected={isActive}
          ariaControls={props.ariaControls}
          tabIndex={props.tabIndex}
          onKeyDown={props.onKeyDownFn}
          onClick={() => props.updateActiveTab(route)}
        >
          <span id={`${id}-tab-name`} className="strell-truncate" title={`${name} ${addition}`}>
            {name}
            {addition && <span className={styles.subname}> {addition}</span>}
          </span>
          {Boolean(count) && (
            <span className="strell-counter" data-qa="nav-count">
              {count}
            </span>
          )}
        </RouteLink>
      </div>
    </>
  );
}
