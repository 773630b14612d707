import { addDays, type Day, type DayRange, today, yearOf } from '@vandrel/core/day';
import type { Key } from './texts/en';

const monthOf = (day: Day): Day => `${day.slice(0, 7)}-01`;
const wholeYear = (year: number): DayRange => ({ from: `${year}-01-01`, to: `${year}-12-31` });

const thisYear = (): DayRange => ({ from: `${yearOf(today())}-01-01`, to: today() });

/** The periods to choose from. With `custom`, the user enters both days. */
export const periods = {
  thisYear,
  last30Days: () => ({ from: addDays(today(), -30), to: today() }),
  lastMonth: () => {
    const to = addDays(monthOf(today()), -1);
    return { from: monthOf(to), to };
  },
  lastYear: () => wholeYear(yearOf(today()) - 1),
  custom: thisYear,
} as const satisfies Record<string, () => DayRange>;
export type PeriodName = keyof typeof periods;

export const periodTextKeys = {
  thisYear: 'retirement.planActivity.filters.date.thisYear',
  last30Days: 'retirement.planActivity.filters.date.last30Days',
  lastMonth: 'retirement.planActivity.filters.date.lastMonth',
  lastYear: 'retirement.planActivity.filters.date.lastYear',
  custom: 'retirement.planActivity.filters.date.custom',
} as const satisfies Record<PeriodName, Key>;

const yearsKept = 10;
/** The recordkeeper has no older data. */
export const earliestDay = (): Day => `${yearOf(today()) - yearsKept}-01-01`;

/** The filter for the activity of an account or plan. */
export interface ActivityFilter extends DayRange {
  period: PeriodName;
  hasForfeitures: boolean;
}
export const initialActivityFilter = (): ActivityFilter => ({
  period: 'thisYear',
  ...thisYear(),
  hasForfeitures: false,
});

export const isReversed = ({ from, to }: DayRange): boolean =>
  from !== '' && to !== '' && from > to;
