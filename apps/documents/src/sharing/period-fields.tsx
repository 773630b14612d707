import { type Day, today } from '@vandrel/core/day';
import { useText } from '@vandrel/framework/locale';
import type { Key } from '../texts/en';
import { DayField, VisibleFromField } from './day-field';
import { isPeriod } from './distribution';
import { Setting } from './setting';

interface PeriodFieldsProps {
  start?: Day;
  end?: Day;
  isClosed?: boolean;
  /** What else speaks against the last day. */
  error?: Key;
  /** What ends with the last day: otherwise it is taken for the day on which something is due. */
  ends?: Key | false;
  autoId: string;
  onChange(period: { start?: Day; end?: Day }): void;
}

/** From when people find a document, and how long. Without a day, from now on and for ever. */
export function PeriodFields({ start, end, isClosed, error, ends, autoId, onChange }: PeriodFieldsProps) {
  const text = useText<Key>();
  // In January it is easily one of last year.
  const said = end && (end < today('UTC') ? 'documents.period.over' : ends);
  return (
    <Setting title="documents.period.title" isClosed={isClosed} autoId={`${autoId}.title`}>
      <div className="documents-days">
        <VisibleFromField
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
      {said && <p className="documents-hint">{text(said)}</p>}
    </Setting>
  );
}
