import { addDays, type Day, type DayRange, today, weekStart } from '@vandrel/core/day';
import { matchesMedia } from '@vandrel/framework/device';
import { namedError } from '@vandrel/framework/errors';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import type { TimeAccount } from '@vandrel/time/account';
import type { UserId } from '@vandrel/time/records';
import { notifyWorkers } from '@vandrel/time/schedule-client';
import { uniq } from 'es-toolkit';
import type { OpenSchedule } from './shift-context';

/** Up to this width, the schedule is a list by day. */
export const listMediaQuery = 'max-width: 1079px';
/**
 * Returns true if employees are notified immediately. This is so for the list by day. Otherwise,
 * the user is asked when leaving the schedule.
 */
export const isNotifiedImmediately = (): boolean => matchesMedia(listMediaQuery);

/** Returns the weeks that contain these days, without past weeks. */
function weeksOf(days: readonly Day[], now: Day): DayRange {
  const sortedDays = days.toSorted();
  const thisWeek = weekStart(now);
  const firstWeek = weekStart(sortedDays[0]!);
  const lastWeek = weekStart(sortedDays.at(-1)!);
  const isPast = firstWeek < thisWeek;
  return { from: isPast ? thisWeek : firstWeek, to: addDays(lastWeek, 6) };
}

/** Notifies the employees. If this fails, they are informed with the next change. */
async function notifyEmployees(
  account: TimeAccount,
  weeks: DayRange,
  people: readonly UserId[],
): Promise<void> {
  // All these weeks are over.
  if (weeks.to < weeks.from) return;
  try {
    await notifyWorkers(account, weeks, people);
    void toast('vandrel.app.time.admin.schedule.notify.toast.success');
  } catch (cause) {
    Tracker.errors.log(
      namedError('NotifyWorkersFailed', 'People were not told of their shifts.', {
        severity: 'NONE',
        cause,
      }),
    );
  }
}

/**
 * Updates the schedule after shifts on these days have changed, and notifies the employees if
 * necessary. `otherUserIds` are affected employees who may not be in the filtered list.
 */
export async function notifyAndReload(
  schedule: OpenSchedule,
  days: readonly Day[],
  otherUserIds: readonly UserId[] = [],
): Promise<void> {
  const { account, getFilteredEmployeeList, reloadShiftDataAndRefreshGrid } = schedule;
  if (isNotifiedImmediately()) {
    const listedUserIds = getFilteredEmployeeList().map(({ UserID }) => UserID);
    await notifyEmployees(
      account,
      weeksOf(days, today()),
      uniq([...listedUserIds, ...otherUserIds]),
    );
  }
  await reloadShiftDataAndRefreshGrid().catch(Tracker.errors.log);
}
