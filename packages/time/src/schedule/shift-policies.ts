import type { TimeAccount } from '../account/account';
import { minutesBetween } from '../periods/periods';
import type { UserId, WallClock } from '../records/records';
import type { BreakPolicy, MealPolicy, WorkerSchedulePreferences } from './schedule';
import type { MealOrBreak, SegmentPolicyCallback } from './segments';

const holdingAt = <P extends MealPolicy | BreakPolicy>(
  policies: readonly P[] | undefined,
  start: WallClock,
) =>
  (policies ?? []).filter(
    ({ StartDateTime: from, EndDateTime: to }) =>
      minutesBetween(from ?? start, start) >= 0 && minutesBetween(to ?? start, start) <= 0,
  );

/**
 * Returns a function that finds the policy of a meal or break. With `meals`, all of the shift, the
 * first meal gets the first policy, the second meal the second one, and so on. Further meals may
 * begin at any time. Without `meals`, the first policy applies to all.
 */
export function segmentPolicyLookup(
  { WorkerMealPolicies, WorkerBreakPolicies }: Partial<WorkerSchedulePreferences> = {},
  meals: readonly MealOrBreak[] = [],
): SegmentPolicyCallback {
  const mealsAt = (start: WallClock) =>
    holdingAt(WorkerMealPolicies, start).map((one) => ({
      availableAfter: one.LunchAvailableAfterSecs,
      isPaid: one.IsLunchPaid,
      maxPaid: one.MaxPaidLunchSecs,
      length: one.LunchLengthSecs,
    }));
  const breaksAt = (start: WallClock) =>
    holdingAt(WorkerBreakPolicies, start).map((one) => ({
      availableAfter: one.BreakAvailableAfterSecs,
      isPaid: one.IsBreakPaid,
      maxPaid: one.MaxPaidBreakSecs,
      length: one.BreakLengthSecs,
    }));
  return (meal, start) => {
    const policies = meal.isBreak ? breaksAt(start) : mealsAt(start);
    const at = meals.findIndex(({ id }) => id === meal.id);
    const place = meals.slice(0, at).filter(({ isBreak }) => isBreak === meal.isBreak).length;
    const last = policies.at(-1);
    return policies[place] ?? (last && { ...last, availableAfter: undefined });
  };
}

/** Loads the meal and break policies of an employee. */
export async function readPolicies(
  account: TimeAccount,
  userId: UserId,
): Promise<SegmentPolicyCallback> {
  const { WorkerPreferences = [] } = await account.call(
    'ADMIN.SCHEDULE.GET_WORKER_SCHEDULE_PREFERENCES',
    { UserIDs: [userId] },
  );
  return segmentPolicyLookup(WorkerPreferences.find(({ UserID }) => UserID === userId));
}
