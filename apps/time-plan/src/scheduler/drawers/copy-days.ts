import { addDays, type Day, today, weekStart } from '@vandrel/core/day';
import type { DurationSelection } from '../plan-records';

/** A later date is a typing mistake. */
const lastPossible: Day = '2099-12-31';

/**
 * Why nothing can be copied to a day, and which day is possible instead. For weeks, `day` is the
 * first day of a week.
 */
export type CopyFault =
  | { kind: 'GenericDateError' | 'CannotCopyToSameDay' | 'CannotCopyToSameWeek' }
  | { kind: 'MustStartOnOrAfter' | 'MustStartOn'; day: Day };

interface CopiedShift {
  target: Day;
  ownDay: Day;
  /**
   * True if the copy is for the same employee or group, who already have the shift on its own day.
   */
  isForOwner: boolean;
}

/** Checks the target day for one shift. */
export function faultOfCopy({ target, ownDay, isForOwner }: CopiedShift): CopyFault | undefined {
  const now = today();
  if (target > lastPossible) return { kind: 'GenericDateError' };
  if (target < now) return { kind: 'MustStartOnOrAfter', day: now };
  return isForOwner && target === ownDay ? { kind: 'CannotCopyToSameDay' } : undefined;
}

export interface CopiedDays {
  duration: DurationSelection;
  /** The day, or any day of the week. */
  day: Day;
  /** 0 is Sunday. */
  weekStartDay: number;
}

/** Checks the target day for copying a whole day or week. */
export function faultOfCopyAll(
  target: Day,
  { duration, day, weekStartDay }: CopiedDays,
): CopyFault | undefined {
  const now = today();
  if (target > lastPossible) return { kind: 'GenericDateError' };
  if (duration === 'DAY') {
    const firstPossible = day === now ? addDays(now, 1) : now;
    if (target < now) return { kind: 'MustStartOnOrAfter', day: firstPossible };
    return target === day ? { kind: 'CannotCopyToSameDay' } : undefined;
  }
  const weekOf = (one: Day) => weekStart(one, weekStartDay);
  // The current week is only possible on its first day, as nothing is copied into the past.
  const isThisWeekPossible = now === weekOf(now) && now !== weekOf(day);
  const firstPossible = isThisWeekPossible ? now : addDays(weekOf(now), 7);
  if (target < now) return { kind: 'MustStartOnOrAfter', day: firstPossible };
  if (target !== weekOf(target)) return { kind: 'MustStartOn', day: weekOf(target) };
  return target === weekOf(day) ? { kind: 'CannotCopyToSameWeek' } : undefined;
}

/** Returns the suggested target: the next possible day or week. */
export function usualTarget(copied: CopiedDays): Day {
  const { duration, day, weekStartDay } = copied;
  const next = duration === 'WEEK' ? addDays(weekStart(day, weekStartDay), 7) : addDays(day, 1);
  const fault = faultOfCopyAll(next, copied);
  return fault && 'day' in fault ? fault.day : next;
}
