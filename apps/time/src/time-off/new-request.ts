import { dayIn } from '@vandrel/time/clock';
import type { AddedTimeOffRequest } from '@vandrel/time/operations';
import type { TimeOffRequest } from '@vandrel/time/time-off';
import { isEqual } from 'es-toolkit';
import { NewRecord } from '../time-card/new-record';
import type { OwnTimeOff } from './own-time-off';

type Items = AddedTimeOffRequest['AddTimeOffRequest']['AddTimeOffRequestItems'];
const operations = { daysOff: 'EMPLOYEE.PTO.ADD_TIME_OFF_REQUEST', buyout: 'EMPLOYEE.PTO.ADD_BUYOUT_REQUEST' } as const;

/** Days to take off, or hours to be paid for. */
export class NewRequest {
  private readonly known: ReadonlySet<number>;
  private readonly record = new NewRecord();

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
    const [first] = items;
    const hours = items.map(({ HoursPerDay }) => Math.round(HoursPerDay * 3600));
    const isIt = (one: TimeOffRequest) =>
      !this.known.has(one.TimeOffRequestID) &&
      one.IsBuyoutRequest === isBuyout &&
      one.PayTypeID === first!.PayTypeID &&
      // Hours that are paid for belong to no day.
      (isBuyout || dayIn(one.StartDateTime) === dayIn(first!.RequestedDate)) &&
      isEqual(
        one.GetTimeOffRequestDetails.map(({ DurationSeconds }) => DurationSeconds),
        hours,
      );
    return value.some(isIt);
  }
}
