/*
 * Shows two date pickers for a range and keeps no state of its own. Each change hands the parent
 * the whole pair, with the other day as it was. A reversed range is still passed on, and the error
 * appears at the last day.
 */
import './notes.css';
import { type Day, dayOf } from '@vandrel/core/day';
import { QelDatePicker } from '@vandrel/framework/kit/date-picker';
import { useText } from '@vandrel/framework/locale';
import { parseISO } from 'date-fns';
import type { Key } from './texts/en';

interface Days {
  from: Day;
  to: Day;
}
interface DayFieldsProps {
  value: Days;
  onChange(value: Days): void;
}

/**
 * An empty day becomes undefined. parseISO reads a plain date as local midnight; `new Date(day)`
 * would take it as UTC and could show the day before.
 */
const dateOf = (day: Day) => (day ? parseISO(day) : undefined);
const dayIn = (date: Date | null): Day => (date ? dayOf(date) : '');

/** The same day may be both. */
export const areReversed = ({ from, to }: Days): boolean => from !== '' && to !== '' && to < from;

/** A first and a last day, of which either may be missing. */
export function DayFields({ value, onChange }: DayFieldsProps) {
  const text = useText<Key>();
  const { from, to } = value;
  return (
    <fieldset className="notes-group">
      <legend>{text('vandrel.app.humanresources.hrLog.dateRange')}</legend>
      <div className="notes-days">
        <QelDatePicker label="notes.firstDay" value={dateOf(from) ?? null} onChange={(date) => onChange({ from: dayIn(date), to })} />
        <QelDatePicker
          label="notes.lastDay"
          value={dateOf(to) ?? null}
          error={areReversed(value) ? text('notes.reversed') : undefined}
          onChange={(date) => onChange({ from, to: dayIn(date) })}
        />
      </div>
    </fieldset>
  );
}
