import { addDays, type Day, type DayRange, today, weekStart } from '@vandrel/core/day';
import { matchesMedia } from '@vandrel/framework/device';
import { namedError } from '@vandrel/framework/errors';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import type { TimeAccount } from '@vandrel/time/account';
import type { UserId } from '@vandrel/time/records';
import { notifyWorkers } from '@vandrel/time/schedule-client';
import type { OpenSchedule } from './shift-context';

/** Up to this width the schedule is a list by day. */
export const listMediaQuery = 'max-width: 1079px';
/** Where the schedule is a list by day, nobody is asked on leaving whether people are to be told: they are told at once. */
export const isToldAtOnce = (): boolean => matchesMedia(listMediaQuery);

/** The weeks that hold these days, from the present one on. */
function weeksOf(days: readonly Day[], now: Day): DayRange {
  const sorted = days.toSorted();
  const [, from] = [weekStart(now), weekStart(sorted[0]!)].sort();
  return { from: from!, to: addDays(weekStart(sorted.at(-1)!), 6) };
}

/** Whoever isn’t told now hears of it with the next change. */
async function tellWorkers(account: TimeAccount, weeks: DayRange, people: readonly UserId[]): Promise<void> {
  // All of it has passed.
  if (weeks.to < weeks.from) return;
  try {
    await notifyWorkers(account, weeks, people);
    void toast('vandrel.app.time.admin.schedule.notify.toast.success');
  } catch (cause) {
    Tracker.errors.log(namedError('NotifyWorkersFailed', 'People were not told of their shifts.', { severity: 'NONE', cause }));
  }
}

/** Shifts have changed that begin on these days: the schedule shows them, and who has been told. `others` need not be on its list. */
export async function notifyAndReload(schedule: OpenSchedule, days: readonly Day[], others: readonly UserId[] = []): Promise<void> {
  const { account, getFilteredEmployeeList, reloadShiftDataAndRefreshGrid } = schedule;
  const people = new Set([...getFilteredEmployeeList().map(({ UserID }) => UserID), ...others]);
  if (isToldAtOnce()) await tellWorkers(account, weeksOf(days, today()), [...people]);
  await reloadShiftDataAndRefreshGrid().catch(Tracker.errors.log);
}
