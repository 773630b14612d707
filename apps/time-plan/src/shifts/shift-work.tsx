import type { EditedField } from '@vandrel/framework/edit-form';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { dayIn } from '@vandrel/time/clock';
import type { ScheduleShift } from '@vandrel/time/schedule';
import {
  SegmentsEditor,
  type SegmentsEditorProps,
  ShiftBookingFields,
} from '@vandrel/time/segments-editor';
import type { ShiftEntry } from '@vandrel/time/shift-entry';
import { ShiftNote } from './shift-note';
import { type ShiftRules, shiftHoursOf, unitEndOf } from './shift-rules';

interface ShiftWorkProps
  extends Pick<SegmentsEditorProps, 'onAdd' | 'onRemove' | 'onBookingChange' | 'addTransferId'> {
  shift: ShiftEntry;
  rules: ShiftRules;
  /** The stored shift. Undefined for a new one. */
  storedShift: ScheduleShift | undefined;
  note: EditedField<'note', string>;
  onChange(fields: Partial<ShiftEntry>): void;
}

/**
 * The fields below the times of a shift: work details, meals, breaks, transfers and the note. Has
 * to be inside a `QelForm`.
 */
export function ShiftWork({
  shift,
  rules,
  storedShift,
  note,
  onChange,
  onAdd,
  onRemove,
  onBookingChange,
  addTransferId,
}: ShiftWorkProps) {
  const dates = useDates();
  const { levels, preference, policyOf } = rules;
  const { paid, unpaid } = shiftHoursOf(shift, rules, storedShift);
  const unitEnd = unitEndOf(shift, levels);
  return (
    <>
      <Facts>
        <Fact label="vandrel.app.time.admin.shift.paid">{paid}</Fact>
        <Fact label="vandrel.app.time.admin.shift.unpaid">{unpaid}</Fact>
      </Facts>
      <ShiftBookingFields
        levels={levels}
        preference={preference}
        autoId="shift"
        details={shift.details}
        onChange={(details) => onChange({ details })}
        onBookingChange={onBookingChange}
      />
      {unitEnd && (
        <QelAlert
          status="ERROR"
          text="vandrel.app.time.admin.shift.unitEnded"
          args={[dates.day(dayIn(unitEnd))]}
        />
      )}
      <SegmentsEditor
        shift={shift}
        policyOf={policyOf}
        preference={preference}
        levels={levels}
        nameOf={(day) => dates.day(day, 'shortWeekday')}
        addTransferId={addTransferId}
        onChange={onChange}
        onAdd={onAdd}
        onRemove={onRemove}
        onBookingChange={onBookingChange}
      />
      <ShiftNote {...note} label="vandrel.app.time.admin.shift.note" />
    </>
  );
}
