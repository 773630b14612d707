import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import { dayIn, orNaN } from '../clock/clock';
import { compTimeStatuses, conversionTypes } from '../codes/codes';
import type { Seconds, WallClock } from '../records/records';
import type { TimeCardRange } from './time-card-range';

type Status = OneOf<typeof compTimeStatuses>;

export interface CompTimePolicy {
  /** 0 for none. */
  CompTimePolicyID: number;
  /** One of `conversionTypes`. */
  ConversionType?: number;
  IsConversionTypeExists: boolean;
  /** When it applies to the person. */
  AssignmentStartDate?: WallClock;
  AssignmentEndDate?: WallClock;
}
export interface CompTimeRequest {
  CompTimeRequestID: number;
  StatusType?: Status;
  ProcessingStatusType?: Status;
  SecsToConvert?: Seconds;
}

/** What somebody can do with the overtime of a range. */
export interface CompTime {
  requests: readonly CompTimeRequest[];
  /** What may still be asked for. */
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
const secondsOf = (requests: readonly CompTimeRequest[]) => requests.reduce((sum, { SecsToConvert }) => sum + orNaN(SecsToConvert), 0);

/** None where the person has no say in it, or not yet. */
export function compTimeOf(
  { start, end, days, totals }: TimeCardRange,
  policy: Partial<CompTimePolicy>,
  requests: readonly CompTimeRequest[],
  isRangeOpen: boolean,
): CompTime | undefined {
  const { CompTimePolicyID, ConversionType, IsConversionTypeExists } = policy;
  const isTheirs = CompTimePolicyID && ConversionType === conversionTypes.DO_NOT_AUTO_BANK_OVERTIME && IsConversionTypeExists;
  if (!isTheirs) return undefined;
  // Without an end it goes on.
  const from = dayIn(policy.AssignmentStartDate);
  const to = dayIn(policy.AssignmentEndDate) || end;
  if (from >= end) return undefined;
  const counts = ({ day }: { day: Day }) => from <= day && day <= to;
  const overtime = start < from || end > to ? days.filter(counts).reduce((sum, { ot }) => sum + ot, 0) : totals.ot;
  return {
    requests,
    available: Math.max(0, overtime - secondsOf(requests.filter(isPending))),
    approved: secondsOf(requests.filter(isGranted)),
    isPending: requests.some(isPending),
    isOffered: isRangeOpen ? totals.ot > 0 : requests.length > 0,
  };
}
