import type { AdminShift, TimeCardDay } from '@vandrel/time/admin-time-card';
import { type PunchType, punchTypes } from '@vandrel/time/codes';
import type { Key } from '@vandrel/time/texts';

export type PunchTextKey = Extract<Key, `vandrel.app.time.shared.punch.${string}`>;
const textPrefix = 'vandrel.app.time.shared.punch';
const names: Partial<Record<PunchType, PunchTextKey>> = {
  [punchTypes.CLOCK_IN]: `${textPrefix}.clockIn`,
  [punchTypes.CLOCK_OUT]: `${textPrefix}.clockOut`,
  [punchTypes.BEGIN_MEAL]: `${textPrefix}.beginMeal`,
  [punchTypes.END_MEAL]: `${textPrefix}.endMeal`,
  [punchTypes.BEGIN_BREAK]: `${textPrefix}.beginBreak`,
  [punchTypes.END_BREAK]: `${textPrefix}.endBreak`,
  [punchTypes.TRANSFER]: `${textPrefix}.transfer`,
  [punchTypes.SWIPE_AND_GO]: `${textPrefix}.swipeAndGo`,
  [punchTypes.CALLBACK]: `${textPrefix}.callBack`,
  [punchTypes.WORK_DAY_SPLIT]: `${textPrefix}.split`,
  [punchTypes.WORK_WEEK_SPLIT]: `${textPrefix}.split`,
};

/** Returns the text key for a punch type. Undefined for types without a name, such as time off. */
export const punchName = (type: PunchType | undefined): PunchTextKey | undefined =>
  type === undefined ? undefined : names[type];

/**
 * Returns the type of a punch, and whether it was recorded offline. Empty if the punch is missing.
 */
export function punchKinds(entry: AdminShift, end: 'In' | 'Out', day: TimeCardDay) {
  if (!entry[`RoundedDateTime${end}`]) return [];
  const isOffline = day.OfflinePunchTimeSlicePreIDs?.includes(entry[`TimeSlicePreID${end}`]);
  const kinds = [
    punchName(entry[`PunchType${end}`]),
    isOffline ? ('vandrel.app.time.card.offline' as const) : undefined,
  ];
  return kinds.filter((kind) => kind !== undefined);
}
