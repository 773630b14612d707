import { type Day, yearOf } from '@vandrel/core/day';

/** True until March 15. Until then, last year's totals can be corrected, too. */
export const isLastYearOpen = (today: Day): boolean => today.slice(5) <= '03-15';

export function isOpen(planYear: number, today: Day): boolean {
  const thisYear = yearOf(today);
  return planYear === thisYear || (planYear === thisYear - 1 && isLastYearOpen(today));
}

const yearCount = 5;
/** Returns the years that the user can choose from, the latest first. */
export const yearsShown = (today: Day): number[] =>
  Array.from({ length: yearCount }, (_, yearsAgo) => yearOf(today) - yearsAgo);
