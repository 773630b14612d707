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

/** How long the present stretch runs, and what is worked today. The service counts a stretch only once it has ended. */
export class ShiftTotals {
  private readonly clock = inject(ServiceClock);
  private now = Date.now();
  private status: Status = { StatusType: statusTypes.OUT, TransactionUTCDateTime: null };
  /** As the service has counted it; nothing where it could not say. */
  private counted: Seconds | undefined = undefined;
  /** A stretch that has ended, until the service has counted it. */
  private ended: Seconds = 0;
  /** What shows until the service has counted anew. */
  private frozen: { today: Seconds | undefined } | undefined = { today: undefined };
  private readonly answers = latestCallGuard();

  constructor(private readonly count: () => Promise<Seconds | undefined>) {
    observed(this);
  }

  /** Since the last punch, whatever it was. */
  get shift(): Seconds | undefined {
    return isAway(this.status.StatusType) ? undefined : this.running;
  }

  /** Today where the company is, also for whoever looks past midnight. */
  get day(): Day {
    return companyDay(this.status, this.now);
  }

  get today(): Seconds | undefined {
    if (this.frozen) return this.frozen.today;
    const present = this.isCounting ? (this.running ?? 0) : this.ended;
    return this.counted === undefined ? present || undefined : this.counted + present;
  }

  /** On a screen that stays on, yesterday’s hours are not today’s. */
  tick() {
    const { day } = this;
    this.now = this.clock.now();
    if (this.day !== day) void this.refresh();
  }

  receive(status: Status) {
    const from = this.status.TransactionUTCDateTime;
    const to = status.TransactionUTCDateTime;
    if (this.isCounting && from && to && from !== to) this.ended = (Date.parse(to) - Date.parse(from)) / 1000;
    this.status = status;
    this.tick();
  }

  /** After a punch: an answer that is still out knows nothing of it. */
  freeze() {
    this.answers.end();
    this.frozen = { today: this.today };
  }

  async refresh(): Promise<void> {
    const counted = await this.answers.take(this.count().catch(logAndSwallow('Today’s hours were not counted.')));
    if (counted === OVERTAKEN) return;
    runInAction(() => {
      this.counted = counted;
      this.frozen = undefined;
      if (counted !== undefined) this.ended = 0;
    });
  }

  end() {
    this.answers.end();
  }

  private get isCounting() {
    return isPaid(this.status.StatusType);
  }
  private get running(): Seconds | undefined {
    const { TransactionUTCDateTime: since } = this.status;
    // What the service's clock shows is known to the second.
    return since ? Math.max(0, (this.now - parseServiceTime(since)) / 1000) : undefined;
  }
}
