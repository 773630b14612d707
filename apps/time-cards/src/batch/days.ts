import { type Day, type DayRange, daysBetween, isDay } from '@vandrel/core/day';

export interface DayLimits {
  maxDays: number;
  earliest?: Day;
  latest?: Day;
  latestStart?: Day;
}

type DayFault = 'day' | 'tooEarly' | 'tooLate' | 'reversed' | 'tooMany';
/** What is wrong with a day, and the limit that it exceeds. */
type Found = readonly [fault: DayFault, limit?: Day | number];

export function dayFaults({ from, to }: DayRange, limits: DayLimits): { from?: Found; to?: Found } {
  const { maxDays, earliest = '', latest = '9999', latestStart = latest } = limits;
  const faultOf = (day: Day, last: Day): Found | undefined => {
    if (!isDay(day)) return ['day'];
    if (day < earliest) return ['tooEarly', earliest];
    return day > last ? ['tooLate', last] : undefined;
  };
  const found = { from: faultOf(from, latestStart), to: faultOf(to, latest) };
  if (found.from || found.to) return found;
  if (to < from) return { to: ['reversed'] };
  return daysBetween(from, to) < maxDays ? {} : { to: ['tooMany', maxDays] };
}
