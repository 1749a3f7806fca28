export class UpdateAvailabilityCheckerService {
  async isClientNonUpdatable(): Promise<boolean> {
    return false;
  }
}
