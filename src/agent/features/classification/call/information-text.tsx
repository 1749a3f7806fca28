/*
 * Turns the extra information of a call into readable text with clickable addresses.
 * selectExtraInfo picks the source, textIn unpacks it if it is XML, and InformationText splits it
 * into words and lets addressIn decide which become links.
 */
import { memo } from 'react';
import { appLogger, ServerInitiatedCallType } from '../../../model';
import {
  type RootState,
  selectFirstCaller,
  selectServerInitiatedCallers,
  selectServerInitiatedDialoutInfo,
} from '../../../state';

const linkPrefixes = ['http:', 'https:', 'ftp:', 'www.'];

/** A caller's comes as XML, a scheduled call's as it stands. */
export function selectExtraInfo(state: RootState): { xml?: string; text?: string } {
  const xml = selectFirstCaller(state).extraInfo;
  if (xml) return { xml };
  const isScheduled = selectServerInitiatedCallers(state)?.type === ServerInitiatedCallType.ScheduledOutboundCall;
  return { text: isScheduled ? selectServerInitiatedDialoutInfo(state).value?.extraInfo : undefined };
}

function textIn(xml: string): string | null {
  // DOMParser does not throw on malformed XML but returns a document with a parsererror element,
  // hence the check. A root without the text attribute gives null as well.
  const parsed = new DOMParser().parseFromString(xml, 'text/xml');
  return parsed.querySelector('parsererror') ? null : parsed.documentElement.getAttribute('text');
}

function addressIn(word: string): string | undefined {
  const lower = word.toLowerCase();
  if (!linkPrefixes.some((prefix) => lower.startsWith(prefix) && lower.length > prefix.length)) return undefined;
  try {
    return new URL(lower.startsWith('www.') ? `https://${word}` : word).href;
  } catch {
    appLogger.error({ logContext: 'Call Details', message: `${word} failed to be parsed as URL` });
    return undefined;
  }
}

export const InformationText = memo(function InformationText({
  xml,
  text,
  fallback,
}: ReturnType<typeof selectExtraInfo> & { fallback: string }) {
  // Uses || so that blank text, empty after trimming, also gives the fallback.
  const whole = (xml ? textIn(xml) : text)?.trimEnd() || fallback;
  // The capturing group keeps the separators: "a  b" splits into "a", two spaces and "b", so the
  // spacing survives.
  return whole.split(/(\s+)/).map((word, position) => {
    const address = addressIn(word);
    if (!address) return word;
    return (
      <a key={position} className="strell-link" href={address} target="_blank" rel="noopener noreferrer">
        {address}
      </a>
    );
  });
});
