import type { OneOf } from '@vandrel/core/one-of';
import { sumBy } from 'es-toolkit';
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
  availableSeconds: Seconds;
  approvedSeconds: Seconds;
  isPending: boolean;
  isOffered: boolean;
}

const { REQUESTED, APPROVED, CONVERTED } = compTimeStatuses;
export const isPending = ({ StatusType, ProcessingStatusType }: CompTimeRequest): boolean =>
  StatusType === REQUESTED && ProcessingStatusType === REQUESTED;
export const isGranted = ({ StatusType, ProcessingStatusType }: CompTimeRequest): boolean =>
  StatusType === APPROVED || ProcessingStatusType === CONVERTED;
const secondsOf = (requests: readonly CompTimeRequest[]) =>
  sumBy(requests, ({ SecsToConvert }) => orNaN(SecsToConvert));

/** Returns `undefined` if the employee can't choose, or can't choose yet. */
export function compTimeOf(
  { start, end, days, totals }: TimeCardRange,
  policy: Partial<CompTimePolicy>,
  requests: readonly CompTimeRequest[],
  isRangeOpen: boolean,
): CompTime | undefined {
  const { CompTimePolicyID, ConversionType, IsConversionTypeExists } = policy;
  const canChoose =
    CompTimePolicyID &&
    IsConversionTypeExists &&
    ConversionType === conversionTypes.DO_NOT_AUTO_BANK_OVERTIME;
  if (!canChoose) return undefined;
  // A policy without an end date stays valid.
  const policyStart = dayIn(policy.AssignmentStartDate);
  const policyEnd = dayIn(policy.AssignmentEndDate) || end;
  if (policyStart >= end) return undefined;
  const isWholeRange = policyStart <= start && end <= policyEnd;
  const daysWithPolicy = days.filter(({ day }) => policyStart <= day && day <= policyEnd);
  const overtime = isWholeRange ? totals.ot : sumBy(daysWithPolicy, ({ ot }) => ot);
  return {
    requests,
    availableSeconds: Math.max(0, overtime - secondsOf(requests.filter(isPending))),
    approvedSeconds: secondsOf(requests.filter(isGranted)),
    isPending: requests.some(isPending),
    isOffered: isRangeOpen ? totals.ot > 0 : requests.length > 0,
  };
}
