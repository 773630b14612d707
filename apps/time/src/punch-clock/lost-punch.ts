import { momentOf } from '@vandrel/core/day';
import { isBookedAs } from '@vandrel/time/labor-levels';
import type { EmployeeStatus, WorkDetails } from '@vandrel/time/records';
import { kindOf, type OwnPunch } from './punches';

/** A punch of which no answer has come. */
export interface LostPunch {
  type: OwnPunch;
  workDetails: WorkDetails;
  note: string;
  /** When it was sent, by the browser's clock. */
  sentAt: number;
  /** The punch before it. */
  last: string | null | undefined;
}

/** Whether it has arrived, by where its person stands now. They may have punched elsewhere meanwhile: that one is not this one. */
export function fateOf({ type, workDetails, sentAt, last }: LostPunch, status: EmployeeStatus): 'saved' | 'notSaved' | 'uncertain' {
  const { StatusType, TransactionUTCDateTime: at } = status;
  if (!at || at === last) return 'notSaved';
  if (StatusType === undefined) return 'uncertain';
  if (StatusType !== kindOf(type).leadsTo || !isBookedAs(workDetails, status)) return 'notSaved';
  // The service may leave out what is less than a second. An earlier one is another, unless the browser's clock is fast.
  return momentOf(at) >= Math.floor(sentAt / 1000) * 1000 ? 'saved' : 'uncertain';
}
