import './entry.css';
import type { EditBase } from '@vandrel/framework/edit-form';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { QelLoad } from '@vandrel/framework/kit/load';
import type { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { EntryOptions } from '@vandrel/time/admin-time-card';
import { hoursInputMode, secondsIn } from '@vandrel/time/clock';
import type { PunchType } from '@vandrel/time/codes';
import type { LaborLevels } from '@vandrel/time/labor-levels';
import type { TimePreference } from '@vandrel/time/records';
import { hasChoice } from '@vandrel/time/segments-editor';
import type { Key as SharedKey } from '@vandrel/time/texts';
import { TimeField } from '@vandrel/time/time-field';
import { longestNote } from '@vandrel/time/timesheets';
import { WorkDetailsFields } from '@vandrel/time/work-details-fields';
import { ZrtCharcount } from '@vandrel/zarnet/react/charcount';
import { union } from 'es-toolkit';
import { useState } from 'react';
import { punchName } from '../punch-names';
import { entryTestIds, type PunchTestIdOptions, punchTestIds } from '../test-ids';
import type { Key } from '../texts/en';
import {
  type EntryFault,
  type EntryFields,
  type EntryRules,
  faultsOf,
  firstPunchTypes,
  lastPunchTypes,
  mayBeAtWork,
  noType,
  repeatedDays,
} from './entry';

const textPrefix = 'vandrel.app.time.card.entry';
const textOfFault = (fault: EntryFault): Key => `${textPrefix}.fault.${fault}`;

interface FormProps extends PunchTestIdOptions {
  edit: EditBase<EntryFields>;
  fields: EntryFields;
  rules: EntryRules;
  preference: TimePreference;
  levels: Load<LaborLevels | undefined, any>;
  /** The number of lines for a note. Without it, the note has a single line. */
  noteRows?: number;
}
type TimeOffTypes = NonNullable<EntryOptions['NonWorkTypes']>;

/** The fields of an entry: two punches, or time off with a type and a length. */
export function EntryForm({ types, ...props }: FormProps & { types: TimeOffTypes }) {
  const text = useText<Key>();
  const isNew = !props.rules.entry;
  const isWork = props.fields.payType === 0;
  const groupProps = withFaults(props);
  return (
    <div
      className="card-entry"
      data-testid={isWork ? entryTestIds.workType : entryTestIds.nonWorkType}
    >
      {(isNew || !isWork) && types.length > 0 && (
        <EntryType
          {...groupProps}
          options={[
            ...(isNew ? [[0, text(`${textPrefix}.work`)] as const] : []),
            ...types.map(nameOfType),
          ]}
        />
      )}
      {isWork ? (
        <>
          <Punch {...groupProps} end="in" types={firstPunchTypes} />
          <Punch {...groupProps} end="out" types={lastPunchTypes} />
        </>
      ) : (
        <TimeOff {...groupProps} />
      )}
      <Levels {...groupProps} />
      {isNew && isWork && <Repeat {...groupProps} />}
    </div>
  );
}

export function PunchForm(props: FormProps) {
  const groupProps = withFaults(props);
  return (
    <div className="card-entry" data-testid={entryTestIds.workType}>
      <Punch
        {...groupProps}
        end="in"
        label={`${textPrefix}.type`}
        types={union(firstPunchTypes, lastPunchTypes)}
      />
      <Levels {...groupProps} />
    </div>
  );
}

/** The fields of time off. The user has to choose a type. */
export function TimeOffForm({ types, ...props }: FormProps & { types: TimeOffTypes }) {
  const text = useText<Key>();
  const groupProps = withFaults(props);
  return (
    <div className="card-entry" data-testid={entryTestIds.nonWorkType}>
      <EntryType
        {...groupProps}
        options={types.map(nameOfType)}
        required
        empty={text(`${textPrefix}.type.choose`)}
      />
      <TimeOff {...groupProps} />
      <Levels {...groupProps} />
    </div>
  );
}

const nameOfType = ({ PayTypeId, PayTypeWithBalance = '' }: TimeOffTypes[number]) =>
  [PayTypeId, PayTypeWithBalance] as const;

interface GroupProps extends FormProps {
  faults: ReturnType<typeof faultsOf>;
}
const withFaults = (props: FormProps): GroupProps => ({
  ...props,
  faults: faultsOf(props.fields, props.rules),
});

interface EntryTypeProps extends GroupProps {
  options: readonly (readonly [id: number, name: string])[];
  required?: boolean;
  empty?: string;
}

function EntryType({ edit, fields, options, required, empty }: EntryTypeProps) {
  return (
    <QelField
      name="payType"
      label={`${textPrefix}.type`}
      value={fields.payType === noType ? '' : `${fields.payType}`}
      required={required}
      empty={empty}
      error={`${textPrefix}.fault.type`}
      options={options}
      autoId={`${entryTestIds.entryType}.form`}
      partId={(name) => `${entryTestIds.entryType}.${name}`}
      className="card-entry-type"
      onChange={(id) => edit.change({ payType: id === '' ? noType : Number(id) })}
    />
  );
}

function TimeOff(groupProps: GroupProps) {
  const text = useText<Key>();
  const { edit, faults, preference } = groupProps;
  return (
    <fieldset className="card-entry-punch">
      <legend className="sr-only">{text(`${textPrefix}.timeOff`)}</legend>
      <Day name="inDay" {...groupProps} />
      <TimeField
        {...edit.field('inTime')}
        label={`${textPrefix}.start`}
        preference={preference}
        required
        {...punchTestIds(groupProps, 'in', 'time')}
      />
      <QelFigureField
        {...edit.field('hours')}
        label={`${textPrefix}.hours`}
        required
        error={`${textPrefix}.fault.hours`}
        read={(typed) => (faults.hours ? undefined : secondsIn(typed, preference))}
        inputMode={hoursInputMode(preference)}
      />
      <Note name="inNote" {...groupProps} />
    </fieldset>
  );
}

function Levels({ levels, fields, preference, rules, edit }: GroupProps) {
  const text = useText<Key | SharedKey>();
  return (
    <QelLoad load={levels} text={`${textPrefix}.levelsFailed`} className="card-entry-levels">
      {(loadedLevels) =>
        hasChoice(loadedLevels) && (
          <div data-testid={entryTestIds.laborLevels}>
            <WorkDetailsFields
              levels={loadedLevels}
              details={fields}
              preference={preference}
              usualLabel={text('vandrel.app.time.shared.shift.usual')}
              openLabel={rules.entry ? undefined : text('vandrel.app.time.shared.shift.home')}
              autoId="timeCard.entry"
              onChange={edit.change}
            />
          </div>
        )
      }
    </QelLoad>
  );
}

interface PunchProps extends GroupProps {
  end: 'in' | 'out';
  /** The label. By default it says whether this is the first or the last punch. */
  label?: Key;
  types: readonly PunchType[];
}

function Punch({ end, label = `${textPrefix}.${end}`, types, ...groupProps }: PunchProps) {
  const text = useText<Key>();
  const { edit, fields, faults, preference, rules } = groupProps;
  const type = `${end}Type` as const;
  const day = `${end}Day` as const;
  const time = `${end}Time` as const;
  const note = `${end}Note` as const;
  const currentType = fields[type];
  const offeredTypes = types.includes(currentType) ? types : [currentType, ...types];
  const clear = () => {
    edit.clearInputOf(type, day);
    edit.change({ [time]: '', [note]: '' });
  };
  const fault = faults[time];
  const isOptional = fault === undefined && fields[time] === '';
  const isOutDayChosen = edit.isEntered('outDay') && fields.outDay !== fields.inDay;
  // An out punch on the same day is later than the in punch.
  const earlierTime = end === 'out' && !isOutDayChosen ? fields.inTime : undefined;
  return (
    <fieldset className="card-entry-punch">
      <legend className="sr-only" data-testid={entryTestIds.punchTitle}>
        {text(label)}
      </legend>
      <QelField
        name={type}
        label={label}
        value={`${currentType}`}
        options={offeredTypes.map((one) => [one, punchName(one) ?? `${one}`])}
        {...punchTestIds(groupProps, end, 'type')}
        onChange={(id) => edit.change({ [type]: Number(id) })}
      />
      <Day name={day} {...groupProps} />
      <TimeField
        {...edit.field(time)}
        label={`${textPrefix}.time`}
        preference={preference}
        earlierTime={earlierTime}
        fault={fault && fault !== 'time' ? textOfFault(fault) : undefined}
        required={!isOptional}
        {...punchTestIds(groupProps, end, 'time')}
      />
      <Note name={note} {...groupProps} />
      {!rules.entry && (
        <RowTool
          icon="cross-close"
          className="card-entry-clear"
          label={text(`${textPrefix}.clear`, text(label))}
          disabled={fields[time] === '' && fields[note] === ''}
          data-testid={entryTestIds.clearPunch}
          onClick={clear}
        />
      )}
      {end === 'out' && mayBeAtWork(fields, rules) && (
        <p className="card-entry-hint" data-testid={entryTestIds.notification}>
          {text(`${textPrefix}.atWork`)}
        </p>
      )}
    </fieldset>
  );
}

function Day({ name, edit, faults, ...place }: GroupProps & { name: 'inDay' | 'outDay' }) {
  const fault = faults[name];
  return (
    <QelField
      {...edit.field(name)}
      label={`${textPrefix}.day`}
      required
      error={textOfFault(fault ?? 'day')}
      isWrong={fault !== undefined}
      type="date"
      {...punchTestIds(place, name === 'inDay' ? 'in' : 'out', 'date')}
    />
  );
}

function Note({
  name,
  edit,
  faults,
  rules,
  noteRows,
  ...place
}: GroupProps & { name: 'inNote' | 'outNote' }) {
  const fault = faults[name];
  return (
    <QelField
      {...edit.field(name)}
      label={`${textPrefix}.note`}
      required={rules.isNoteRequired && name === 'inNote'}
      error={textOfFault(fault ?? 'note')}
      isWrong={fault !== undefined}
      className="card-entry-note"
      {...punchTestIds(place, name === 'inNote' ? 'in' : 'out', 'note')}
      // The time service doesn't accept line breaks.
      onChange={(typed) => edit.change({ [name]: typed.replaceAll('\n', ' ') })}
    >
      {(control) => (
        <>
          {noteRows ? (
            <textarea {...control} rows={noteRows} maxLength={longestNote} />
          ) : (
            <input {...control} maxLength={longestNote} />
          )}
          <ZrtCharcount slot="end" max={longestNote} />
        </>
      )}
    </QelField>
  );
}

const id = 'vandrel.app.time.timecarddetails.entry';

function Repeat({ edit, fields, faults }: GroupProps) {
  const text = useText<Key>();
  const [isOpen, setIsOpen] = useState(fields.repeat !== '');
  const fault = faults.repeat;
  const count = fault ? 0 : repeatedDays(fields.inDay, fields).length;
  return (
    <details
      className="card-entry-more"
      open={isOpen}
      onToggle={({ currentTarget }) => setIsOpen(currentTarget.open)}
    >
      <summary>{text(`${textPrefix}.more`)}</summary>
      <div className="card-entry-repeat">
        <QelField
          {...edit.field('repeat')}
          label={`${textPrefix}.repeat`}
          error={textOfFault(fault ?? 'repeat')}
          isWrong={fault !== undefined}
          autoId={`${id}.duplicate-days-error-message`}
        >
          {(control) => (
            <input
              {...control}
              inputMode="numeric"
              placeholder="0"
              data-testid={`${id}.duplicate-days`}
            />
          )}
        </QelField>
        <QelCheck
          {...edit.field('saturdays')}
          label={`${textPrefix}.saturdays`}
          autoId={`${id}.include-saturdays`}
        />
        <QelCheck
          {...edit.field('sundays')}
          label={`${textPrefix}.sundays`}
          autoId={`${id}.include-sundays`}
        />
        {count > 0 && <p role="status">{text(`${textPrefix}.repeated`, count + 1)}</p>}
      </div>
    </details>
  );
}
