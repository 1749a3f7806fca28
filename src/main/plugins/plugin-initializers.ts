import { meetingPlugin } from './meetings/meeting-plugin';
import type { MainProcessPlugin } from './plugin-parameters';
import { transcriptsPlugin } from './transcripts/transcripts-plugin';

/** They start and end in this order. */
export const pluginInitializers: readonly MainProcessPlugin[] = [meetingPlugin, transcriptsPlugin];
