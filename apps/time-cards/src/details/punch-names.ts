import type { AdminShift, TimeCardDay } from '@vandrel/time/admin-time-card';
import { type PunchType, punchTypes } from '@vandrel/time/codes';
import type { Key } from '@vandrel/time/texts';

export type PunchTextKey = Extract<Key, `vandrel.app.time.shared.punch.${string}`>;
const idPrefix = 'vandrel.app.time.shared.punch';
const names: Partial<Record<PunchType, PunchTextKey>> = {
  [punchTypes.CLOCK_IN]: `${idPrefix}.clockIn`,
  [punchTypes.CLOCK_OUT]: `${idPrefix}.clockOut`,
  [punchTypes.BEGIN_MEAL]: `${idPrefix}.beginMeal`,
  [punchTypes.END_MEAL]: `${idPrefix}.endMeal`,
  [punchTypes.BEGIN_BREAK]: `${idPrefix}.beginBreak`,
  [punchTypes.END_BREAK]: `${idPrefix}.endBreak`,
  [punchTypes.TRANSFER]: `${idPrefix}.transfer`,
  [punchTypes.SWIPE_AND_GO]: `${idPrefix}.swipeAndGo`,
  [punchTypes.CALLBACK]: `${idPrefix}.callBack`,
  [punchTypes.WORK_DAY_SPLIT]: `${idPrefix}.split`,
  [punchTypes.WORK_WEEK_SPLIT]: `${idPrefix}.split`,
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
