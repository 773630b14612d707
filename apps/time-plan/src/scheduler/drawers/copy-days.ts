import { addDays, type Day, today, weekStart } from '@vandrel/core/day';
import type { DurationSelection } from '../plan-records';

/** A later one is a slip of the keyboard. */
const lastPossible: Day = '2099-12-31';

/** Why nothing can be copied to a day, and where it could. For a week, the day is the first one of a week. */
export type CopyFault =
  { kind: 'GenericDateError' | 'CannotCopyToSameDay' | 'CannotCopyToSameWeek' } | { kind: 'MustStartOnOrAfter' | 'MustStartOn'; day: Day };

/** For one shift. `isThere`: its own day has it already, unless others take it over. */
export function faultOfCopy(target: Day, ownDay: Day, isThere: boolean): CopyFault | undefined {
  const now = today();
  if (target > lastPossible) return { kind: 'GenericDateError' };
  if (target < now) return { kind: 'MustStartOnOrAfter', day: now };
  return isThere && target === ownDay ? { kind: 'CannotCopyToSameDay' } : undefined;
}

export interface CopiedDays {
  duration: DurationSelection;
  /** The day, or one of the week. */
  day: Day;
  /** 0 is Sunday. */
  weekStartDay: number;
}

/** For all that is planned on a day, or in a week. */
export function faultOfCopyAll(target: Day, { duration, day, weekStartDay }: CopiedDays): CopyFault | undefined {
  const now = today();
  if (target > lastPossible) return { kind: 'GenericDateError' };
  if (duration === 'DAY') {
    if (target < now) return { kind: 'MustStartOnOrAfter', day: day === now ? addDays(now, 1) : now };
    return target === day ? { kind: 'CannotCopyToSameDay' } : undefined;
  }
  const weekOf = (one: Day) => weekStart(one, weekStartDay);
  const isFree = now === weekOf(now) && now !== weekOf(day);
  if (target < now) return { kind: 'MustStartOnOrAfter', day: isFree ? now : addDays(weekOf(now), 7) };
  if (target !== weekOf(target)) return { kind: 'MustStartOn', day: weekOf(target) };
  return target === weekOf(day) ? { kind: 'CannotCopyToSameWeek' } : undefined;
}

/** Where it mostly goes: to the next day, or week, that takes it. */
export function usualTarget(copied: CopiedDays): Day {
  const { duration, day, weekStartDay } = copied;
  const next = duration === 'WEEK' ? addDays(weekStart(day, weekStartDay), 7) : addDays(day, 1);
  const fault = faultOfCopyAll(next, copied);
  return fault && 'day' in fault ? fault.day : next;
}
