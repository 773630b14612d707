import type { Day } from '@vandrel/core/day';
import type { Key } from '../texts/en';
import { DayField } from './day-field';
import { isPeriod } from './distribution';
import { Setting } from './setting';

interface PeriodFieldsProps {
  start?: Day;
  end?: Day;
  isClosed?: boolean;
  /** What else speaks against the last day. */
  error?: Key;
  autoId: string;
  onChange(period: { start?: Day; end?: Day }): void;
}

/** From when people find a document, and how long. Without a day, from now on and for ever. */
export function PeriodFields({ start, end, isClosed, error, autoId, onChange }: PeriodFieldsProps) {
  return (
    <Setting title="documents.period.title" isClosed={isClosed} autoId={`${autoId}.title`}>
      <div className="documents-days">
        <DayField
          label="documents.period.start"
          name="start"
          value={start}
          disabled={isClosed}
          autoId={`${autoId}.startDate.datepicker`}
          onChange={(day) => onChange({ start: day, end })}
        />
        <DayField
          label="documents.period.end"
          name="end"
          value={end}
          disabled={isClosed}
          error={isPeriod(start, end) ? error : 'documents.period.reversed'}
          autoId={`${autoId}.endDate.datepicker`}
          onChange={(day) => onChange({ start, end: day })}
        />
      </div>
    </Setting>
  );
}
