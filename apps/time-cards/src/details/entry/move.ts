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
  const by = daysBetween(from, to);
  if (Math.abs(by) > mostDays) return by < 0 ? 'past' : 'future';
  return dayLockOf(to, locks, canEditLocked);
}

/** Returns how many midnights the entry spans. */
const nightsOf = ({ RoundedDateTimeIn: begin, RoundedDateTimeOut: end }: AdminShift) =>
  begin && end ? daysBetween(dayIn(begin), dayIn(end)) : 0;

const idPrefix = 'vandrel.app.time.card.move';

/** Returns the text that says what moving will do. `name` formats a day. */
export function moveText(
  entries: readonly AdminShift[],
  isWholeDay: boolean,
  from: Day,
  to: Day,
  name: (day: Day) => string,
): [Key, string[]] {
  if (isWholeDay) {
    const kind = entries.length === 1 ? 'one' : 'several';
    const isOverNight = entries.some((entry) => nightsOf(entry) > 0);
    return [
      `${idPrefix}.day.${kind}${isOverNight ? 'OverNight' : ''}`,
      [`${entries.length}`, name(from), name(to)],
    ];
  }
  const [entry] = entries;
  const nights = entry ? nightsOf(entry) : 0;
  const begin = entry?.RoundedDateTimeIn ? dayIn(entry.RoundedDateTimeIn) : from;
  const range = (day: Day) =>
    nights > 0 ? `${name(day)} – ${name(addDays(day, nights))}` : name(day);
  return [`${idPrefix}.entry.text`, [range(begin), range(to)]];
}
