/**
 * The current time on the time service's server. The service records punches by its own clock, and
 * a phone's clock may be an hour off. If the service is on another host, the browser may hide its
 * `Date` header. Then the device's clock is used.
 */
export class ServiceClock {
  static readonly registeredName = 'TimeServiceClock';
  /** How far the server's clock is ahead of the device's, in milliseconds. */
  private ahead = 0;

  readonly now = (): number => Date.now() + this.ahead;

  /** Called with the headers of each new response. */
  setFromHeaders({ date = '' }: Record<string, string>): void {
    const serverTime = Date.parse(date);
    if (!Number.isNaN(serverTime)) this.ahead = serverTime - Date.now();
  }
}
