import { jobCostingLevel, laborDistributionLevel, unassigned } from '@vandrel/time/codes';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import type { EmployeeStatus, WorkDetails } from '@vandrel/time/records';
import { isAway } from './punches';

/** Where somebody works now; before they begin, where their schedule has them, or else where they belong. */
export function proposedWorkDetails(status: EmployeeStatus, levels: LaborLevels): WorkDetails {
  const { LaborLevelDetailID, JobCostingDetailID, LaborDistributionDetailID } = status;
  if (!isAway(status.StatusType)) return { LaborLevelDetailID, JobCostingDetailID, LaborDistributionDetailID };

  const isPlanned = (id: number | null): id is number => id !== null && id >= 0;
  const known = (id: number | null) => (id && levels.detail(id)?.DetailID) || unassigned;
  const other = (level: number, planned: number | null) => {
    if (isPlanned(planned)) return known(planned);
    return levels.assignments.find((one) => one.OrdinalPosition === level && one.IsHomeLaborLevel)?.DetailID ?? unassigned;
  };
  return {
    LaborLevelDetailID: isPlanned(status.ScheduledLLDetailID1)
      ? known(status.ScheduledLaborLevelDetailID)
      : (levels.home?.DetailID ?? unassigned),
    JobCostingDetailID: other(jobCostingLevel, status.ScheduledLLDetailID14),
    LaborDistributionDetailID: other(laborDistributionLevel, status.ScheduledLLDetailID15),
  };
}
