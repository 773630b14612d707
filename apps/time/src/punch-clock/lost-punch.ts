import { parseServiceTime } from '@vandrel/core/day';
import type { RestOperationError } from '@vandrel/framework/errors';
import { isBookedAs } from '@vandrel/time/labor-levels';
import type { EmployeeStatus, WorkDetails } from '@vandrel/time/records';
import { kindOf, type OwnPunch } from './punches';

/** A punch of which no answer has come. */
export interface LostPunch {
  type: OwnPunch;
  workDetails: WorkDetails;
  note: string;
  /** When it was sent, by the service's clock. */
  sentAt: number;
  /** The punch before it. */
  previousPunchTime: string | null | undefined;
  /** Until then it may still be on its way, by the device's clock. */
  arrivesUntil: number;
}

/** In milliseconds: on a poor line a punch may arrive after the page has given up. */
const slowness = 15_000;
export function latestArrival(failure: unknown): number {
  const { status = 0, xhrStatus } = (failure as RestOperationError).causedBy ?? {};
  return xhrStatus === 'timeout' || [408, 504].includes(status) ? Date.now() + slowness : 0;
}

type Fate = 'saved' | 'notSaved' | 'uncertain';

/**
 * Whether it has arrived, by where its person stands now; nothing while it may still do so. They may have punched elsewhere meanwhile: that
 * one is not this one.
 */
export function fateOf(
  { type, workDetails, sentAt, previousPunchTime, arrivesUntil }: LostPunch,
  status: EmployeeStatus,
): Fate | undefined {
  const { StatusType, TransactionUTCDateTime: at } = status;
  if (!at || at === previousPunchTime) return Date.now() < arrivesUntil ? undefined : 'notSaved';
  if (StatusType === undefined) return 'uncertain';
  if (StatusType !== kindOf(type).leadsTo || !isBookedAs(workDetails, status)) return 'notSaved';
  // The service may leave out what is less than a second. An earlier one is another, unless the clock was fast.
  return parseServiceTime(at) >= Math.floor(sentAt / 1000) * 1000 ? 'saved' : 'uncertain';
}
