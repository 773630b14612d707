import type { TimeAccount } from '../account/account';
import { minutesBetween } from '../periods/periods';
import type { UserId, WallClock } from '../records/records';
import type { BreakPolicy, MealPolicy, WorkerSchedulePreferences } from './schedule';
import type { MealOrBreak, SegmentPolicyCallback } from './segments';

/** Returns the policies that are valid at this time. */
const policiesAt = <P extends MealPolicy | BreakPolicy>(
  start: WallClock,
  policies: readonly P[] | undefined,
) =>
  (policies ?? []).filter(
    ({ StartDateTime: from = start, EndDateTime: to = start }) =>
      minutesBetween(from, start) >= 0 && minutesBetween(start, to) >= 0,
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
    policiesAt(start, WorkerMealPolicies).map((policy) => ({
      availableAfter: policy.LunchAvailableAfterSecs,
      isPaid: policy.IsLunchPaid,
      maxPaid: policy.MaxPaidLunchSecs,
      length: policy.LunchLengthSecs,
    }));
  const breaksAt = (start: WallClock) =>
    policiesAt(start, WorkerBreakPolicies).map((policy) => ({
      availableAfter: policy.BreakAvailableAfterSecs,
      isPaid: policy.IsBreakPaid,
      maxPaid: policy.MaxPaidBreakSecs,
      length: policy.BreakLengthSecs,
    }));
  return (meal, start) => {
    const policies = meal.isBreak ? breaksAt(start) : mealsAt(start);
    const mealsOfKind = meals.filter(({ isBreak }) => isBreak === meal.isBreak);
    const index = mealsOfKind.findIndex(({ id }) => id === meal.id);
    const lastPolicy = policies.at(-1);
    return (
      policies[Math.max(0, index)] ?? (lastPolicy && { ...lastPolicy, availableAfter: undefined })
    );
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
