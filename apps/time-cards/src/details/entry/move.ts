import { addDays, type Day, daysBetween, isDay } from '@vandrel/core/day';
import type { AdminShift } from '@vandrel/time/admin-time-card';
import { dayIn } from '@vandrel/time/clock';
import type { Key } from '../texts/en';
import { dayLockOf, type Locks } from './entry';

/** How far an entry can be moved, in days before or after its current day. */
const mostDays = 92;

type MoveFault = 'missing' | 'past' | 'future' | 'closed' | 'locked';
export function moveFault(
  to: Day,
  from: Day,
  locks: Locks,
  canEditLocked: boolean,
): MoveFault | undefined {
  if (!isDay(to)) return 'missing';
  const dayCount = daysBetween(from, to);
  if (Math.abs(dayCount) > mostDays) return dayCount < 0 ? 'past' : 'future';
  return dayLockOf(to, locks, canEditLocked);
}

/** Returns how many midnights the entry spans. */
const nightsOf = ({ RoundedDateTimeIn: begin, RoundedDateTimeOut: end }: AdminShift) =>
  begin && end ? daysBetween(dayIn(begin), dayIn(end)) : 0;

const textPrefix = 'vandrel.app.time.card.move';

interface Move {
  from: Day;
  to: Day;
  /** Formats a day. */
  dayName(day: Day): string;
}
/** A text that says what moving will do. */
interface MoveText {
  key: Key;
  args: string[];
}

export function entryMoveText(entry: AdminShift, { from, to, dayName }: Move): MoveText {
  const nights = nightsOf(entry);
  const begin = entry.RoundedDateTimeIn ? dayIn(entry.RoundedDateTimeIn) : from;
  const range = (day: Day) =>
    nights > 0 ? `${dayName(day)} – ${dayName(addDays(day, nights))}` : dayName(day);
  return { key: `${textPrefix}.entry.text`, args: [range(begin), range(to)] };
}

export function dayMoveText(entries: readonly AdminShift[], { from, to, dayName }: Move): MoveText {
  const count = entries.length === 1 ? 'one' : 'several';
  const isOverNight = entries.some((entry) => nightsOf(entry) > 0);
  return {
    key: `${textPrefix}.day.${count}${isOverNight ? 'OverNight' : ''}`,
    args: [`${entries.length}`, dayName(from), dayName(to)],
  };
}
