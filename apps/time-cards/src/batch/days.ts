import { type Day, type DayRange, daysBetween, isDay } from '@vandrel/core/day';

export interface DayLimits {
  maxDays: number;
  earliest?: Day;
  latest?: Day;
  latestStart?: Day;
}

type DayFault = 'day' | 'tooEarly' | 'tooLate' | 'reversed' | 'tooMany';
/** What is wrong with a day, and the limit that it exceeds. */
interface FoundFault {
  fault: DayFault;
  limit?: Day | number;
}

export function dayFaults(
  { from, to }: DayRange,
  limits: DayLimits,
): { from?: FoundFault; to?: FoundFault } {
  const { maxDays, earliest = '', latest = '9999', latestStart = latest } = limits;
  const faultOf = (day: Day, last: Day): FoundFault | undefined => {
    if (!isDay(day)) return { fault: 'day' };
    if (day < earliest) return { fault: 'tooEarly', limit: earliest };
    return day > last ? { fault: 'tooLate', limit: last } : undefined;
  };
  const faults = { from: faultOf(from, latestStart), to: faultOf(to, latest) };
  if (faults.from || faults.to) return faults;
  if (to < from) return { to: { fault: 'reversed' } };
  if (daysBetween(from, to) >= maxDays) return { to: { fault: 'tooMany', limit: maxDays } };
  return {};
}
