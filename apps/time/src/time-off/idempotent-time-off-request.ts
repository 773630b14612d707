import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { dayIn } from '@vandrel/time/clock';
import type { AddedTimeOffRequest } from '@vandrel/time/operations';
import { type ShownRequest, shownRequest, type TimeOffRequest } from '@vandrel/time/time-off';
import { isEqual, sumBy } from 'es-toolkit';
import { keyOf, type OwnTimeOff, tellOfChange } from './own-time-off';

type Added = AddedTimeOffRequest['AddTimeOffRequest'];
type Items = Added['AddTimeOffRequestItems'];
const operations = {
  daysOff: 'EMPLOYEE.PTO.ADD_TIME_OFF_REQUEST',
  buyout: 'EMPLOYEE.PTO.ADD_BUYOUT_REQUEST',
} as const;
/** In seconds. The service can round 7:20 to 7.33 hours. */
const rounding = 36;
const isOpen = ({ status }: ShownRequest['days'][number]) =>
  status === 'Requested' || status === 'Approved';

/**
 * Sends a request for days off or for a buyout. Retries never create it twice. If the user changes
 * the request after a try that was saved, the first one is canceled.
 */
export class IdempotentTimeOffRequest {
  private readonly known: Set<string>;
  private readonly entry = new IdempotentSave<Added, TimeOffRequest | undefined>({
    create: (AddTimeOffRequest, requestId) =>
      this.timeOff.account.call(operations[this.kind], { AddTimeOffRequest }, { requestId }),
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
    const left = await this.stillToAsk(items);
    if (left.length > 0)
      await this.entry.save({ TimeOffRequestID: 0, EmpNotes, AddTimeOffRequestItems: left });
  }

  /**
   * Returns true if the same request already waits for approval. It may come from an earlier form
   * whose response was lost.
   */
  async isWaiting(items: Items): Promise<boolean> {
    if (this.entry.isInDoubt) return false;
    const storedRequests = await this.stored();
    return storedRequests.some(
      (one) => shownRequest(one).StatusType === 'Requested' && this.isSame(one, items),
    );
  }

  /**
   * Leaves out days that were requested elsewhere since the form was opened, so that they aren't
   * taken twice.
   */
  private async stillToAsk(items: Items): Promise<Items> {
    if (this.kind === 'buyout' || this.entry.isInDoubt) return items;
    const storedRequests = await this.stored();
    const others = storedRequests.filter(
      (one) => !one.IsBuyoutRequest && !this.known.has(keyOf(one)),
    );
    const isOff = ({ RequestedDate, HoursPerDay, PayTypeID }: Items[number]) =>
      others.some(
        (one) =>
          (one.PayTypeID ?? PayTypeID) === PayTypeID &&
          (one.DurationPerDaySecs ?? Number.POSITIVE_INFINITY) > HoursPerDay * 3600 - rounding &&
          shownRequest(one).days.some(
            (day) => isOpen(day) && day.start?.slice(0, 16) === RequestedDate.slice(0, 16),
          ),
      );
    return items.filter((item) => !isOff(item));
  }

  /**
   * The request may have been saved although the response was lost. The list is loaded again, so
   * that the user sees it.
   */
  giveUp(): void {
    if (this.entry.isInDoubt) tellOfChange();
  }

  private stored(): Promise<TimeOffRequest[]> {
    return this.timeOff.account.rows('EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS', {});
  }

  /**
   * Cancels the request, if it still exists. An earlier try or a manager may have done so already.
   */
  private async cancel(request: TimeOffRequest): Promise<void> {
    const storedRequests = await this.stored();
    const found = storedRequests.find((one) => keyOf(one) === keyOf(request));
    if (found && shownRequest(found).days.some(isOpen))
      await this.timeOff.account.call('EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST', {
        TimeOffRequestID: found.TimeOffRequestID,
      });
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
      // Fields that the service leaves out count as equal, so that the same request isn't sent
      // twice.
      (one.PayTypeID ?? PayTypeID) === PayTypeID &&
      Math.abs((one.DurationPerDaySecs ?? perDay) - perDay) < rounding &&
      // A buyout doesn't belong to any day.
      (isBuyout ||
        !one.GetTimeOffRequestDetails ||
        isEqual(
          one.GetTimeOffRequestDetails.map(({ StartDateTime }) => dayIn(StartDateTime)),
          days,
        ))
    );
  }
}
