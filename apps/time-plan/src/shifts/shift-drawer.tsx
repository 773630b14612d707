import './shifts.css';
import { lastNameFirst } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { DayField } from '@vandrel/framework/kit/day-field';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelFlyout, QelFlyoutRow } from '@vandrel/framework/kit/flyout';
import { useText } from '@vandrel/framework/locale';
import { isTime } from '@vandrel/time/clock';
import { shiftMinutesOf } from '@vandrel/time/segments';
import type { SegmentKind } from '@vandrel/time/segments-editor';
import { TimeField } from '@vandrel/time/time-field';
import { observer } from 'mobx-react-lite';
import { availabilityAlert, conflictAlert } from './alerts';
import { shiftAnalytics } from './shift-analytics';
import { type ShiftDrawerFields, ShiftEditing } from './shift-editing';
import { ShiftWork } from './shift-work';
import type { Key } from './texts/en';

export const ScheduleShiftDrawer = observer(function ScheduleShiftDrawer() {
  const shift = useController(() => new ShiftEditing());
  const { edit, isEdit } = shift;
  const { FirstName = '', LastName = '' } = edit.context?.selectedUser ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={`vandrel.app.time.admin.shift.${isEdit ? 'edit' : 'add'}` satisfies Key}
      subtitle={lastNameFirst(LastName, FirstName)}
      canSave={edit.value && shift.canSave}
      actions={isEdit && edit.value && <Options shift={shift} rights={edit.value.rights} />}
    >
      {() => <Fields shift={shift} />}
    </EditDrawerFrame>
  );
});

function Options({ shift, rights }: { shift: ShiftEditing; rights: ShiftDrawerFields['rights'] }) {
  const text = useText<Key>();
  const options = text('vandrel.app.time.admin.shift.options');
  const days = text('vandrel.app.time.admin.shift.copyDays');
  const people = text('vandrel.app.time.admin.shift.copyPeople');
  if (!rights.add && !rights.delete) return null;
  return (
    <QelFlyout
      launcher={options}
      header={options}
      onOpen={() => shiftAnalytics.openOptions(options)}
    >
      {rights.add && <QelFlyoutRow text={days} onClick={() => shift.copy('days', days)} />}
      {rights.add && <QelFlyoutRow text={people} onClick={() => shift.copy('people', people)} />}
      {rights.delete && (
        <QelFlyoutRow
          text="vandrel.app.time.admin.shift.delete"
          onClick={() => void shift.remove()}
        />
      )}
    </QelFlyout>
  );
}

const Fields = observer(function Fields({ shift }: { shift: ShiftEditing }) {
  const { edit, isEdit } = shift;
  const value = edit.value!;
  const reportAdded = (kind: SegmentKind) => {
    if (kind === 'transfer') shiftAnalytics.addTransfer(isEdit);
    else shiftAnalytics.addBreak({ isEdit, isBreak: kind === 'break' });
  };
  const reportRemoved = (kind: SegmentKind) => {
    if (kind === 'transfer') shiftAnalytics.removeTransfer(isEdit);
    else shiftAnalytics.removeBreak({ isEdit, isBreak: kind === 'break' });
  };
  const reportLevel = (changed: object) => {
    const [level] = Object.keys(changed);
    shiftAnalytics.changeLevel(isEdit, levelNames[level!] ?? '');
  };
  return (
    <div className="shift-form">
      <Alerts shift={shift} />
      {(['start', 'end'] as const).map((end) => {
        const day = `${end}Day` as const;
        const isReversed =
          end === 'end' && isTime(value.start) && isTime(value.end) && !shiftMinutesOf(value);
        return (
          <div key={end} className="shift-times">
            <DayField
              {...edit.field(day)}
              label={`vandrel.app.time.admin.shift.${end}Day` satisfies Key}
              required
            />
            <TimeField
              {...edit.field(end)}
              label={`vandrel.app.time.admin.shift.${end}` satisfies Key}
              preference={value.preference}
              earlierTime={end === 'end' ? value.start : undefined}
              required
              fault={isReversed ? 'vandrel.app.time.admin.shift.reversed' : undefined}
            />
          </div>
        );
      })}
      <ShiftWork
        shift={value}
        rules={value}
        storedShift={shift.storedShift}
        note={edit.field('note')}
        onChange={edit.change}
        onAdd={reportAdded}
        onRemove={reportRemoved}
        onBookingChange={reportLevel}
      />
    </div>
  );
});

/** The names in the firm's statistics. */
const levelNames: Record<string, string> = {
  LaborLevelDetailID: 'Org Unit',
  JobCostingDetailID: 'Job Costing',
  LaborDistributionDetailID: 'Labor Distribution',
};

const Alerts = observer(function Alerts({ shift: { edit, storedShift } }: { shift: ShiftEditing }) {
  const { availabilities, conflicts, selectedUser } = edit.context!;
  const { startDay, preference } = edit.value!;
  const conflict = conflictAlert(storedShift, conflicts);
  const availability = availabilityAlert(
    startDay,
    selectedUser,
    availabilities?.get(selectedUser.UserID),
    preference,
  );
  return (
    <>
      {conflict && <QelAlert status="WARNING" text={conflict.text} args={conflict.args} />}
      {availability && (
        <QelAlert
          status={availability.type === 'NONE' ? 'WARNING' : 'INFORMATION'}
          header={availability.header}
          text={availability.text}
          args={availability.args}
        />
      )}
    </>
  );
});
