import type {
  AdminShift,
  AdminTimeCard,
  EmployeeApproval,
  TimeCardDay,
  TimeException,
} from '@vandrel/time/admin-time-card';
import type { Key as SummaryKey } from '../summary/texts/en';
import type { Key } from './texts/en';

interface Status {
  look: 'ERROR' | 'SUCCESS' | 'NEUTRAL';
  text: Key | SummaryKey;
}
const missing: Status = { look: 'ERROR', text: 'vandrel.app.time.cards.manager.missingPunches' };
const approved: Status = { look: 'SUCCESS', text: 'vandrel.app.time.cards.manager.approved' };
const pending: Status = { look: 'NEUTRAL', text: 'vandrel.app.time.cards.manager.pending' };

const employee: Readonly<Record<EmployeeApproval, SummaryKey | undefined>> = {
  NO_STATUS: undefined,
  APPROVED: 'vandrel.app.time.cards.own.approved',
  PARTLY_APPROVED: 'vandrel.app.time.cards.own.partly',
  NOT_APPROVED: 'vandrel.app.time.cards.own.none',
};
export const employeeText = ({
  EmployeeApprovalStatus = 'NO_STATUS',
}: TimeCardDay): SummaryKey | undefined => employee[EmployeeApprovalStatus];

export const exceptionsOf = ({ ExceptionsIn, ExceptionsOut }: AdminShift): TimeException[] => [
  ...(ExceptionsIn ?? []),
  ...(ExceptionsOut ?? []),
];

/**
 * Returns what a manager has to do for a day. In the table, days that no manager approves have no
 * status, even if a punch is missing.
 */
export function dayStatus(
  { MissingPunchCount, ManagerApprovalStatus = 'NO_STATUS' }: TimeCardDay,
  { isInTable = false } = {},
): Status | undefined {
  if (ManagerApprovalStatus === 'NO_STATUS' && (isInTable || MissingPunchCount === 0))
    return undefined;
  if (MissingPunchCount > 0) return missing;
  return ManagerApprovalStatus === 'APPROVED' ? approved : pending;
}

type Totals = AdminTimeCard['GrandTotals'];

function periodManagerStatus({ HasMissingPunch, ManagerApprovals }: Totals): Status | undefined {
  if (HasMissingPunch) return missing;
  if (ManagerApprovals?.Approved) return approved;
  return ManagerApprovals?.PartApproved || ManagerApprovals?.NotApproved ? pending : undefined;
}

function periodEmployeeText({ EmployeeApprovals }: Totals): Key | undefined {
  if (EmployeeApprovals?.Approved) return 'vandrel.app.time.card.hours.approved';
  if (EmployeeApprovals?.PartApproved) return 'vandrel.app.time.card.hours.partly';
  return EmployeeApprovals?.NotApproved ? 'vandrel.app.time.card.hours.none' : undefined;
}

/**
 * Returns the same status for the whole period, and whether the employee has approved the hours.
 */
export const periodStatus = ({ GrandTotals }: AdminTimeCard) => ({
  status: periodManagerStatus(GrandTotals),
  employeeText: periodEmployeeText(GrandTotals),
});
