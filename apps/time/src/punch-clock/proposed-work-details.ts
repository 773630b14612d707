import { isAway, unassigned } from '@vandrel/time/codes';
import { type LaborLevels, workDetailsOf } from '@vandrel/time/labor-levels';
import type { EmployeeStatus, WorkDetails } from '@vandrel/time/records';

/** Not every service tells where somebody at work is booked. */
export const isPlaceKnown = ({ StatusType, LaborLevelDetailID }: EmployeeStatus): boolean =>
  isAway(StatusType) || LaborLevelDetailID !== undefined;

/** Where somebody works now; before they begin, where their schedule has them, or else where they belong. */
export function proposedWorkDetails(status: EmployeeStatus, levels: LaborLevels): WorkDetails {
  if (!isAway(status.StatusType) && isPlaceKnown(status)) return workDetailsOf(status);

  const { usual } = levels;
  const isPlanned = (id?: number | null): id is number => typeof id === 'number' && id >= 0;
  const known = (id?: number | null) => (id && levels.detail(id)?.DetailID) || unassigned;
  const { ScheduledLLDetailID1: unit, ScheduledLLDetailID14: job, ScheduledLLDetailID15: distribution } = status;
  return {
    LaborLevelDetailID: isPlanned(unit) ? known(status.ScheduledLaborLevelDetailID) : usual.LaborLevelDetailID,
    JobCostingDetailID: isPlanned(job) ? known(job) : usual.JobCostingDetailID,
    LaborDistributionDetailID: isPlanned(distribution) ? known(distribution) : usual.LaborDistributionDetailID,
  };
}
