import { SingleEntry } from '@vandrel/framework/sent-once';
import { dayIn } from '@vandrel/time/clock';
import type { AddedTimeOffRequest } from '@vandrel/time/operations';
import type { TimeOffRequest } from '@vandrel/time/time-off';
import { isEqual, sumBy } from 'es-toolkit';
import type { OwnTimeOff } from './own-time-off';

type Items = AddedTimeOffRequest['AddTimeOffRequest']['AddTimeOffRequestItems'];
const operations = { daysOff: 'EMPLOYEE.PTO.ADD_TIME_OFF_REQUEST', buyout: 'EMPLOYEE.PTO.ADD_BUYOUT_REQUEST' } as const;

/** Days to take off, or hours to be paid for. */
export class NewRequest {
  private readonly known: ReadonlySet<number>;
  private readonly record = new SingleEntry();

  constructor(
    private readonly timeOff: OwnTimeOff,
    private readonly kind: keyof typeof operations,
  ) {
    this.known = new Set(timeOff.load.value?.requests.map(({ TimeOffRequestID }) => TimeOffRequestID));
  }

  send(EmpNotes: string, items: Items): Promise<void> {
    const AddTimeOffRequest = { TimeOffRequestID: 0, EmpNotes, AddTimeOffRequestItems: items };
    return this.record.send(
      () => this.timeOff.account.call(operations[this.kind], { AddTimeOffRequest }),
      () => this.hasArrived(items),
    );
  }

  private async hasArrived(items: Items): Promise<boolean> {
    const { value } = await this.timeOff.account.call('EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS', {});
    const isBuyout = this.kind === 'buyout';
    const days = items.map(({ RequestedDate }) => dayIn(RequestedDate));
    const perDay = (sumBy(items, ({ HoursPerDay }) => HoursPerDay) * 3600) / items.length;
    const isIt = (one: TimeOffRequest) =>
      !this.known.has(one.TimeOffRequestID) &&
      one.IsBuyoutRequest === isBuyout &&
      one.PayTypeID === items[0]!.PayTypeID &&
      Math.abs(one.DurationPerDaySecs - perDay) < 1 &&
      // Hours that are paid for belong to no day.
      (isBuyout ||
        isEqual(
          one.GetTimeOffRequestDetails.map(({ StartDateTime }) => dayIn(StartDateTime)),
          days,
        ));
    return value.some(isIt);
  }
}
