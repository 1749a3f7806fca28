import { PreloadQueries } from '#shared/channels/names';
import type { ProcessIds } from '#shared/channels/preloaded-api';
import type { Answer, QueryChannel } from '#shared/channels/types';
import { channels } from './channels';

/** The page stands still during a query, so each is made at most once a load, and only when it is needed. */
function askOnce<Channel extends QueryChannel>(channel: Channel): () => Answer<Channel> {
  let answer: Answer<Channel> | undefined;
  return () => (answer ??= channels.ask(channel));
}

export const getApplicationInformation = askOnce(PreloadQueries.ApplicationInformation);
export const getMachineInformation = askOnce(PreloadQueries.MachineInformation);
const getMainProcessId = askOnce(PreloadQueries.MainProcessId);
const getCurrentProcessId = askOnce(PreloadQueries.CurrentProcessId);

export function getProcessIds(): ProcessIds {
  return {
    main: getMainProcessId(),
    current: getCurrentProcessId(),
    getAll: () => channels.invoke(PreloadQueries.AllProcessIds),
  };
}
