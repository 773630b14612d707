import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import { dayIn, orNaN } from '../clock/clock';
import { compTimeStatuses, conversionTypes } from '../codes/codes';
import type { Seconds, WallClock } from '../records/records';
import type { TimeCardRange } from './time-card-range';

type Status = OneOf<typeof compTimeStatuses>;

export interface CompTimePolicy {
  /** 0 means none. */
  CompTimePolicyID: number;
  ConversionType?: number;
  IsConversionTypeExists: boolean;
  /** The day from which the policy applies to the employee. */
  AssignmentStartDate?: WallClock;
  AssignmentEndDate?: WallClock;
}
export interface CompTimeRequest {
  CompTimeRequestID: number;
  StatusType?: Status;
  ProcessingStatusType?: Status;
  SecsToConvert?: Seconds;
}

/** How an employee can turn the overtime of a range into time off. */
export interface CompTime {
  requests: readonly CompTimeRequest[];
  /** The overtime that can still be requested. */
  available: Seconds;
  approved: Seconds;
  isPending: boolean;
  isOffered: boolean;
}

const { REQUESTED, APPROVED, CONVERTED } = compTimeStatuses;
export const isPending = ({ StatusType, ProcessingStatusType }: CompTimeRequest): boolean =>
  StatusType === REQUESTED && ProcessingStatusType === REQUESTED;
export const isGranted = ({ StatusType, ProcessingStatusType }: CompTimeRequest): boolean =>
  StatusType === APPROVED || ProcessingStatusType === CONVERTED;
const secondsOf = (requests: readonly CompTimeRequest[]) =>
  requests.reduce((sum, { SecsToConvert }) => sum + orNaN(SecsToConvert), 0);

/** Returns `undefined` if the employee can't choose, or can't choose yet. */
export function compTimeOf(
  { start, end, days, totals }: TimeCardRange,
  policy: Partial<CompTimePolicy>,
  requests: readonly CompTimeRequest[],
  isRangeOpen: boolean,
): CompTime | undefined {
  const { CompTimePolicyID, ConversionType, IsConversionTypeExists } = policy;
  const isTheirs =
    CompTimePolicyID &&
    ConversionType === conversionTypes.DO_NOT_AUTO_BANK_OVERTIME &&
    IsConversionTypeExists;
  if (!isTheirs) return undefined;
  // A policy without an end date stays valid.
  const from = dayIn(policy.AssignmentStartDate);
  const to = dayIn(policy.AssignmentEndDate) || end;
  if (from >= end) return undefined;
  const counts = ({ day }: { day: Day }) => from <= day && day <= to;
  const overtime =
    start < from || end > to ? days.filter(counts).reduce((sum, { ot }) => sum + ot, 0) : totals.ot;
  return {
    requests,
    available: Math.max(0, overtime - secondsOf(requests.filter(isPending))),
    approved: secondsOf(requests.filter(isGranted)),
    isPending: requests.some(isPending),
    isOffered: isRangeOpen ? totals.ot > 0 : requests.length > 0,
  };
}
