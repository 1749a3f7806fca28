/*
 * Draws the round portrait of a destination: its picture, or else the initials of the name, or
 * else a user icon. Agents and company contacts also get a presence badge.
 */
import { useState } from 'react';
import { avatarHue, initials } from '#kit/initials';
import { StrellIcon } from '#kit/react/icon';
import { type Destination, getDestinationKey } from '../../../model';
import { useLocalizedStrings } from '../../../ui';
import { destinationItemStrings } from './item.strings';
import * as styles from './item.styles';
import { PresenceBadge } from './presence-badge';

export function DestinationAvatar({ destination, name }: { destination: Destination; name: string }) {
  const { strings } = useLocalizedStrings(destinationItemStrings);
  // Holds the address that failed to load, not a mere flag. When the same component later gets
  // another picture, the two addresses differ and the new one is tried.
  const [brokenPicture, setBrokenPicture] = useState<string>();
  const { avatar, destinationType } = destination;
  // One hue serves both the pale background and the darker text, and it follows the name passed
  // in, not destination.name.
  const hue = avatarHue(name);
  return (
    <div className={styles.portrait}>
      <div
        className={styles.avatar}
        style={{ background: `var(--${hue}-2)`, color: `var(--${hue}-8)` }}
        role="img"
        aria-label={strings.avatar}
        data-qa="avatar"
      >
        {avatar && avatar !== brokenPicture ? (
          <img src={avatar} alt="" onError={() => setBrokenPicture(avatar)} />
        ) : (
          initials(name) || <StrellIcon type="ic-user-18" />
        )}
      </div>
      {['Agents', 'Company'].includes(destinationType) && <PresenceBadge imUserId={getDestinationKey(destination)} />}
    </div>
  );
}
