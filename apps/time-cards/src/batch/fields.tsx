import type { DayRange } from '@vandrel/core/day';
import type { EditBase, EditedField } from '@vandrel/framework/edit-form';
import { dates } from '@vandrel/framework/kit/dates';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { emailPattern } from '@vandrel/time/letters';
import type { ManyPeopleEnvironment } from '@vandrel/time/many-people-frame';
import type { WorkDetails } from '@vandrel/time/records';
import { WorkDetailsFields } from '@vandrel/time/work-details-fields';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import { useEffect } from 'react';
import { NoteField } from '../person-records/note-field';
import { type DayLimits, dayFaults } from './days';
import type { CardOptions } from './options';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.batch';
const testIdPrefix = 'vandrel.app.time.timecard.batchaction';

interface DaysProps {
  edit: EditBase<DayRange>;
  days: DayRange;
  limits: DayLimits;
  testId: string;
}

/** Two fields for the first and the last day. Both are required. */
export function Days({ edit, days, limits, testId }: DaysProps) {
  const text = useText<Key>();
  const faults = dayFaults(days, limits);
  const errorText = (end: 'from' | 'to') => {
    const { fault = 'day', limit } = faults[end] ?? {};
    const limitText = typeof limit === 'string' ? dates.day(limit) : limit;
    return text(`${textPrefix}.fault.${fault}`, limitText);
  };
  return (
    <div className="card-batch-row" data-testid={testId}>
      {(['from', 'to'] as const).map((end) => (
        <QelField
          key={end}
          {...edit.field(end)}
          label={`${textPrefix}.${end}` satisfies Key}
          required
          error={errorText(end)}
          isWrong={faults[end] !== undefined}
        >
          {(control) => <input {...control} type="date" data-testid={`${testId}.${end}`} />}
        </QelField>
      ))}
    </div>
  );
}

interface OneDayProps {
  edit: EditBase<{ day: string }>;
  label: Key;
  testId: string;
  /** What is wrong with the day, as a text key or a ready text. */
  fault?: string;
}

export const OneDay = ({ edit, label, testId, fault }: OneDayProps) => (
  <QelField
    {...edit.field('day')}
    label={label}
    required
    error={fault ?? `${textPrefix}.fault.day`}
    isWrong={Boolean(fault)}
    className="card-batch-short"
  >
    {(control) => (
      <input
        {...control}
        type="date"
        min="1900-01-01"
        max="9999-12-31"
        data-testid={`${testId}.id`}
      />
    )}
  </QelField>
);

const maxEmailLength = 100;

/** The action can take a while, so the service sends an e-mail when it is done. */
export function NotificationEmailField({ edit }: { edit: EditBase<{ email: string }> }) {
  const text = useText<Key>();
  return (
    <fieldset className="card-batch-part">
      <legend data-testid={`${testIdPrefix}.managetimecards.whoshouldbenotified`}>
        {text(`${textPrefix}.notified`)}
      </legend>
      <p>{text(`${textPrefix}.notified.text`)}</p>
      <QelField
        {...edit.field('email')}
        label={`${textPrefix}.email`}
        error={`${textPrefix}.fault.email`}
        className="card-batch-short"
      >
        {(control) => (
          <>
            <input
              {...control}
              type="email"
              autoComplete="email"
              maxLength={maxEmailLength}
              pattern={emailPattern}
            />
            <ZrtCharcount slot="end" max={maxEmailLength} />
          </>
        )}
      </QelField>
    </fieldset>
  );
}

interface NoteProps {
  edit: EditBase<{ note: string }>;
  required?: boolean;
}

export const Note = ({ edit, required = false }: NoteProps) => (
  <NoteField
    {...edit.field('note')}
    label={`${textPrefix}.note`}
    required={required}
    error={`${textPrefix}.fault.note`}
  />
);

interface WorkDetailsFieldProps extends EditedField<string, WorkDetails> {
  options: CardOptions;
  host: ManyPeopleEnvironment;
  /** The label while nothing is chosen. */
  openLabel: Key;
}

/**
 * Chooses the work details to which the time is booked. The labor levels are loaded when the field
 * is first shown.
 */
export function WorkDetailsField({
  value,
  onChange,
  options,
  host,
  openLabel,
}: WorkDetailsFieldProps) {
  const text = useText<Key>();
  const { levels, loadLevels } = options;
  useEffect(loadLevels, [loadLevels]);
  return (
    <QelLoad load={levels}>
      {(loadedLevels) => (
        <WorkDetailsFields
          levels={loadedLevels}
          details={value}
          preference={host.preference}
          usualLabel=""
          openLabel={text(openLabel)}
          autoId={`${testIdPrefix}.laborlevels`}
          onChange={(changes) => onChange({ ...value, ...changes })}
        />
      )}
    </QelLoad>
  );
}
