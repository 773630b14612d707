import { type DayRange, dayOf } from '@vandrel/core/day';
import type { ChosenFieldProps } from '@vandrel/framework/filters';

type Value = ChosenFieldProps['value'];

/** Both days are one choice, "2026-03-01/2026-03-07", and either may be missing. */
export const daysIn = ([choice]: Value): DayRange => {
  const [from = '', to = ''] = choice?.id.split('/') ?? [];
  return { from, to };
};
export const choiceOf = ({ from, to }: DayRange): Value => (from || to ? [{ id: `${from}/${to}`, name: '' }] : []);

/** The choice, for an application that lies between its days: so the list compares them. */
export function matchingChoiceId(choice: Value, applyDate: string | undefined): string | undefined {
  const { from, to } = daysIn(choice);
  const day = dayOf(applyDate);
  return day && day >= from && (!to || day <= to) ? choice[0]?.id : undefined;
}
export const isReversed = (choice: Value): boolean => {
  const { from, to } = daysIn(choice);
  return to !== '' && to < from;
};
