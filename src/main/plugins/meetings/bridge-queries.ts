/*
 * Registers the answers to what meeting pages and the overlay ask of the main process: window
 * handles and bounds, screen sources, media access, and system and process figures. Most handlers
 * pass the question straight on to the asking window, the desktop or a service. Two kinds depend
 * on the user having acted: starting to share a screen, and opening a privacy pane. The only state
 * kept between calls is the last processor reading.
 */
import os from 'node:os';
import { AnnotationWindowCommands, AnnotationWindowQueries } from '#shared/channels/annotations';
import {
  DesktopCapturerQueries,
  MediaAccessQueries,
  MeetingPreloadQueries,
  SecurityPreferenceCommands,
  SystemInfoQueries,
  TouchBarCommands,
} from '#shared/channels/meetings';
import { app, desktop } from '#shell';
import { requireUserAction } from '../../links/external-links';
import { channels } from '../../messaging/channels';
import type { MeetingContext } from './meeting-context';

/**
 * Incomplete by itself; the name of a pane, such as Camera, is appended.
 */
const systemPreferencesLink = 'x-apple.systempreferences:com.apple.preference.security?Privacy_';

/**
 * Units of 1024 bytes, rounded to the nearest: 1,572,864 bytes give 1536.
 */
const kilobytes = (bytes: number) => Math.round(bytes / 1024);

/**
 * Memory is in bytes here, unlike the memory queries below, which answer in kilobytes.
 */
const getOsInfo = () => ({
  arch: os.arch(),
  cpus: os.cpus(),
  freemem: os.freemem(),
  loadavg: os.loadavg(),
  platform: app.platform,
  totalmem: os.totalmem(),
  uptime: os.uptime(),
});

/** Each reading covers the time since the one before, in percent of one processor. */
function cpuMeter(): () => { percentCPUUsage: number } {
  // Zero on both counts stands for the start of the process, so the first reading is the average
  // since then.
  let before = { usedMs: 0, atMs: 0 };
  return () => {
    const { user, system } = process.cpuUsage();
    // Node reports processor time in microseconds; dividing by 1000 brings it to the milliseconds
    // of the clock.
    const now = { usedMs: (user + system) / 1000, atMs: performance.now() };
    // With 500 ms of work in 2000 ms this gives 25. Several busy threads can bring it above 100.
    const percentCPUUsage = (100 * (now.usedMs - before.usedMs)) / (now.atMs - before.atMs);
    before = now;
    return { percentCPUUsage };
  };
}

/** What the pages of meetings and of the overlay ask. Answered for as long as the process lives. */
export function answerBridgeQueries({ loggerService: logger, displayService }: MeetingContext): void {
  channels.handle(MeetingPreloadQueries.CurrentWindowHandle, ({ window }) => window.nativeHandle());
  channels.handle(MeetingPreloadQueries.CapturePage, ({ window }, part) => window.page.capture(part));

  channels.handle(AnnotationWindowCommands.SetIgnoreMouseEvents, ({ window }, ignore, options) =>
    window.ignoreMouse(ignore, options),
  );
  channels.handle(AnnotationWindowQueries.GetWindowBounds, ({ window }) => window.getBounds());
  channels.handle(AnnotationWindowQueries.GetCursorScreenPoint, () => desktop.cursorPosition());

  // The window that asks plays no part here: sources, like media access below, are a matter of the
  // whole desktop.
  channels.handle(DesktopCapturerQueries.GetDesktopCapturerSources, (_event, options) =>
    desktop.captureSources(options),
  );
  // Without earlier use of the page the handler throws before any sharing starts, so a page can't
  // begin by itself.
  channels.handle(DesktopCapturerQueries.StartSharing, ({ window: { page } }, sourceId) => {
    if (!page.hasBeenUsed) throw new Error('A screen is shared only once the user has clicked or typed in the window');
    return page.startSharing(sourceId);
  });
  channels.handle(DesktopCapturerQueries.StopSharing, ({ window }, streamId) => window.page.stopSharing(streamId));
  channels.handle(MediaAccessQueries.GetMediaAccessStatus, (_event, type) => desktop.mediaAccess(type));
  channels.handle(MediaAccessQueries.AskForMediaAccess, (_event, type) => desktop.askForMediaAccess(type));

  // Passed as a function, so that each question reads the figures anew.
  channels.handle(SystemInfoQueries.OsInfo, getOsInfo);
  channels.handle(SystemInfoQueries.AllDisplays, () => displayService.getDisplays());
  // The meter is made once, at registration, so all who ask share its last reading: a question
  // from one page shortens the span that the next answer covers.
  channels.handle(SystemInfoQueries.CpuUsage, cpuMeter());
  channels.handle(SystemInfoQueries.ProcessMemoryInfo, () => ({ residentSet: kilobytes(process.memoryUsage.rss()) }));
  channels.handle(SystemInfoQueries.SystemMemoryInfo, () => ({
    total: kilobytes(os.totalmem()),
    free: kilobytes(os.freemem()),
  }));

  // Touch bar requests are only logged; nothing is drawn.
  channels.handle(TouchBarCommands.Init, (_event, buttons) => logger.info('Touchbar Init called', buttons));
  channels.handle(TouchBarCommands.Update, (_event, model) => logger.info('Touchbar Update called', model));
}

/** Opens the panes in which macOS lets the user grant the camera, the screen and the microphone. */
export function answerPrivacyPaneRequests({ shellService }: MeetingContext): void {
  const panes = [
    [SecurityPreferenceCommands.OpenCamera, `${systemPreferencesLink}Camera`],
    [SecurityPreferenceCommands.OpenScreenCapture, `${systemPreferencesLink}ScreenCapture`],
    [SecurityPreferenceCommands.OpenMicrophone, `${systemPreferencesLink}Microphone`],
  ] as const;
  // The addresses are registered before the handlers that open them. They come from the same list,
  // so a pane added above is both registered and answered.
  shellService.registerAllowedUrls(panes.map(([, address]) => address));
  for (const [channel, address] of panes) {
    channels.handle(channel, ({ page }) => {
      // Checked on the asking page before anything opens, with each request.
      requireUserAction(page);
      return shellService.openExternal(address);
    });
  }
}
