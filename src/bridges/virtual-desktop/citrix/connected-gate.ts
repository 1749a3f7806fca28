/** Media calls wait here while the Citrix client on the user's machine is not connected. */
export class ConnectedGate {
  private release?: () => void;
  citrixConnectedPromise = this.closedGate();

  resolveCitrixConnected(): void {
    this.release?.();
    this.release = undefined;
  }

  /** A gate that is closed already stays, with the calls that wait at it. */
  resetCitrixConnectedPromise(): void {
    if (!this.release) this.citrixConnectedPromise = this.closedGate();
  }

  private closedGate(): Promise<void> {
    return new Promise((resolve) => (this.release = resolve));
  }
}
