import './pay-schedule.css';
import { addDays, type Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { type EditedField, EditForm } from '@vandrel/framework/edit-form';
import { logAndSwallow, objection } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DayField } from '@vandrel/framework/kit/day-field';
import { QelRadios } from '@vandrel/framework/kit/field';
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { useText } from '@vandrel/framework/locale';
import { additionalFrequencies, regularFrequencies } from '@vandrel/payroll/pay-schedule';
import { useRef, useState } from 'react';
import { paydayBeforeFiling } from '../federal-filing/late-filing-notice';
import { useTask } from '../frame/task';
import { StepCard } from '../steps/step-card';
import { type CompanySchedules, ScheduleEditor } from './schedule-editor';
import {
  type Bounds,
  earliestPayday,
  earliestStart,
  fieldsOf,
  firstPeriodEndBounds,
  hasTwoPeriods,
  isAmbiguousMonthEnd,
  noSchedule,
  paydayBounds,
  periodEnds,
  type ScheduleFields,
  scheduleOf,
} from './schedule-fields';
import { SchedulePreview } from './schedule-preview';
import type { StoredSchedule } from './schedule-service';
import type { Key } from './texts/en';

interface ScheduleFormProps {
  companySchedules: CompanySchedules;
  /** Missing for a new schedule. */
  schedule?: StoredSchedule;
  /** The company's other schedules, which the form doesn't change. */
  others?: readonly StoredSchedule[];
  onSaved?(): void;
}

export function useScheduleForm({
  companySchedules,
  schedule,
  others,
  onSaved,
}: ScheduleFormProps) {
  const { company } = useTask();
  const [start] = useState(() => (schedule ? fieldsOf(schedule) : noSchedule));
  const [floor] = useState(() => {
    const earliest = earliestPayday();
    // A stored payday in the past stays valid. Otherwise the user would have to enter the whole
    // schedule again.
    const isInPast = start.firstCheckDate !== '' && start.firstCheckDate < earliest;
    return isInPast ? start.firstCheckDate : earliest;
  });
  const edit = useController(() => {
    const editor = new ScheduleEditor(company, schedule, others);
    return new EditForm<ScheduleFields, boolean>({
      start,
      isStored: schedule !== undefined && companySchedules.hasAppointmentRules,
      loadCurrent: async () => {
        const present = await editor.read();
        return present && fieldsOf(present);
      },
      about: company.name,
      toast: (isFilingLate) =>
        (isFilingLate ? 'setup.schedule.savedBeforeFiling' : 'setup.schedule.saved') satisfies Key,
      save: async (fields) => {
        const enteredSchedule = scheduleOf(fields, floor, start);
        if (!enteredSchedule) throw objection('setup.schedule.unfinished');
        await editor.save(enteredSchedule);
        onSaved?.();
        const unfiledPayday = await paydayBeforeFiling(company.caid).catch(
          logAndSwallow('Nobody can tell whether federal filing begins in time.'),
        );
        return unfiledPayday !== undefined;
      },
    });
  });
  return { edit, floor, start };
}

interface FieldsetProps {
  edit: EditForm<ScheduleFields, boolean>;
  /** The earliest payday that can be entered. */
  floor: Day;
  /** The values with which the form has started. */
  start: ScheduleFields;
  fields: ScheduleFields;
}

export function ScheduleFieldset({ edit, floor, start, fields }: FieldsetProps) {
  const { frequency } = fields;
  const schedule = scheduleOf(fields, floor, start);
  return (
    <div className="setup-schedule">
      <Frequencies {...edit.field('frequency')} />
      {frequency && <Dates edit={edit} floor={floor} start={start} fields={fields} />}
      {/* The key hides the dates of the preview when the schedule changes. */}
      {frequency && <SchedulePreview key={JSON.stringify(schedule)} schedule={schedule} />}
    </div>
  );
}

function Frequencies(field: EditedField<'frequency', ScheduleFields['frequency']>) {
  const text = useText<Key>();
  const isAdditional = (additionalFrequencies as readonly string[]).includes(field.value);
  const [showsAll, setShowsAll] = useState(isAdditional);
  const shownFrequencies = showsAll
    ? [...regularFrequencies, ...additionalFrequencies]
    : regularFrequencies;
  const place = useRef<HTMLFieldSetElement>(null);
  const showAll = () => {
    // The pressed button disappears, so the focus moves here.
    place.current?.focus({ preventScroll: true });
    setShowsAll(true);
  };
  return (
    <StepCard>
      <fieldset ref={place} tabIndex={-1} className="setup-fields">
        <legend>{text('setup.schedule.howOften')}</legend>
        <QelVisualPickerGroup
          {...field}
          columns={2}
          required
          error="setup.schedule.frequencyMissing"
          options={shownFrequencies.map((code) => ({
            value: code,
            header: `setup.schedule.${code}` satisfies Key,
            description: `setup.schedule.${code}.text` satisfies Key,
            autoId: `vandrel.cso.payroll.payScheduleView.frequency.${code}`,
          }))}
        />
      </fieldset>
      {!showsAll && (
        <div>
          <QelButton
            kind="tertiary"
            size="small"
            text="setup.schedule.lessOften"
            onClick={showAll}
          />
        </div>
      )}
    </StepCard>
  );
}

function Dates({ edit, floor, start, fields }: FieldsetProps) {
  const text = useText<Key>();
  const { day } = useDates();
  const [firstPaydayBounds, secondPaydayBounds] = paydayBounds(fields, floor, start);
  const [firstEnd, secondEnd] = periodEnds(fields);
  const hasSecondPeriod = hasTwoPeriods(fields);
  const endBounds = firstPeriodEndBounds(fields);
  return (
    <StepCard>
      <DayField
        {...edit.field('firstPeriodStartDate')}
        label="setup.schedule.start"
        required
        min={earliestStart(fields, floor, start)}
      />
      {hasSecondPeriod ? (
        <DayField
          {...edit.field('firstPeriodEndDate')}
          label="setup.schedule.end"
          required
          disabled={!endBounds}
          min={endBounds?.earliest}
          max={endBounds?.latest}
        />
      ) : (
        firstEnd && (
          <p className="setup-hint">{text('setup.schedule.endsOn', day(firstEnd, 'full'))}</p>
        )
      )}
      <Payday
        edit={edit}
        fields={fields}
        name="firstCheckDate"
        label="setup.schedule.payday"
        bounds={firstPaydayBounds}
      />
      {hasSecondPeriod && (
        <>
          {firstEnd && secondEnd && (
            <p className="setup-hint">
              {text(
                'setup.schedule.secondPeriod',
                day(addDays(firstEnd, 1), 'long'),
                day(secondEnd, 'long'),
              )}
            </p>
          )}
          <Payday
            edit={edit}
            fields={fields}
            name="secondCheckDate"
            label="setup.schedule.secondPayday"
            bounds={secondPaydayBounds}
          />
        </>
      )}
      <QelRadios
        {...edit.field('alternateDate')}
        label="setup.schedule.holiday"
        options={[
          ['BEFORE', 'setup.schedule.before' satisfies Key],
          ['AFTER', 'setup.schedule.after' satisfies Key],
        ]}
      />
    </StepCard>
  );
}

interface PaydayProps extends Pick<FieldsetProps, 'edit' | 'fields'> {
  name: 'firstCheckDate' | 'secondCheckDate';
  label: Key;
  bounds: Bounds | undefined;
}

function Payday({ edit, fields, name, label, bounds }: PaydayProps) {
  const text = useText<Key>();
  const payday = fields[name];
  const dayOfMonth = Number(payday.slice(-2));
  return (
    <>
      <DayField
        {...edit.field(name)}
        label={label}
        required
        disabled={!bounds}
        min={bounds?.earliest}
        max={bounds?.latest}
      />
      {isAmbiguousMonthEnd(fields, payday) && (
        <QelRadios
          {...edit.field(`${name}EachMonth`)}
          label="setup.schedule.eachMonth"
          options={[
            ['lastDay', text('setup.schedule.lastDay')],
            ['sameDay', text('setup.schedule.sameDay', dayOfMonth)],
          ]}
        />
      )}
    </>
  );
}
