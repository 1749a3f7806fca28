import { resolve } from 'node:path';
import { BehaviorSubject, distinctUntilChanged, firstValueFrom, fromEvent, takeUntil } from 'rxjs';
import type { Logger } from '#shared/logging/prefixed-logger';
import type { OutlookConfiguration } from '#shared/service-api/office-server';
import { getShellAppPath } from '../paths/application-paths';
import type { OfficeIntegrationKeysService } from './office-integration-keys-service';
import type { OutlookCommunicationService } from './outlook-communication-service';
import type { ProcessRunnerService } from './process-runner-service';

interface Collaborators {
  keys: OfficeIntegrationKeysService;
  processRunner: Pick<ProcessRunnerService, 'runProcessAndGetExitCode'>;
  communication: OutlookCommunicationService;
  settings: OutlookConfiguration['outlookCommunication'];
  logger: Logger;
}

/** Starts the server and connects to it. It never ends the server: that ends when its health checks go unanswered. */
export class OfficeIntegrationRunnerService {
  private readonly isRunning = new BehaviorSubject(false);
  /** Aborted when the run is stopped or replaced. */
  private currentRun?: AbortController;
  private unfinishedRun?: Promise<void>;
  /** A run that was stopped may still be binding its port. */
  private latestSequence: Promise<unknown> = Promise.resolve();

  readonly isRunning$ = this.isRunning.pipe(distinctUntilChanged());

  constructor(private readonly parts: Collaborators) {}

  /** A call during a run joins it. */
  runIntegration(): Promise<void> {
    if (this.unfinishedRun) return this.unfinishedRun;
    this.currentRun?.abort();
    const run = new AbortController();
    this.currentRun = run;
    this.unfinishedRun = this.latestSequence.then(() => this.run(run));
    this.latestSequence = this.unfinishedRun.catch(() => {});
    return this.unfinishedRun;
  }

  stopIntegration(): void {
    this.stopIntegrationSync(new Error('The integration was stopped before it was running'));
  }

  runWithParameters(parameters: string[]): Promise<number | null> {
    return this.parts.processRunner.runProcessAndGetExitCode(this.getExePath(), parameters);
  }

  private async run(run: AbortController): Promise<void> {
    const { communication, logger } = this.parts;
    try {
      await this.runSequence(run.signal);
      run.signal.throwIfAborted();
    } catch (error) {
      const failure = run.signal.reason ?? error;
      if (this.currentRun === run) this.stopIntegrationSync(failure);
      else communication.disconnect();
      logger.error('[Office Integration] The run has failed', failure);
      throw failure;
    }
    this.unfinishedRun = undefined;
    this.isRunning.next(true);
  }

  private async runSequence(signal: AbortSignal): Promise<void> {
    const { keys, communication, settings } = this.parts;
    const { isSecurityEnabled, communicatorEndpoint, integrationEndpoint } = settings;
    communication.disconnect();
    await keys.cleanupKeys();
    if (isSecurityEnabled) await keys.setCommunicatorPublicKey(await communication.getCommunicatorPublicKey());
    signal.throwIfAborted();
    await communication.openNotificationSocket(communicatorEndpoint, isSecurityEnabled);
    signal.throwIfAborted();
    this.runWatchdog(this.runWithParameters([]), signal);
    const serverKey = isSecurityEnabled
      ? await firstValueFrom(keys.getIntegrationPublicKey().pipe(takeUntil(fromEvent(signal, 'abort'))))
      : '';
    await communication.connectToCommandSocket(integrationEndpoint, serverKey, isSecurityEnabled);
  }

  private runWatchdog(exitCode: Promise<number | null>, signal: AbortSignal): void {
    const onEnd = (reason: Error, wantsRestart = false) => {
      if (signal.aborted) return;
      // A run that fails says so itself.
      if (this.unfinishedRun) return this.stopIntegrationSync(reason);
      this.parts.logger[wantsRestart ? 'warn' : 'error']('[Office Integration] The server has ended', reason);
      if (wantsRestart) this.runIntegration().catch(() => {});
      else this.stopIntegrationSync(reason);
    };
    exitCode.then(
      (code) => onEnd(new Error(`The integration server ended with exit code ${code}`), this.isHealthTimeOut(code)),
      onEnd,
    );
  }

  /** Outside Windows only the lowest byte of an exit code arrives. */
  private isHealthTimeOut(code: number | null): boolean {
    const expected = this.parts.settings.integrationHealthcheckTimeOutExitCode;
    return code === (process.platform === 'win32' ? expected : expected & 0xff);
  }

  private stopIntegrationSync(reason: unknown): void {
    this.currentRun?.abort(reason);
    this.currentRun = undefined;
    this.unfinishedRun = undefined;
    this.parts.communication.disconnect();
    this.isRunning.next(false);
  }

  private getExePath(): string {
    return resolve(getShellAppPath(), this.parts.settings.integrationExePath.replaceAll('\\', '/'));
  }
}
