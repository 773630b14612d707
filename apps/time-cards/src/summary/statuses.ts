import type { SummaryEmployee } from '@vandrel/time/operations';
import type { Key } from './texts/en';

export interface SummaryRights {
  timeCards: boolean;
  adjustments: boolean;
}

type OwnApproval = 'approved' | 'partly' | 'none';

function ownTimeCardApproval(employee: SummaryEmployee): OwnApproval | undefined {
  const {
    EmpApprovalIn: hasIn,
    EmpApprovalOut: hasOut,
    EmpUnapprovalIn: lacksIn,
    EmpUnapprovalOut: lacksOut,
  } = employee;
  if (hasIn !== hasOut || (hasIn && (lacksIn || lacksOut))) return 'partly';
  if (hasIn) return 'approved';
  return hasIn === false && lacksIn && lacksOut ? 'none' : undefined;
}
function ownAdjustmentsApproval({
  EmployeePayAdjustmentsApprovalStatus: has,
  EmployeePayAdjustmentsUnapprovalStatus: lacks,
}: SummaryEmployee): OwnApproval | undefined {
  if (has) return lacks ? 'partly' : 'approved';
  return has === false && lacks ? 'none' : undefined;
}

/**
 * Returns the employee's own approval of hours and pay adjustments together. Parts that the user
 * can't see don't count.
 */
export function ownApprovalOf(
  employee: SummaryEmployee,
  { timeCards, adjustments }: SummaryRights,
): OwnApproval | undefined {
  const ofCard = timeCards ? ownTimeCardApproval(employee) : undefined;
  const ofAdjustments = adjustments ? ownAdjustmentsApproval(employee) : undefined;
  if (!ofCard || !ofAdjustments || ofCard === ofAdjustments) return ofCard ?? ofAdjustments;
  return 'partly';
}

/**
 * What a manager still has to do. `adjustments` means that the hours are approved, but not all pay
 * adjustments.
 */
type ManagerStatus = 'missingPunches' | 'pending' | 'adjustments' | 'approved';
export const managerStatuses: Readonly<
  Record<ManagerStatus | 'approvedSoFar', { look: string; text: Key }>
> = {
  missingPunches: { look: 'WARNING', text: 'vandrel.app.time.cards.manager.missingPunches' },
  pending: { look: 'NEUTRAL', text: 'vandrel.app.time.cards.manager.pending' },
  adjustments: { look: 'NEUTRAL', text: 'vandrel.app.time.cards.manager.adjustments' },
  approved: { look: 'AFFIRMATIVE', text: 'vandrel.app.time.cards.manager.approved' },
  approvedSoFar: { look: 'AFFIRMATIVE', text: 'vandrel.app.time.cards.manager.approvedSoFar' },
};

/** Undefined if there is nothing to approve. */
export function managerStatusOf(
  employee: SummaryEmployee,
  { timeCards, adjustments }: SummaryRights,
): ManagerStatus | undefined {
  const { MissingPunchCount, MgrApprovalIn, MgrUnapprovalIn, ManagerPayAdjustmentsApprovalStatus } =
    employee;
  if (timeCards && MissingPunchCount) return 'missingPunches';
  if (timeCards && MgrUnapprovalIn) return 'pending';
  if (adjustments && ManagerPayAdjustmentsApprovalStatus === false) return 'adjustments';
  const areHoursApproved = timeCards && (MgrApprovalIn ?? MgrUnapprovalIn === false);
  const areAdjustmentsApproved = adjustments && ManagerPayAdjustmentsApprovalStatus;
  return areHoursApproved || areAdjustmentsApproved ? 'approved' : undefined;
}

/** Returns true if the employee has exceptions that nobody has acknowledged. */
export const hasOpenExceptions = ({
  Exceptions = [],
}: Pick<SummaryEmployee, 'Exceptions'>): boolean => Exceptions.some((one) => !one.IsAcknowledged);
