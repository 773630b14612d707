import { type PunchType, punchTypes } from '@vandrel/time/codes';
import type { Key } from '@vandrel/time/texts';

export type PunchKey = Extract<Key, `vandrel.app.time.shared.punch.${string}`>;
const own = 'vandrel.app.time.shared.punch';
const names: Partial<Record<PunchType, PunchKey>> = {
  [punchTypes.CLOCK_IN]: `${own}.clockIn`,
  [punchTypes.CLOCK_OUT]: `${own}.clockOut`,
  [punchTypes.BEGIN_MEAL]: `${own}.beginMeal`,
  [punchTypes.END_MEAL]: `${own}.endMeal`,
  [punchTypes.BEGIN_BREAK]: `${own}.beginBreak`,
  [punchTypes.END_BREAK]: `${own}.endBreak`,
  [punchTypes.TRANSFER]: `${own}.transfer`,
  [punchTypes.SWIPE_AND_GO]: `${own}.swipeAndGo`,
  [punchTypes.CALLBACK]: `${own}.callBack`,
  [punchTypes.WORK_DAY_SPLIT]: `${own}.split`,
  [punchTypes.WORK_WEEK_SPLIT]: `${own}.split`,
};

/** What a punch did: none where there is nothing to say, as of time off. */
export const punchName = (type: PunchType | undefined): PunchKey | undefined => (type === undefined ? undefined : names[type]);
