import './day-range.css';
import { type Day, type DayRange, daysBetween } from '@vandrel/core/day';
import { useOwnText } from '../texts/texts';
import { DayField } from './day-field';
import { type KitProps, outerProps } from './kit-props';

export interface QelDayRangeProps extends Omit<KitProps, 'children'> {
  /**
   * Set by `edit.field('days')`. Without it, the two date fields have no names either, because a
   * form can have several ranges.
   */
  name?: string;
  /** A missing day is an empty string. */
  value: DayRange;
  mostDays: number;
  /** The latest possible first day. */
  latest?: Day;
  onChange(value: DayRange): void;
}

/**
 * Two date fields for the first and the last day, which show an error if the range is invalid. Use
 * `isValidDayRange` to check the value.
 */
export function QelDayRange({
  name,
  value,
  mostDays,
  latest,
  onChange,
  ...outer
}: QelDayRangeProps) {
  const own = useOwnText();
  const { from, to } = value;
  const { autoId } = outer;
  const errorText = () => {
    const isComplete = from !== '' && to !== '';
    if (!isComplete || isValidDayRange(value, mostDays)) return undefined;
    return own(to < from ? 'qel.core.days.reversed' : 'qel.core.days.tooMany', mostDays);
  };
  return (
    <div {...outerProps('qel-day-range', outer)}>
      <DayField
        name={name && 'from'}
        label="qel.core.days.first"
        required
        value={from}
        max={latest}
        autoId={autoId && `${autoId}.from`}
        onChange={(day) => onChange({ ...value, from: day })}
      />
      <DayField
        name={name && 'to'}
        label="qel.core.days.last"
        required
        value={to}
        error={errorText()}
        autoId={autoId && `${autoId}.to`}
        onChange={(day) => onChange({ ...value, to: day })}
      />
    </div>
  );
}

/** Returns whether both days are set, are in the right order, and span at most `mostDays` days. */
export const isValidDayRange = ({ from, to }: DayRange, mostDays: number): boolean =>
  from !== '' && from <= to && daysBetween(from, to) < mostDays;
