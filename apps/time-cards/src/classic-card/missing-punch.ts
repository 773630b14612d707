import type { Day } from '@vandrel/core/day';
import { initials, lastNameFirst } from '@vandrel/core/person-name';
import { dayStartWallClock } from '@vandrel/time/clock';
import type { TimePerson } from '@vandrel/time/records';
import { taskTypes } from '@vandrel/time/tasks';

/** The drawer for adding punches that an employee forgot. */
export const missingPunchDrawerId = 'vandrel.app.time.admin.drawers.TaskDrawers.MissingPunch';

/**
 * Returns the context for opening the drawer. `refresh` is called when the time card may have
 * changed.
 */
export function missingPunchDrawerContext(
  { UserID, FirstName, LastName }: TimePerson,
  day: Day,
  refresh: () => unknown,
) {
  const applyToDate = dayStartWallClock(day);
  const subject = {
    affectedUserID: UserID,
    affectedUserName: lastNameFirst(LastName, FirstName),
    applyToDate,
  };
  return {
    taskData: {
      UserInitials: initials(FirstName, LastName),
      TaskType: taskTypes.MISSING_PUNCH,
      TaskTypeObject: subject,
      CustomerID: 0,
      ApplyToDate: applyToDate,
    },
    gridRefreshFunction: refresh,
    includeAdditionalAccessCheck: true,
  };
}
