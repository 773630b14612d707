import { addDays, type Day, type DayRange } from '@vandrel/core/day';
import type { EditBase } from '@vandrel/framework/edit-form';
import { DayField } from '@vandrel/framework/kit/day-field';

interface DaysFieldsProps {
  edit: EditBase<DayRange>;
  days: DayRange;
  mostDays: number;
  /** The latest possible first day. */
  latest?: Day;
  testId: string;
}

/** The fields for the first and the last day. Both are required. */
export const DaysFields = ({ edit, days: { from }, mostDays, latest, testId }: DaysFieldsProps) => (
  <div className="qel-day-range">
    <DayField
      {...edit.field('from')}
      label="qel.core.days.first"
      required
      max={latest}
      autoId={`${testId}.from`}
    />
    <DayField
      {...edit.field('to')}
      label="qel.core.days.last"
      required
      min={from}
      max={from && addDays(from, mostDays - 1)}
      autoId={`${testId}.to`}
    />
  </div>
);
