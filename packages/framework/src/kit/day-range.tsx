import './day-range.css';
import { type Day, type DayRange, daysBetween } from '@vandrel/core/day';
import { useOwnText } from '../texts/texts';
import { DayField } from './day-field';
import { type KitProps, outerProps } from './kit-props';

export interface QelDayRangeProps extends Omit<KitProps, 'children'> {
  /** `edit.field('days')` brings it. Without it its fields have none, either: a form may have several ranges. */
  name?: string;
  /** A day that is missing is an empty text. */
  value: DayRange;
  /** How many days may be chosen. */
  mostDays: number;
  /** The first day is not later. */
  latest?: Day;
  onChange(value: DayRange): void;
}

/** A first and a last day. It says what is wrong with them; `isValidDayRange` tells whether they can be used. */
export function QelDayRange({ name, value, mostDays, latest, onChange, ...outer }: QelDayRangeProps) {
  const own = useOwnText();
  const { from, to } = value;
  const { autoId } = outer;
  const isReversed = to !== '' && to < from;
  const isWrong = from !== '' && to !== '' && !isValidDayRange(value, mostDays);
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
        error={isWrong ? own(isReversed ? 'qel.core.days.reversed' : 'qel.core.days.tooMany', mostDays) : undefined}
        autoId={autoId && `${autoId}.to`}
        onChange={(day) => onChange({ ...value, to: day })}
      />
    </div>
  );
}

/** Both days are there, in their order, and no more than these. */
export const isValidDayRange = ({ from, to }: DayRange, mostDays: number): boolean =>
  from !== '' && from <= to && daysBetween(from, to) < mostDays;
