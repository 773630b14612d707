import type { Day } from '@vandrel/core/day';
import type { Key } from '../texts/en';
import { OptionalDayField } from './day-field';
import { isValidPeriod } from './distribution';
import { Setting } from './setting';

interface PeriodFieldsProps {
  start?: Day;
  end?: Day;
  isReadOnly?: boolean;
  /** Another error of the last day. */
  error?: Key;
  autoId: string;
  onChange(period: { start?: Day; end?: Day }): void;
}

/**
 * The fields for the time in which readers can see a document. Without days, they see it at once
 * and permanently.
 */
export function PeriodFields({
  start,
  end,
  isReadOnly,
  error,
  autoId,
  onChange,
}: PeriodFieldsProps) {
  return (
    <Setting title="documents.period.title" isReadOnly={isReadOnly} autoId={`${autoId}.title`}>
      <div className="documents-days">
        <OptionalDayField
          label="documents.period.start"
          name="start"
          value={start}
          disabled={isReadOnly}
          autoId={`${autoId}.startDate.datepicker`}
          onChange={(day) => onChange({ start: day, end })}
        />
        <OptionalDayField
          label="documents.period.end"
          name="end"
          value={end}
          disabled={isReadOnly}
          error={isValidPeriod(start, end) ? error : 'documents.period.reversed'}
          autoId={`${autoId}.endDate.datepicker`}
          onChange={(day) => onChange({ start, end: day })}
        />
      </div>
    </Setting>
  );
}
