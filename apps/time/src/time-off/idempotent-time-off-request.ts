import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { dayIn } from '@vandrel/time/clock';
import type { AddedTimeOffRequest } from '@vandrel/time/operations';
import { type ShownRequest, shownRequest, type TimeOffRequest } from '@vandrel/time/time-off';
import { isEqual, sumBy } from 'es-toolkit';
import { type OwnTimeOff, requestKeyOf, tellOfChange } from './own-time-off';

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
  /** The keys of the requests that already existed when the form was opened. */
  private readonly knownKeys: Set<string>;
  private readonly newRequest = new IdempotentSave<Added, TimeOffRequest | undefined>({
    create: (AddTimeOffRequest, requestId) =>
      this.timeOff.account.call(operations[this.kind], { AddTimeOffRequest }, { requestId }),
    find: () => this.readRequests(),
    isIt: (one, { AddTimeOffRequestItems }) =>
      !this.knownKeys.has(requestKeyOf(one)) && this.isSame(one, AddTimeOffRequestItems),
    remove: (one) => this.cancel(one),
  });

  constructor(
    private readonly timeOff: OwnTimeOff,
    private readonly kind: keyof typeof operations,
  ) {
    this.knownKeys = new Set(timeOff.load.value?.requests.map(requestKeyOf));
  }

  async send(EmpNotes: string, items: Items): Promise<void> {
    const AddTimeOffRequestItems = await this.withoutRequestedDays(items);
    if (AddTimeOffRequestItems.length > 0)
      await this.newRequest.save({ TimeOffRequestID: 0, EmpNotes, AddTimeOffRequestItems });
  }

  /**
   * Returns true if the same request already waits for approval. It may come from an earlier form
   * whose response was lost.
   */
  async isWaiting(items: Items): Promise<boolean> {
    if (this.newRequest.isInDoubt) return false;
    const storedRequests = await this.readRequests();
    return storedRequests.some(
      (one) => shownRequest(one).StatusType === 'Requested' && this.isSame(one, items),
    );
  }

  /**
   * Leaves out days that were requested elsewhere since the form was opened, so that they aren't
   * taken twice.
   */
  private async withoutRequestedDays(items: Items): Promise<Items> {
    if (this.kind === 'buyout' || this.newRequest.isInDoubt) return items;
    const storedRequests = await this.readRequests();
    const otherRequests = storedRequests.filter(
      (one) => !one.IsBuyoutRequest && !this.knownKeys.has(requestKeyOf(one)),
    );
    const includes = (
      request: TimeOffRequest,
      { RequestedDate, HoursPerDay, PayTypeID }: Items[number],
    ) => {
      const { DurationPerDaySecs = Number.POSITIVE_INFINITY } = request;
      const isSameType = (request.PayTypeID ?? PayTypeID) === PayTypeID;
      const isLongEnough = DurationPerDaySecs > HoursPerDay * 3600 - rounding;
      const startsThen = (day: ShownRequest['days'][number]) =>
        day.start?.slice(0, 16) === RequestedDate.slice(0, 16);
      const openDays = shownRequest(request).days.filter(isOpen);
      return isSameType && isLongEnough && openDays.some(startsThen);
    };
    return items.filter((item) => !otherRequests.some((request) => includes(request, item)));
  }

  /**
   * The request may have been saved although the response was lost. The list is loaded again, so
   * that the user sees it.
   */
  giveUp(): void {
    if (this.newRequest.isInDoubt) tellOfChange();
  }

  private readRequests(): Promise<TimeOffRequest[]> {
    return this.timeOff.account.rows('EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS', {});
  }

  /**
   * Cancels the request, if it still exists. An earlier try or a manager may have done so already.
   */
  private async cancel(request: TimeOffRequest): Promise<void> {
    const storedRequests = await this.readRequests();
    const storedRequest = storedRequests.find((one) => requestKeyOf(one) === requestKeyOf(request));
    if (storedRequest && shownRequest(storedRequest).days.some(isOpen))
      await this.timeOff.account.call('EMPLOYEE.PTO.CANCEL_TIME_OFF_REQUEST', {
        TimeOffRequestID: storedRequest.TimeOffRequestID,
      });
    this.knownKeys.add(requestKeyOf(request));
  }

  /**
   * Fields that the service leaves out count as equal, so that the same request isn't sent twice.
   */
  private isSame(request: TimeOffRequest, items: Items): boolean {
    const isBuyout = this.kind === 'buyout';
    const { PayTypeID } = items[0]!;
    const secondsPerDay = (sumBy(items, ({ HoursPerDay }) => HoursPerDay) * 3600) / items.length;
    const difference = (request.DurationPerDaySecs ?? secondsPerDay) - secondsPerDay;
    return (
      Boolean(request.IsBuyoutRequest) === isBuyout &&
      (request.PayTypeID ?? PayTypeID) === PayTypeID &&
      Math.abs(difference) < rounding &&
      // A buyout doesn't belong to any day.
      (isBuyout || hasSameDays(request, items))
    );
  }
}

function hasSameDays({ GetTimeOffRequestDetails: details }: TimeOffRequest, items: Items): boolean {
  if (!details) return true;
  const storedDays = details.map(({ StartDateTime }) => dayIn(StartDateTime));
  return isEqual(
    storedDays,
    items.map(({ RequestedDate }) => dayIn(RequestedDate)),
  );
}
