import type { Day } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import type { TimeBook } from '../book';
import { shiftInWords } from '../days-in-words';

/**
 * Sends each employee the changes of their shifts on these days. Employees who already know them
 * get no e-mail.
 */
export function notify(
  people: readonly Person[],
  { roster, world }: TimeBook,
  from: Day,
  to: Day,
): void {
  for (const person of people) {
    const { changedShifts, lostShifts } = roster.changesToNotify(person, from, to);
    if (changedShifts.length + lostShifts.length === 0) continue;
    const lines = [
      ...changedShifts.map(({ start, end }) => shiftInWords(start, end)),
      ...lostShifts.map(({ start, end }) => `Not anymore: ${shiftInWords(start, end)}`),
    ];
    world.send({ to: person.email, subject: 'Your schedule has changed', text: lines.join('\n') });
    roster.markAsNotified(person, from, to);
  }
}
