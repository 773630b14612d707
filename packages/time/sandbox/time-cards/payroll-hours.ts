import type { Day } from '@vandrel/core/day';
import type { Person, World } from '@vandrel/sandbox/world';
import type { TimeBook } from '../book';
import { type Card, cardsOf, figuresOf, judged, openAdjustments } from './cards';

/** In hours as time cards write them. */
interface ApprovedHours {
  regular: number;
  overtime: number;
  timeOff: number;
}

/** What somebody is paid for. */
export interface ApprovedPay {
  /** None for whoever did not work. */
  hours?: ApprovedHours;
  adjustments: Card['adjustments'];
}

const hoursIn = (seconds: number) => Math.round(seconds / 36) / 100;

/** What payroll takes over from a time card. None before all its days are approved: of half a card, half would be paid. */
export function approvedPayOf(person: Person, from: Day, to: Day, book: TimeBook, world: World): ApprovedPay | undefined {
  const card = cardsOf([person], from, to, book, world)[0]!;
  const { approved, open } = judged(card, book);
  if (open.length > 0) return undefined;
  const waiting = openAdjustments(card, book);
  const adjustments = card.adjustments.filter((one) => !waiting.includes(one));
  if (approved.length === 0) return adjustments.length > 0 ? { adjustments } : undefined;
  const { regular, overtime, away, unpaid } = figuresOf({ ...card, days: approved }, book);
  return { adjustments, hours: { regular: hoursIn(regular), overtime: hoursIn(overtime), timeOff: hoursIn(away - unpaid) } };
}
