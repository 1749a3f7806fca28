/*
 * Follows the enable and disable commands from the renderer and keeps the running extensions in
 * step with the latest one. A changed command first ends what is loading or running; an enabling
 * one then reads the extensions folder and starts each package separately, so a broken package
 * does not hold back the others. All starts of one loading share an abort signal, and an extension
 * joins the list of running ones only if that signal is still live when its initialisation ends.
 */
import { readdir } from 'node:fs/promises';
import { join } from 'node:path';
import { map, merge, type Subscription } from 'rxjs';
import { ExtensionsStatus } from '#shared/channels/names';
import { createPrefixedLogger } from '#shared/logging/prefixed-logger';
import { app } from '#shell';
import { ownPath } from '#shell/ownership';
import type { ProtocolService, UrlProcessor } from '../links/protocol-service';
import { logger } from '../logging/logger';
import { channels } from '../messaging/channels';
import {
  assertLoadable,
  type ExtensionConfiguration,
  type ExtensionModule,
  loadModule,
  readConfig,
} from './extension-package';
import { runningExtension } from './running-extension';

interface LoadedExtension extends Pick<ExtensionConfiguration, 'name' | 'version' | 'enabled'> {
  module: ExtensionModule;
}

/** Loads the extensions that the user has installed, for as long as the host window allows them. */
export class ExtensionManagerService {
  private readonly logger = createPrefixedLogger('[ExtensionManagerService]', logger);
  private readonly folder = join(app.folder('userData'), 'kessa-extensions', 'node_modules');
  /**
   * Holds only extensions that have finished initialising. One that is still on its way is stopped
   * through the abort signal instead.
   */
  private readonly extensions: LoadedExtension[] = [];
  /** The latest start of each folder's extension. */
  private readonly starts = new Map<string, Promise<void>>();
  private loading?: AbortController;
  private previousCommand?: boolean;
  private commandWatch?: Subscription;

  constructor(private readonly protocolService: Pick<ProtocolService, 'registerExternalUrlProcessorHandler'>) {}

  initialize(): void {
    this.commandWatch = merge(
      channels.stream(ExtensionsStatus.Enabled).pipe(map(() => true)),
      channels.stream(ExtensionsStatus.Disabled).pipe(map(() => false)),
    ).subscribe((command) => this.obey(command));
  }

  dispose(): void {
    this.clearExtensions();
    this.commandWatch?.unsubscribe();
  }

  private obey(command: boolean): void {
    this.logger.debug('Received command from renderer, enabled: ', { command });
    this.logger.debug('initialized with folderpath:', this.folder);
    // The previous command is undefined at first, so the first command passes whichever it is.
    // Without this check a repeated enabling would dispose of everything and load it again.
    if (command === this.previousCommand) return;
    this.previousCommand = command;
    this.clearExtensions();
    if (!command) return;

    // Each loading needs its own controller, because an aborted signal stays aborted.
    this.loading = new AbortController();
    this.readExtensionsConfigs(this.loading.signal).catch((error) => this.readingFailed(error));
  }

  private async readExtensionsConfigs(signal: AbortSignal): Promise<void> {
    const folder = ownPath(this.folder);
    const entries = await readdir(folder, { withFileTypes: true });
    // A disabling may have arrived while the folder was being read. The loop below never awaits,
    // so one check is enough.
    if (signal.aborted) return;
    for (const entry of entries) {
      // A symbolic link is skipped as well, even if it points to a directory.
      if (!entry.isDirectory()) {
        this.logger.error(`${entry.name} is not a directory`);
        continue;
      }
      // A configuration that can't be read costs only its own package; the loop goes on with the
      // next entry.
      try {
        this.start(entry.name, readConfig(join(folder, entry.name)), signal);
      } catch (error) {
        this.readingFailed(error);
      }
    }
  }

  /** The next command is obeyed even if it repeats the last one, so a mended installation gets another try. */
  private readingFailed(error: unknown): void {
    this.logger.error('Extension initialization error:', error);
    this.previousCommand = undefined;
  }

  /** After an earlier start of the same module, whose late `dispose` would otherwise undo this one. */
  private start(entry: string, configuration: unknown, signal: AbortSignal): void {
    // The signal is checked when the turn comes, not when the start is queued. After enable,
    // disable and enable in quick succession, the second start waits until the first has finished
    // and disposed of its module. The catch keeps the stored promise from rejecting, so a failed
    // start does not block the next one.
    const start = Promise.resolve(this.starts.get(entry))
      .then(() => (signal.aborted ? undefined : this.initExtension(configuration, signal)))
      .catch((error) => this.logger.error('Error during initExtension, skipping', error, { folder: entry }));
    this.starts.set(entry, start);
  }

  private async initExtension(configuration: unknown, signal: AbortSignal): Promise<void> {
    assertLoadable(configuration);
    const { name, version, enabled } = configuration;
    this.logger.debug('Adding extension:', name);
    // The name is already set here because loading runs the module's top-level code.
    const module = runningExtension.run(name, () => loadModule(this.folder, configuration));
    const extension = { name, version, enabled, module };

    this.logger.debug('Initiating enabled extension:', name);
    // Registering is the application's own work, so it leaves the extension's context although the
    // extension makes the call.
    const registerUrlProcessorHandler = (handler: UrlProcessor) =>
      runningExtension.run(undefined, () => this.registerUrlProcessor(extension, handler));
    await runningExtension.run(name, () => module.initialize({ registerUrlProcessorHandler }));

    // The extension is not in the list yet, so clearExtensions could not reach it. Returning the
    // promise makes this start, and the folder's next one, wait for the disposal.
    if (signal.aborted) return this.disposeExtension(extension);
    this.extensions.push(extension);
    this.logger.debug(`Extension: ${name} initialized successfully`);
  }

  private registerUrlProcessor({ name, module }: LoadedExtension, handler: UrlProcessor): void {
    // The key is the name that the module exports, while the context and the log use the
    // configured one.
    this.protocolService.registerExternalUrlProcessorHandler(String(module.name), (url) => {
      try {
        // Only true: the promise of an asynchronous handler would swallow every link.
        return runningExtension.run(name, handler, url) === true;
      } catch (error) {
        this.logger.error(`Extension ${name} failed to process an address`, error);
        return false;
      }
    });
  }

  private clearExtensions(): void {
    this.loading?.abort();
    // Emptying the list before the first disposal keeps a second call from disposing of the same
    // extensions again.
    for (const extension of this.extensions.splice(0)) void this.disposeExtension(extension);
  }

  private async disposeExtension({ name, module }: LoadedExtension): Promise<void> {
    try {
      // The await turns a rejected promise into a caught error too; clearExtensions does not wait
      // and would leave it unhandled.
      await runningExtension.run(name, () => module.dispose());
    } catch (error) {
      this.logger.error(`Extension ${name} failed to dispose`, error);
    }
  }
}
