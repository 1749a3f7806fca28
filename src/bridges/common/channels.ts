import type { BridgeChannels } from '#shared/channels/preloaded-api';
import { bridge } from '#shell/bridge';

/** The shell's bridge, with each channel's declared arguments and reply. */
export const channels = bridge as BridgeChannels;
