import { isAway, unassigned } from '@vandrel/time/codes';
import { type LaborLevels, workDetailsOf } from '@vandrel/time/labor-levels';
import type { EmployeeStatus, WorkDetails } from '@vandrel/time/records';

/**
 * Returns whether the current work details are known. Some services don't send them while the
 * employee is at work.
 */
export const areWorkDetailsKnown = ({ StatusType, LaborLevelDetailID }: EmployeeStatus): boolean =>
  isAway(StatusType) || LaborLevelDetailID !== undefined;

/**
 * Returns the current work details of an employee at work. Before work, returns those of the next
 * shift, or the usual ones.
 */
export function proposedWorkDetails(status: EmployeeStatus, levels: LaborLevels): WorkDetails {
  if (!isAway(status.StatusType) && areWorkDetailsKnown(status)) return workDetailsOf(status);

  const { usualWorkDetails } = levels;
  const isPlanned = (id?: number | null): id is number => typeof id === 'number' && id >= 0;
  const knownId = (id?: number | null) => (id && levels.detail(id)?.DetailID) || unassigned;
  const {
    ScheduledLLDetailID1: unit,
    ScheduledLLDetailID14: job,
    ScheduledLLDetailID15: distribution,
  } = status;
  return {
    LaborLevelDetailID: isPlanned(unit)
      ? knownId(status.ScheduledLaborLevelDetailID)
      : usualWorkDetails.LaborLevelDetailID,
    JobCostingDetailID: isPlanned(job) ? knownId(job) : usualWorkDetails.JobCostingDetailID,
    LaborDistributionDetailID: isPlanned(distribution)
      ? knownId(distribution)
      : usualWorkDetails.LaborDistributionDetailID,
  };
}
