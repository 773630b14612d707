import type { DayRange } from '@vandrel/core/day';
import { type ChosenFieldProps, loadedOptionsFilter } from '@vandrel/framework/filters';
import { DayField } from '@vandrel/framework/kit/day-field';
import type { Key } from '../texts/en';
import { choiceOf, daysIn, isReversed } from './days-chosen';

/** A filter for the day of the application. The first or the last day can be empty. */
export const appliedBetween = () => ({
  ...loadedOptionsFilter(async () => [], [], 'candidates.applied' satisfies Key),
  Field: AppliedField,
});

function AppliedField({ value, onChange }: ChosenFieldProps) {
  const days = daysIn(value);
  const change = (next: Partial<DayRange>) => onChange(choiceOf({ ...days, ...next }));
  return (
    <div className="qel-day-range">
      <DayField
        label="candidates.applied.from"
        value={days.from}
        autoId="candidateSearch.filters.date.startDate"
        onChange={(from) => change({ from })}
      />
      <DayField
        label="candidates.applied.to"
        value={days.to}
        error={isReversed(value) ? 'candidates.applied.reversed' : undefined}
        autoId="candidateSearch.filters.date.endDate"
        onChange={(to) => change({ to })}
      />
    </div>
  );
}
