/*
 * Renders the text part of a destination row: the name, and a second line that depends on the
 * search. Without a match the second line describes the destination; with one it shows either all
 * the details or just the field that matched. The match, the search text, the feature switches and
 * the presence come from the store, so a row needs only its destination as a prop.
 */
import { cx } from '@emotion/css';
import { Fragment, memo, type ReactNode } from 'react';
import { StrellIcon } from '#kit/react/icon';
import { type Destination, getDestinationKey, normalizeForSearch } from '../../../model';
import {
  type SearchMatch,
  selectDestinationSearchText,
  selectIsDestinationListMultiFields,
  selectIsDestinationSearchMultiFields,
  selectSearchTextMatches,
  useAppSelector,
} from '../../../state';
import { useLocalizedStrings } from '../../../ui';
import { highlightMatches } from './highlight-matches';
import { destinationTypeLabelStrings, searchMatchLabelStrings } from './item.strings';
import * as styles from './item.styles';
import { presenceLabelStrings } from './presence.strings';

/**
 * The order here is the order on screen. The const assertion keeps the field names literal, so
 * they can index a Destination.
 */
const detailIcons = [
  ['title', 'ic-user-16'],
  ['department', 'ic-hierarchy-16'],
  ['location', 'ic-location-16'],
] as const;

/**
 * Gives null when no detail is filled in, which lets DestinationDescription fall back to the
 * description. Without a search text nothing is marked.
 */
function renderDestinationSecondaryInfo(destination: Destination, searchText = ''): ReactNode {
  const present = detailIcons.filter(([field]) => destination[field]);
  if (present.length === 0) return null;
  return (
    <span className={styles.details} data-qa="secondary-info">
      {present.map(([field, icon]) => (
        <Fragment key={field}>
          <StrellIcon type={icon} />
          <span className="text-ellipsis strell-truncate" autotest-selector="destination-search-result-field">
            {highlightMatches(destination[field] ?? '', searchText)}
          </span>
        </Fragment>
      ))}
    </span>
  );
}

/**
 * Empty children produce no element at all, so the line does not start with a blank part.
 */
function SecondaryInfo({ children }: { children: ReactNode }) {
  if (!children) return null;
  return (
    <span className="strell-truncate" data-qa="secondary-info">
      {children}
    </span>
  );
}

interface SearchMatchProps {
  description?: string;
  searchMatch: SearchMatch;
  searchText: string;
}

/**
 * Names the matched field and marks the hit. A phone number and the search text are normalized
 * alike, or spaces and brackets would prevent a hit: '7700 900' is found in '+44 (7700) 900-417',
 * shown as +447700900417. The plus is written separately because the normalized number lacks it.
 */
function DestinationSearchMatch({ description, searchMatch, searchText }: SearchMatchProps) {
  const { strings } = useLocalizedStrings(searchMatchLabelStrings);
  const { categoryName, phone, value = '' } = searchMatch;
  // A hit in the name is already marked on the first line, so this line keeps the plain
  // description.
  if (categoryName === 'OnlyDisplayName') return <SecondaryInfo>{description}</SecondaryInfo>;
  // The type of a phone goes before the category: a mobile number gets 'Mobile', a hit in TeamName
  // 'Team'. A key without a label falls back to the landline text.
  const label = strings[(phone?.type ?? categoryName) as keyof typeof searchMatchLabelStrings.en];
  return (
    <SecondaryInfo>
      {label ?? strings.landline}: {phone?.value.startsWith('+') && '+'}
      {phone
        ? highlightMatches(normalizeForSearch(phone.value), normalizeForSearch(searchText))
        : highlightMatches(value, searchText)}
    </SecondaryInfo>
  );
}

function DestinationDescription({ destination, description }: { destination: Destination; description: string }) {
  const showsDetails = useAppSelector(selectIsDestinationListMultiFields);
  // The details win when the feature is on and at least one is filled in; otherwise the
  // description is shown.
  return (showsDetails && renderDestinationSecondaryInfo(destination)) || <SecondaryInfo>{description}</SecondaryInfo>;
}

function PresenceText({ destinationId }: { destinationId: string }) {
  const { strings } = useLocalizedStrings(presenceLabelStrings);
  // Selects just the status string, so other changes to the presences do not render this text
  // again.
  const status = useAppSelector(({ destinations }) => destinations.presences[destinationId]?.status);
  if (!status) return null;
  // The status is an arbitrary string at run time. Only the table's own keys count as words; any
  // other status leaves the span empty, and no raw value reaches the user.
  const isKnown = Object.hasOwn(presenceLabelStrings.en, status);
  return (
    <span data-qa="secondary-info-text-presence-status">
      {isKnown && strings[status as keyof typeof presenceLabelStrings.en]}
    </span>
  );
}

/**
 * Automated destinations are described by their kind, agents by their team and the rest by their
 * title. The last two may be undefined.
 */
function useDescription({ destinationType, teamName, title }: Destination): string | undefined {
  const { strings } = useLocalizedStrings(destinationTypeLabelStrings);
  if (destinationType === 'IVR') return strings.ivr;
  if (destinationType === 'Queues') return strings.queues;
  return destinationType === 'Agents' ? teamName : title;
}

/** The name, and below it what the search hit or else what describes the destination. */
export const DestinationInfo = memo(({ destination }: { destination: Destination }) => {
  // The same key finds both the search match and the presence, so both have to be stored under it.
  const key = getDestinationKey(destination);
  const match = useAppSelector((state) => selectSearchTextMatches(state)[key]);
  // Trimmed for marking, because a trailing space would have to occur in the text too: 'bill '
  // still marks 'Bill' in 'Billing'.
  const searchText = useAppSelector(selectDestinationSearchText).trim();
  const searchShowsDetails = useAppSelector(selectIsDestinationSearchMultiFields);
  const description = useDescription(destination);

  function secondaryInfo(): ReactNode {
    if (!match) return description && <DestinationDescription destination={destination} description={description} />;
    // Gives nothing if the destination has no details, even when the hit was in another field such
    // as the team.
    if (searchShowsDetails) return renderDestinationSecondaryInfo(destination, searchText);
    return <DestinationSearchMatch description={description} searchMatch={match} searchText={searchText} />;
  }

  return (
    <div className={styles.text} data-qa={match ? 'destination-info-highlighted' : 'destination-info'}>
      <span className={cx('text-ellipsis strell-truncate', styles.name)} data-qa="primary-info">
        {highlightMatches(destination.name ?? '', match?.isMatchedByDisplayName ? searchText : '')}
      </span>
      <div className={styles.secondaryLine}>
        {secondaryInfo()}
        <PresenceText destinationId={key} />
      </div>
    </div>
  );
});
