import { type DayRange, dayOf } from '@vandrel/core/day';
import type { ChosenFieldProps } from '@vandrel/framework/filters';

type Value = ChosenFieldProps['value'];

/** Both days are stored as one choice, such as "2026-03-01/2026-03-07". Either can be empty. */
export const daysIn = ([choice]: Value): DayRange => {
  const [from = '', to = ''] = choice?.id.split('/') ?? [];
  return { from, to };
};
export const choiceOf = ({ from, to }: DayRange): Value =>
  from || to ? [{ id: `${from}/${to}`, name: '' }] : [];

/**
 * Returns the ID of the choice if the application is within its days. The list compares these IDs
 * to filter.
 */
export function matchingChoiceId(choice: Value, applyDate: string | undefined): string | undefined {
  const { from, to } = daysIn(choice);
  const day = dayOf(applyDate);
  return day && day >= from && (!to || day <= to) ? choice[0]?.id : undefined;
}
export const isReversed = (choice: Value): boolean => {
  const { from, to } = daysIn(choice);
  return to !== '' && to < from;
};
