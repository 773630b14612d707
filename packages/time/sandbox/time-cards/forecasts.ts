import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { punchSources, punchTypes } from '../../src/codes/codes';
import type { TimeBook } from '../book';
import { oncePerBook } from '../once-per-book';
import { usualPlace } from '../schedules/planned-shift';
import type { CardEntry } from './worked-stretches';

/**
 * True for employees with a salary. They are paid before the period ends, as if they had worked as
 * planned.
 */
export const hasForecastPolicy = ({ pay }: Person): boolean => pay.type === 'salary';

/** Future days that were filled in with planned shifts, by employee. */
export const forecastDays = oncePerBook(() => new Set<Day>());

export function forecastOn(person: Person, day: Day, book: TimeBook): CardEntry[] {
  if (day <= book.today || !forecastDays(book, person.weid).has(day)) return [];
  return book.roster.expected(person, day).map((shift) => {
    const where = book.laborLevels.placeFor(person, shift.where ?? usualPlace);
    const [start, end] = ([shift.start, shift.end] as const).map((time, index) => ({
      ...where,
      id: 0,
      at: book.roster.instant(time),
      type: index === 0 ? punchTypes.CLOCK_IN : punchTypes.CLOCK_OUT,
      source: punchSources.UNKNOWN,
    }));
    const worked = { stretch: { start, end }, seconds: book.roster.paidOf(shift), overtime: 0 };
    return { id: shift.id, punchIds: [0, 0], content: () => `${shift.start} ${shift.end}`, worked };
  });
}
