import { logAndSwallow } from '@vandrel/framework/errors';
import type { Place } from '@vandrel/framework/place';
import { isUnknownUserError, timeAccount } from '@vandrel/time/account';
import type { AccessSection } from '@vandrel/time/codes';
import { rightsIn } from '@vandrel/time/rights';
import { compact } from 'es-toolkit';
import type { ScheduleHost } from '../schedule/schedule-controller';
import type { SchedulerHost } from '../scheduler/scheduler-controller';

/** The calendar shows published shifts. The scheduler plans them as drafts. */
export type ScheduleKind = 'calendar' | 'scheduler';

/** Loads the data that all schedule views share, and the views that the user can open. */
export async function loadScheduleHost(
  company: Place['company'],
): Promise<ScheduleHost & SchedulerHost & { views: readonly ScheduleKind[] }> {
  const account = timeAccount(company);
  const logError = logAndSwallow('The first day of the week is not known.');
  const readPolicy = async () => {
    try {
      return await account.policy();
    } catch (error) {
      // Users without a time policy have no setting for the first day of the week.
      return isUnknownUserError(error) ? undefined : logError(error);
    }
  };
  const [preference, access, clock, policy, features] = await Promise.all([
    account.preference(),
    account.access(),
    account.clock(),
    readPolicy(),
    account.features(),
  ]);
  const canView = (section: AccessSection) => rightsIn(access).section(section).view;
  const isAdvanced = features.has('ADVANCEDSCHEDULING') && canView('SCHEDULES_ADVANCEDSCHEDULER');
  const views = [
    canView('SCHEDULES_VISUALSCHEDULER') && ('calendar' as const),
    isAdvanced && ('scheduler' as const),
  ];
  return {
    account,
    preference,
    access,
    get now() {
      return clock();
    },
    weekStartDay: policy?.WorkWeekStartDay ?? 0,
    views: compact(views),
  };
}
