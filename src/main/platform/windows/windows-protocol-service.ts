/*
 * Makes the application known to Windows as a handler of its link schemes and takes in the links
 * that are opened while it runs. The entries go to the current user's registry hive, which needs
 * no administrator rights. A link opened later starts the program again, and the running instance
 * receives that command line and hands it to the base for handling.
 */
import { MetricNames } from '#shared/logging/metric-names';
import { app } from '#shell';
import { loggableArguments } from '../../links/loggable-arguments';
import { ProtocolService } from '../../links/protocol-service';
import type { WindowsRegistryService } from '../../registry/windows-registry-service';
import { listenEvent } from '../../subscriptions/shell-events';
import type { ServiceContext } from '../service-context';

/** Links arrive as the command line of a further start. */
export class WindowsProtocolService extends ProtocolService {
  constructor(
    private readonly context: ServiceContext,
    private readonly registry: WindowsRegistryService,
  ) {
    super(context.startupOptions.rawArguments, context.mainWindowService, context.configurationService, context.logger);
  }

  protected startHandlingProtocolEvents(): void {
    const product = this.applicationName;
    this.setRegistry(`\\Software\\${product}\\Capabilities`, 'ApplicationName', product);
    this.setRegistry(`\\Software\\${product}\\Capabilities`, 'ApplicationDescription', product);
    // Windows finds the capabilities through this entry. Its value is a path relative to the hive,
    // hence without the leading backslash of the keys.
    this.setRegistry('\\Software\\RegisteredApplications', product, `Software\\${product}\\Capabilities`);

    listenEvent(app, 'second-instance', (_event, commandLine) => {
      this.logger.info('Protocol event was detected', { args: loggableArguments(commandLine) });
      // The first word is the executable, so fewer than two words means that no link came along.
      // That case is only counted under another metric; the base is then handed an empty list.
      const name = commandLine.length < 2 ? MetricNames.protocolHandlingFewArgs : MetricNames.protocolHandling;
      this.context.logger.trackEvent({ name });
      this.handle(commandLine.slice(1));
    });
  }

  protected override registerProtocolInternal(scheme: string): void {
    super.registerProtocolInternal(scheme);
    const product = this.applicationName;
    const [executable = ''] = app.startCommand;
    // Quotes keep a path with spaces together as one word, and Windows puts the link in place of
    // %1. A start command of C:\My App\app.exe becomes "C:\My App\app.exe" "%1".
    const command = [...app.startCommand, '%1'].map((word) => `"${word}"`).join(' ');
    // The association names the class whose keys follow: product Demo and scheme demo give
    // Demo.demo, which must be spelled alike in all three entries.
    this.setRegistry(`\\Software\\${product}\\Capabilities\\URLAssociations`, scheme, `${product}.${scheme}`);
    this.setRegistry(`\\Software\\Classes\\${product}.${scheme}\\DefaultIcon`, '', executable);
    this.setRegistry(`\\Software\\Classes\\${product}.${scheme}\\shell\\open\\command`, '', command);
    // What these entries are to Windows, the claim is to Linux. The base leaves it out for the sign-in scheme.
    app.claimScheme(scheme);
  }

  private setRegistry(key: string, itemName: string, value: string): void {
    // The registry service logs a failure, and links work without the entry.
    this.registry.setValue({ hive: 'HKCU', key, itemName }, value).subscribe({ error: () => {} });
  }
}
