/**
 * The moment that it is for the time service, which records punches by its own clock: that of a phone may be an hour off. A service on
 * another host may not show it, and then the phone's has to do.
 */
export class ServiceClock {
  static readonly registeredName = 'TimeServiceClock';
  private ahead = 0;

  readonly now = (): number => Date.now() + this.ahead;

  /** Of an answer that has just come. */
  setFromHeaders({ date = '' }: Record<string, string>): void {
    const told = Date.parse(date);
    if (!Number.isNaN(told)) this.ahead = told - Date.now();
  }
}
