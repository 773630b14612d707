import { type Day, yearOf } from '@vandrel/core/day';

/** True until March 15. Until then, last year's totals can be corrected, too. */
export const isLastYearOpen = (today: Day): boolean => today.slice(5) <= '03-15';

export const isOpen = (planYear: number, today: Day): boolean =>
  planYear === yearOf(today) || (planYear === yearOf(today) - 1 && isLastYearOpen(today));

const kept = 5;
export const yearsShown = (today: Day): number[] =>
  Array.from({ length: kept }, (_, back) => yearOf(today) - back);
