import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { type PunchType, punchSources, punchTypes } from '../../src/codes/codes';
import type { WallClock } from '../../src/records/records';
import type { Punch, TimeBook } from '../book';
import { usualWorkDetails } from '../schedules/planned-shift';
import { storedPerBook } from '../stored-per-book';
import type { CardEntry } from './worked-stretches';

/**
 * True for employees with a salary. They are paid before the period ends, as if they had worked as
 * planned.
 */
export const hasForecastPolicy = ({ pay }: Person): boolean => pay.type === 'salary';

/** Future days that were filled in with planned shifts, by employee. */
export const forecastDays = storedPerBook(() => new Set<Day>());

export function forecastEntriesOn(person: Person, day: Day, book: TimeBook): CardEntry[] {
  if (day <= book.today || !forecastDays(book, person.weid).has(day)) return [];
  return book.roster.expectedShifts(person, day).map((shift) => {
    const workDetails = book.laborLevels.placeFor(person, shift.workDetails ?? usualWorkDetails);
    const punchAt = (time: WallClock, type: PunchType): Punch => ({
      ...workDetails,
      id: 0,
      at: book.roster.instant(time),
      type,
      source: punchSources.UNKNOWN,
    });
    const worked = {
      stretch: {
        start: punchAt(shift.start, punchTypes.CLOCK_IN),
        end: punchAt(shift.end, punchTypes.CLOCK_OUT),
      },
      seconds: book.roster.paidSecondsOf(shift),
      overtime: 0,
    };
    return { id: shift.id, punchIds: [0, 0], content: () => `${shift.start} ${shift.end}`, worked };
  });
}
