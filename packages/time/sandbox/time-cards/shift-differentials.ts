import { addDays } from '@vandrel/core/day';
import type { AdminShift } from '../../src/admin-time-card/admin-time-card';
import type { Localized, RequestContext } from '../handlers';
import { storedPerBook } from '../stored-per-book';

type Differential = NonNullable<AdminShift['ShiftDifferentialDetails']>[number];

/** Extra pay for work at night or on weekends. */
export const differentials: readonly { id: number; name: Localized }[] = [
  { id: 1, name: { en: 'Night', es: 'Noche' } },
  { id: 2, name: { en: 'Weekend', es: 'Fin de semana' } },
];

interface PaidDifferential {
  id: number;
  /** A time such as "21:30". */
  from: string;
  to: string;
}
/** By the id of the entry. */
export const differentialsByEntry = storedPerBook(
  () => new Map<number, readonly PaidDifferential[]>(),
);

export const differentialsOf = (
  { book, language }: RequestContext,
  entry: number,
  day: string,
): Differential[] =>
  (differentialsByEntry(book).get(entry) ?? []).map(({ id, from, to }) => ({
    ShiftDiffPolicyDetailID: id,
    ShiftDiffCode: differentials.find((one) => one.id === id)!.name[language],
    ShiftDiffStartTime: `${day}T${from}:00`,
    // The end may be on the next day.
    ShiftDiffEndTime: `${to > from ? day : addDays(day, 1)}T${to}:00`,
  }));
