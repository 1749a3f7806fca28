/*
 * Tells the update logic whether this installation must not update itself. Only the text "1" in
 * the NonUpdatable value of the current user's key does so; any other value or a failed read
 * leaves updating on.
 */
import { app } from '#shell';
import { getHKCUKeyValue, type WindowsRegistryService } from '../../registry/windows-registry-service';
import { UpdateAvailabilityCheckerService } from '../../updates/update-availability-checker-service';

/** Administrators who distribute the application themselves switch its updater off in the registry. */
export class WindowsUpdateAvailabilityChecker extends UpdateAvailabilityCheckerService {
  constructor(private readonly registryService: WindowsRegistryService) {
    super();
  }

  override isClientNonUpdatable(): Promise<boolean> {
    return getHKCUKeyValue(`SOFTWARE\\${app.name}`, 'NonUpdatable', this.registryService).then(
      (value) => value === '1',
      () => false,
    );
  }
}
