import type { Day } from '@vandrel/core/day';
import type { Person, World } from '@vandrel/sandbox/world';
import type { TimeBook } from './book';
import { cardsOf, figuresOf, judged } from './cards';

/** What somebody is paid for, in hours as time cards write them. */
export interface ApprovedHours {
  regular: number;
  overtime: number;
  timeOff: number;
}

const hoursIn = (seconds: number) => Math.round(seconds / 36) / 100;

/** What payroll takes over from a time card. None before all of it is approved: of half a card, half would be paid. */
export function approvedHoursOf(person: Person, from: Day, to: Day, book: TimeBook, world: World): ApprovedHours | undefined {
  const [card] = cardsOf([person], from, to, book, world);
  const { approved, open } = judged(card!, book);
  if (approved.length === 0 || open.length > 0) return undefined;
  const { regular, overtime, away, unpaid } = figuresOf({ ...card!, days: approved }, book);
  return { regular: hoursIn(regular), overtime: hoursIn(overtime), timeOff: hoursIn(away - unpaid) };
}
