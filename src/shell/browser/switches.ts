/** Switches whose values add up. Of any other switch given twice, the browser takes the last. */
const lists = new Set(['disable-features', 'enable-features', 'disable-blink-features', 'enable-blink-features']);

export type Switch = [name: string, value?: string];

/** A port that the browser refuses to connect to. */
const nowhere = 'https://127.0.0.1:9/';

const applicationLike: Switch[] = [
  ['no-startup-window'],
  ['no-first-run'],
  ['no-default-browser-check'],
  ['hide-crash-restore-bubble'],
  ['noerrdialogs'],
  // No bar that warns of switches, no keyring question.
  ['test-type'],
  ['password-store', 'basic'],
  // No bubble with the address of the link under the pointer.
  ['force-app-mode'],
  ['disable-pinch'],
  // The system's dialog prints. The browser's own preview is a page that the shell would close.
  ['disable-print-preview'],
  ['autoplay-policy', 'no-user-gesture-required'],
  // Hidden windows go on working: one waits for calls, another must paint before it is shown.
  ['disable-background-timer-throttling'],
  ['disable-backgrounding-occluded-windows'],
  ['disable-renderer-backgrounding'],
  // The browser talks to nobody on its own account.
  ['disable-background-networking'],
  ['disable-component-update'],
  ['disable-component-extensions-with-background-pages'],
  ['disable-default-apps'],
  ['disable-domain-reliability'],
  ['disable-breakpad'],
  ['disable-sync'],
  // It would still ask for components and accounts.
  ['component-updater', `url-source=${nowhere}`],
  ['gaia-url', nowhere],
  [
    'disable-features',
    // The last keeps a page process in stock, whose start would compete with that of the first window.
    'Translate,MediaRouter,OptimizationHints,AutofillServerCommunication,NetworkTimeServiceQuerying,SegmentationPlatform,SegmentationPlatformUkmEngine,SpareRendererForSitePerProcess',
  ],
];

/** The browser's command line. */
export class Switches {
  private readonly values = new Map(applicationLike.map(([name, value]) => [name, value]));

  add(name: string, value?: string): void {
    const earlier = lists.has(name) && this.values.get(name);
    this.values.set(name, earlier ? [earlier, value].filter(Boolean).join(',') : value);
  }

  /** Takes over `--enable-logging` and `--v` from the application's own command line. */
  addLogging(commandLine: readonly string[]): void {
    for (const argument of commandLine) {
      const [, name, value] = /^--(enable-logging|v)(?:=(.*))?$/.exec(argument) ?? [];
      if (name && !this.values.has(name)) this.add(name, value);
    }
  }

  toArguments(): string[] {
    return [...this.values].map(([name, value]) => (value === undefined ? `--${name}` : `--${name}=${value}`));
  }
}
