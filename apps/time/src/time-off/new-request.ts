import { WrittenOnce } from '@vandrel/framework/written-once';
import { dayIn } from '@vandrel/time/clock';
import type { AddedTimeOffRequest } from '@vandrel/time/operations';
import { shownRequest, type TimeOffRequest } from '@vandrel/time/time-off';
import { isEqual, sumBy } from 'es-toolkit';
import { keyOf, type OwnTimeOff, tellOfChange } from './own-time-off';

type Added = AddedTimeOffRequest['AddTimeOffRequest'];
type Items = Added['AddTimeOffRequestItems'];
const operations = { daysOff: 'EMPLOYEE.PTO.ADD_TIME_OFF_REQUEST', buyout: 'EMPLOYEE.PTO.ADD_BUYOUT_REQUEST' } as const;

/** Days to take off, or hours to be paid for. What is changed after a try that has arrived is taken back, and asked for anew. */
export class NewRequest {
  private readonly known: Set<string>;
  private readonly entry = new WrittenOnce<Added, TimeOffRequest | undefined>({
    create: (AddTimeOffRequest, requestId) => this.timeOff.account.call(operations[this.kind], { AddTimeOffRequest }, { requestId }),
    find: () => this.stored(),
    isIt: (one, { AddTimeOffRequestItems }) => this.isIt(one, AddTimeOffRequestItems),
    remove: (one) => this.cancel(one),
  });

  constructor(
    private readonly timeOff: OwnTimeOff,
    private readonly kind: keyof typeof operations,
  ) {
    this.known = new Set(timeOff.load.value?.requests.map(keyOf));
  }

  async send(EmpNotes: string, items: Items): Promise<void> {
    await this.entry.save({ TimeOffRequestID: 0, EmpNotes, AddTimeOffRequestItems: items });
  }

  /** Whoever has begun anew after a lost answer may have been heard. */
  async isWaiting(items: Items): Promise<boolean> {
    if (this.entry.isInDoubt) return false;
    return (await this.stored()).some((one) => shownRequest(one).StatusType === 'Requested' && this.isSame(one, items));
  }

  /** Only the answer may have been lost: whoever gives it up finds it in the list. */
  giveUp(): void {
    if (this.entry.isInDoubt) tellOfChange();
  }

  private stored(): Promise<TimeOffRequest[]> {
    return this.timeOff.account.rows('EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS', {});
  }

  /** An earlier try may have done so, and a manager may have been quicker. */
  private async cancel(request: TimeOffRequest): Promise<void> {
    const found = (await this.stored()).find((one) => keyOf(one) === keyOf(request));
    const isOpen = found && shownRequest(found).days.some(({ status }) => status === 'Requested' || status === 'Approved');
    if (isOpen) await this.timeOff.account.call('EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST', { TimeOffRequestID: found.TimeOffRequestID });
    this.known.add(keyOf(request));
  }

  private isIt(one: TimeOffRequest, items: Items): boolean {
    return !this.known.has(keyOf(one)) && this.isSame(one, items);
  }

  private isSame(one: TimeOffRequest, items: Items): boolean {
    const isBuyout = this.kind === 'buyout';
    const days = items.map(({ RequestedDate }) => dayIn(RequestedDate));
    const { PayTypeID } = items[0]!;
    const perDay = (sumBy(items, ({ HoursPerDay }) => HoursPerDay) * 3600) / items.length;
    return (
      Boolean(one.IsBuyoutRequest) === isBuyout &&
      // What the service leaves out speaks against nothing: the same is not asked for twice.
      (one.PayTypeID ?? PayTypeID) === PayTypeID &&
      // Of 7:20 it may keep 7.33 hours.
      Math.abs((one.DurationPerDaySecs ?? perDay) - perDay) < 36 &&
      // Hours that are paid for belong to no day.
      (isBuyout ||
        !one.GetTimeOffRequestDetails ||
        isEqual(
          one.GetTimeOffRequestDetails.map(({ StartDateTime }) => dayIn(StartDateTime)),
          days,
        ))
    );
  }
}
