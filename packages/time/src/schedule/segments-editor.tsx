import './segments-editor.css';
import { type Day, daysBetween, daysFrom } from '@vandrel/core/day';
import { afterPaint } from '@vandrel/framework/after-paint';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { displayTime } from '../clock/clock';
import { jobCostingLevel, laborDistributionLevel } from '../codes/codes';
import type { LaborLevels } from '../labor-levels/labor-levels';
import { WorkDetailsFields } from '../labor-levels/work-details-fields';
import type { TimePreference, WorkDetails } from '../records/records';
import type { Key } from '../texts/en';
import { TimeField } from '../time-field/time-field';
import {
  bookedAsUsual,
  type EditedSegments,
  type EditedShift,
  earliestStartOf,
  isBooked,
  lastsDays,
  type MealOrBreak,
  mealFault,
  newMeal,
  newTransfer,
  type SegmentFault,
  type SegmentPolicyCallback,
  type Transfer,
  transferFault,
  withStart,
} from './segments';

export interface SegmentsEditorProps {
  shift: EditedShift<any>;
  policyOf: SegmentPolicyCallback;
  preference: TimePreference | undefined;
  levels: LaborLevels | undefined;
  /** Returns the label of a day, for shifts that last several days. */
  nameOf(day: Day): string;
  addTransferId?: string;
  onChange(segments: Partial<EditedSegments<any>>): void;
  /** Called when a segment is added. `onRemove` is called when one is removed. */
  onAdd?(kind: SegmentKind): void;
  onRemove?(kind: SegmentKind): void;
  /** Called when the user chooses another unit, job or labor assignment. */
  onBookingChange?(details: Partial<WorkDetails>): void;
}
export type SegmentKind = 'meal' | 'break' | 'transfer';

const textPrefix = 'vandrel.app.time.shared.shift';
const kindOf = ({ isBreak }: MealOrBreak) => (isBreak ? 'break' : 'meal');

/** True if there is more than one unit, job or labor assignment to choose from. */
export const hasChoice = (levels: LaborLevels | undefined): levels is LaborLevels =>
  levels !== undefined &&
  (levels.units.length > 1 ||
    levels.choices(jobCostingLevel, '').length > 1 ||
    levels.choices(laborDistributionLevel, '').length > 1);

/** Fields for the meals, breaks and transfers of a shift. Must be inside a `QelForm`. */
export function SegmentsEditor(props: SegmentsEditorProps) {
  const {
    shift,
    levels,
    addTransferId = 'taa-admin-schedule-shift-add-transfer',
    onChange,
    onAdd,
    onRemove,
  } = props;
  const text = useText<Key>();
  const { meals, transfers } = shift;
  const canTransfer = hasChoice(levels);
  const add = (kind: SegmentKind) => {
    onAdd?.(kind);
    if (kind === 'transfer') onChange({ transfers: [...transfers, newTransfer(transfers)] });
    else onChange({ meals: [...meals, newMeal(meals, { isBreak: kind === 'break' })] });
  };
  const removeMeal = (index: number) => {
    onRemove?.(kindOf(meals[index]!));
    onChange({ meals: meals.toSpliced(index, 1) });
  };
  const removeTransfer = (index: number) => {
    onRemove?.('transfer');
    onChange({ transfers: transfers.toSpliced(index, 1) });
  };
  return (
    <>
      <section className="time-segments">
        <h3>{text(`${textPrefix}.segments`)}</h3>
        {meals.map((meal, index) => (
          <Segment
            key={meal.id}
            name={text(`${textPrefix}.${kindOf(meal)}`)}
            isNew={meal.start === ''}
            onRemove={() => removeMeal(index)}
          >
            <MealFields
              {...props}
              meal={meal}
              onChange={(changed) => onChange({ meals: meals.with(index, changed) })}
            />
          </Segment>
        ))}
        <div className="time-segment-adds">
          <AddButton text={`${textPrefix}.addMeal`} onClick={() => add('meal')} />
          <AddButton text={`${textPrefix}.addBreak`} onClick={() => add('break')} />
        </div>
      </section>
      {(canTransfer || transfers.length > 0) && (
        <section className="time-segments">
          <h3>{text(`${textPrefix}.transfers`)}</h3>
          {transfers.length > 0 && <p>{text(`${textPrefix}.transfersHint`)}</p>}
          {transfers.map((transfer, index) => (
            <Segment
              key={transfer.id}
              name={text(`${textPrefix}.transfer`)}
              isNew={transfer.start === ''}
              onRemove={() => removeTransfer(index)}
            >
              <TransferFields
                {...props}
                transfer={transfer}
                onChange={(changed) => onChange({ transfers: transfers.with(index, changed) })}
              />
            </Segment>
          ))}
          {canTransfer && (
            <div className="time-segment-adds" id={addTransferId}>
              <AddButton text={`${textPrefix}.addTransfer`} onClick={() => add('transfer')} />
            </div>
          )}
        </section>
      )}
    </>
  );
}

const AddButton = ({ text, onClick }: { text: Key; onClick(): void }) => (
  <QelButton kind="tertiary" size="small" icon="cross-plus" text={text} onClick={onClick} />
);

/** The fields of one segment. A new one gets the focus. */
function Segment({
  name,
  isNew,
  onRemove,
  children,
}: {
  name: string;
  isNew: boolean;
  onRemove(): void;
  children: ReactNode;
}) {
  const text = useText<Key>();
  const place = useRef<HTMLFieldSetElement>(null);
  const wasNew = useRef(isNew);
  useEffect(() => {
    if (!wasNew.current) return;
    // The fields render later than this component. Only then can they get the focus and be scrolled
    // to.
    void afterPaint().then(() => {
      place.current?.querySelector('input')?.focus({ preventScroll: true });
      place.current?.scrollIntoView({ block: 'center' });
    });
  }, []);
  const remove = () => {
    // The pressed button disappears, so the focus moves to the first "add" button.
    place
      .current!.closest('.time-segments')
      ?.querySelector<HTMLElement>('.time-segment-adds > *')
      ?.focus();
    onRemove();
  };
  return (
    <fieldset ref={place} className="time-segment">
      <legend>{name}</legend>
      {children}
      <span className="time-segment-remove">
        <IconButton
          icon="cross-close"
          label={text(`${textPrefix}.remove`, name)}
          onClick={remove}
        />
      </span>
    </fieldset>
  );
}

type Fields<More> = Omit<SegmentsEditorProps, 'onChange'> & More;

function MealFields({
  meal,
  onChange,
  ...props
}: Fields<{ meal: MealOrBreak; onChange(meal: MealOrBreak): void }>) {
  const { shift, policyOf, preference, levels } = props;
  const text = useText<Key>();
  /** Once the user has typed an end, a new start doesn't change it any more. */
  const isEndTyped = useRef(false);
  const fault = mealFault(shift, meal, policyOf);
  const faultTextOf = (field: SegmentFault['field']) => {
    if (fault?.field !== field) return undefined;
    if (fault.kind !== 'tooEarly') return text(faultTexts[fault.kind]);
    return text(
      `${textPrefix}.tooEarly`,
      displayTime(earliestStartOf(shift, meal, policyOf), preference),
    );
  };
  const name = `meal.${meal.id}`;
  return (
    <>
      <TimeField
        name={`${name}.start`}
        label={`${textPrefix}.start`}
        value={meal.start}
        preference={preference}
        earlierTime={shift.start}
        required
        fault={faultTextOf('start')}
        onChange={(start) => {
          const changed = isEndTyped.current
            ? { ...meal, start }
            : withStart(shift, meal, start, policyOf);
          onChange(changed);
        }}
      />
      <TimeField
        name={`${name}.end`}
        label={`${textPrefix}.end`}
        value={meal.end}
        preference={preference}
        earlierTime={meal.start}
        required
        fault={faultTextOf('end')}
        onChange={(end) => {
          isEndTyped.current = true;
          onChange({ ...meal, end });
        }}
      />
      <DayField
        {...props}
        name={name}
        day={meal.day}
        onChange={(day) => onChange({ ...meal, day })}
      />
      {hasChoice(levels) && (
        <OtherBookingFields
          {...props}
          autoId={name}
          details={meal.details}
          onChange={(details) => onChange({ ...meal, details })}
        />
      )}
    </>
  );
}

function TransferFields({
  transfer,
  onChange,
  ...props
}: Fields<{ transfer: Transfer; onChange(transfer: Transfer): void }>) {
  const { shift, preference } = props;
  const fault = transferFault(shift, transfer);
  const name = `transfer.${transfer.id}`;
  return (
    <>
      <TimeField
        name={`${name}.start`}
        label={`${textPrefix}.start`}
        value={transfer.start}
        preference={preference}
        earlierTime={shift.start}
        required
        fault={fault && fault.kind !== 'tooEarly' ? faultTexts[fault.kind] : undefined}
        onChange={(start) => onChange({ ...transfer, start })}
      />
      <DayField
        {...props}
        name={name}
        day={transfer.day}
        onChange={(day) => onChange({ ...transfer, day })}
      />
      <ShiftBookingFields
        {...props}
        autoId={name}
        details={transfer.details}
        onChange={(details) => onChange({ ...transfer, details })}
      />
    </>
  );
}

const faultTexts = {
  overlaps: 'app.time.shared.thatTimeOverlapsPickAnother',
  empty: 'vandrel.app.time.shared.employee.availability.reversed',
  outside: `${textPrefix}.outside`,
} as const satisfies Record<Exclude<SegmentFault['kind'], 'tooEarly'>, Key>;

/** Selects the day of a segment, in a shift that lasts several days. */
function DayField({
  shift,
  nameOf,
  name,
  day,
  onChange,
}: Fields<{ name: string; day: number; onChange(day: number): void }>) {
  if (!lastsDays(shift)) return null;
  const days = daysFrom(shift.startDay, shift.endDay);
  return (
    <QelField
      className="time-segment-day"
      name={`${name}.day`}
      label={`${textPrefix}.day`}
      value={`${day}`}
      options={days.map((one) => [daysBetween(shift.startDay, one), nameOf(one)])}
      onChange={(chosen) => onChange(Number(chosen))}
    />
  );
}

interface ShiftBookingFieldsProps
  extends Pick<SegmentsEditorProps, 'levels' | 'preference' | 'onBookingChange'> {
  autoId: string;
  details: WorkDetails;
  onChange(details: WorkDetails): void;
}

/** Fields for what a shift or a part of it is booked on. Empty if there is nothing to choose. */
export function ShiftBookingFields({
  levels,
  preference,
  autoId,
  details,
  onChange,
  onBookingChange,
}: ShiftBookingFieldsProps) {
  const text = useText<Key>();
  if (!hasChoice(levels)) return null;
  return (
    <WorkDetailsFields
      levels={levels}
      details={details}
      preference={preference}
      usualLabel={text(`${textPrefix}.usual`)}
      openLabel={text(`${textPrefix}.home`)}
      autoId={autoId}
      onChange={(chosen) => {
        onBookingChange?.(chosen);
        onChange({ ...details, ...chosen });
      }}
    />
  );
}

/** A meal is booked like its shift, unless the user chooses something else here. */
function OtherBookingFields(props: ShiftBookingFieldsProps) {
  const [isElsewhere, setIsElsewhere] = useState(() => isBooked(props.details));
  const change = (next: boolean) => {
    setIsElsewhere(next);
    if (!next) props.onChange(bookedAsUsual);
  };
  return (
    <>
      <QelCheck
        name={`${props.autoId}.elsewhere`}
        label={`${textPrefix}.elsewhere`}
        value={isElsewhere}
        onChange={change}
      />
      {isElsewhere && <ShiftBookingFields {...props} />}
    </>
  );
}
