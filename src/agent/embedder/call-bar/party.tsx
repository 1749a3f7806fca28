/*
 * Draws one party of a call: an avatar coloured by the name, the name itself, and below it the
 * status followed by the details.
 */
import type { ReactNode } from 'react';
import { avatarHue, initials } from '#kit/initials';
import { StrellIcon } from '#kit/react/icon';
import * as styles from './call-bar.styles';

interface PartyProps {
  name: string;
  status: ReactNode;
  /**
   * Missing ones, repeats and those equal to the name are left out. A caller shown by the number
   * 100 with the details 100 and Billing gets Billing alone.
   */
  details?: (string | undefined)[];
}

/** Somebody at the other end of the call. */
export function Party({ name, status, details = [] }: PartyProps) {
  // One hue names two theme colours, its shade 2 for the background and 8 for the letters.
  const hue = avatarHue(name);
  return (
    <div className={styles.party}>
      <span className={styles.avatar} style={{ background: `var(--${hue}-2)`, color: `var(--${hue}-8)` }} aria-hidden>
        {initials(name) || <StrellIcon type="ic-user-18" />}
      </span>
      <span className={styles.lines}>
        <b className="strell-truncate" title={name}>
          <bdi>{name}</bdi>
        </b>
        <span className={`strell-truncate ${styles.details}`}>
          {status}
          {[...new Set(details)].map(
            (detail) =>
              detail &&
              detail !== name && (
                <span key={detail}>
                  {' · '}
                  <bdi>{detail}</bdi>
                </span>
              ),
          )}
        </span>
      </span>
    </div>
  );
}
