import { type Day, parseServiceTime } from '@vandrel/core/day';
import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { ServiceClock } from '@vandrel/time/account';
import { isAway, isPaid, statusTypes } from '@vandrel/time/codes';
import { companyDay, type LastPunch } from '@vandrel/time/periods';
import type { EmployeeStatus, Seconds } from '@vandrel/time/records';
import { runInAction } from 'mobx';

type Status = Pick<EmployeeStatus, 'StatusType'> & LastPunch;

/**
 * Calculates the length of the current stretch of work and today's total. The service only counts a
 * stretch after it has ended.
 */
export class ShiftTotals {
  private readonly clock = inject(ServiceClock);
  private currentTime = Date.now();
  private status: Status = { StatusType: statusTypes.OUT, TransactionUTCDateTime: null };
  /** The total from the service. Undefined if it couldn't be loaded. */
  private serviceTotal: Seconds | undefined = undefined;
  /** The last stretch, until the service has counted it. */
  private uncountedSeconds: Seconds = 0;
  /** The total that is shown until the service has counted again. */
  private frozen: { today: Seconds | undefined } | undefined = { today: undefined };
  private readonly answers = latestCallGuard();

  constructor(private readonly readTotal: () => Promise<Seconds | undefined>) {
    observed(this);
  }

  /** The time since the last punch of any kind. */
  get shift(): Seconds | undefined {
    return isAway(this.status.StatusType) ? undefined : this.secondsSincePunch;
  }

  /**
   * Today's date in the company's time zone. It also changes if the page stays open past midnight.
   */
  get day(): Day {
    return companyDay(this.status, this.currentTime);
  }

  get today(): Seconds | undefined {
    if (this.frozen) return this.frozen.today;
    const uncounted = this.isPaidNow ? (this.secondsSincePunch ?? 0) : this.uncountedSeconds;
    if (this.serviceTotal === undefined) return uncounted || undefined;
    return this.serviceTotal + uncounted;
  }

  /** Loads the total again at midnight, if the page stays open. */
  tick() {
    const { day } = this;
    this.currentTime = this.clock.now();
    if (this.day !== day) void this.refresh();
  }

  receive(status: Status) {
    const from = this.status.TransactionUTCDateTime;
    const to = status.TransactionUTCDateTime;
    if (this.isPaidNow && from && to && from !== to)
      this.uncountedSeconds = (Date.parse(to) - Date.parse(from)) / 1000;
    this.status = status;
    this.tick();
  }

  /**
   * Call this after a punch. Responses to earlier requests don't include the punch, so they are
   * ignored.
   */
  freeze() {
    this.answers.end();
    this.frozen = { today: this.today };
  }

  async refresh(): Promise<void> {
    const countedSeconds = await this.answers.take(
      this.readTotal().catch(logAndSwallow('Today’s hours were not counted.')),
    );
    if (countedSeconds === OVERTAKEN) return;
    runInAction(() => {
      this.serviceTotal = countedSeconds;
      this.frozen = undefined;
      if (countedSeconds !== undefined) this.uncountedSeconds = 0;
    });
  }

  end() {
    this.answers.end();
  }

  private get isPaidNow() {
    return isPaid(this.status.StatusType);
  }
  private get secondsSincePunch(): Seconds | undefined {
    const { TransactionUTCDateTime: since } = this.status;
    // The service's clock has a precision of one second.
    return since ? Math.max(0, (this.currentTime - parseServiceTime(since)) / 1000) : undefined;
  }
}
