import './notes.css';
import type { Day } from '@vandrel/core/day';
import { DayField } from '@vandrel/framework/kit/day-field';
import { useText } from '@vandrel/framework/locale';
import type { Key } from './texts/en';

interface Days {
  from: Day;
  to: Day;
}
interface DayFieldsProps {
  value: Days;
  onChange(value: Days): void;
}

/** True if the last day is before the first. Both may be the same day. */
export const areReversed = ({ from, to }: Days): boolean => from !== '' && to !== '' && to < from;

/** Fields for a first and a last day. Each can be empty. */
export function DayRangeFields({ value, onChange }: DayFieldsProps) {
  const text = useText<Key>();
  const { from, to } = value;
  return (
    <fieldset className="notes-group">
      <legend>{text('vandrel.app.humanresources.hrLog.dateRange')}</legend>
      <div className="notes-days">
        <DayField
          label="notes.firstDay"
          value={from}
          onChange={(day) => onChange({ from: day, to })}
        />
        <DayField
          label="notes.lastDay"
          value={to}
          error={areReversed(value) ? 'notes.reversed' : undefined}
          onChange={(day) => onChange({ from, to: day })}
        />
      </div>
    </fieldset>
  );
}
