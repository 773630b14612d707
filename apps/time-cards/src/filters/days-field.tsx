import { type Day, dayOf, daysBetween } from '@vandrel/core/day';
import { QelDatePicker } from '@vandrel/framework/kit/date-picker';
import { useText } from '@vandrel/framework/locale';
import { parseISO } from 'date-fns';
import { ids } from './ids';
import type { Days } from './sources';
import type { Key } from './texts/en';

const mostDays = 32;

/** What speaks against these days. One that is missing is an empty text. */
export function faultOf({ from, to }: Days): Key | undefined {
  if (!from || !to) return 'vandrel.app.time.cards.filter.missingDay';
  if (from > to) return 'vandrel.app.time.cards.filter.reversed';
  return daysBetween(from, to) >= mostDays ? 'vandrel.app.time.cards.filter.tooLong' : undefined;
}

const dateOf = (day: Day) => (day ? parseISO(day) : null);
const dayIn = (date: Date | null): Day => (date ? dayOf(date) : '');

/** A first and a last day. */
export function DaysField({ value, onChange }: { value: Days; onChange(value: Days): void }) {
  const text = useText<Key>();
  const fault = value.from && value.to && faultOf(value);
  return (
    <div className="time-filter-days" data-testid={ids.days}>
      <QelDatePicker
        label="vandrel.app.time.cards.filter.from"
        required
        value={dateOf(value.from)}
        onChange={(date) => onChange({ ...value, from: dayIn(date) })}
      />
      <QelDatePicker
        label="vandrel.app.time.cards.filter.to"
        required
        value={dateOf(value.to)}
        error={fault ? text(fault, mostDays) : undefined}
        onChange={(date) => onChange({ ...value, to: dayIn(date) })}
      />
    </div>
  );
}
