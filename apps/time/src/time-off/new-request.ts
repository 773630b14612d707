import { TimeRefusal } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import type { AddedTimeOffRequest } from '@vandrel/time/operations';
import type { TimeOffRequest } from '@vandrel/time/time-off';
import { isEqual } from 'es-toolkit';
import type { OwnTimeOff } from './own-time-off';

const operations = { daysOff: 'EMPLOYEE.PTO.ADD_TIME_OFF_REQUEST', buyout: 'EMPLOYEE.PTO.ADD_BUYOUT_REQUEST' } as const;

/** Goes once: where an answer gets lost on its way, the requests that are there tell what has become of it. */
export class NewRequest {
  private readonly known: ReadonlySet<number>;
  /** The service could not be asked about the last try either. */
  private isInDoubt = false;

  constructor(
    private readonly timeOff: OwnTimeOff,
    private readonly kind: keyof typeof operations,
  ) {
    this.known = new Set(timeOff.load.value?.requests.map(({ TimeOffRequestID }) => TimeOffRequestID));
  }

  async send(EmpNotes: string, items: AddedTimeOffRequest['AddTimeOffRequest']['AddTimeOffRequestItems']): Promise<void> {
    if (this.isInDoubt && (await this.hasArrived(items))) return;
    try {
      const AddTimeOffRequest = { TimeOffRequestID: 0, EmpNotes, AddTimeOffRequestItems: items };
      await this.timeOff.account.call(operations[this.kind], { AddTimeOffRequest });
    } catch (error) {
      if (error instanceof TimeRefusal) throw error;
      this.isInDoubt = true;
      if (!(await this.hasArrived(items).catch(() => false))) throw error;
    }
  }

  private async hasArrived(items: AddedTimeOffRequest['AddTimeOffRequest']['AddTimeOffRequestItems']): Promise<boolean> {
    const { value } = await this.timeOff.account.call('EMPLOYEE.PTO.GET_TIME_OFF_REQUESTS', {});
    this.isInDoubt = false;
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
