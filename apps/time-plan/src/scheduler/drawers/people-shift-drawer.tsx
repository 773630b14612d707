import './drawers.css';
import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { nameOf } from '../../schedule/person-line';
import { availabilityAlert } from '../../shifts/alerts';
import { ShiftWork } from '../../shifts/shift-work';
import { PeopleShiftEditing } from './people-shift-editing';
import { PlannedTimesFields } from './planned-times';
import { ShiftDrawerMenu } from './shift-drawer-menu';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.admin.scheduler.drawer';

export const TAAAddEditPeopleShiftDrawer = observer(function TAAAddEditPeopleShiftDrawer() {
  const shift = useController(() => new PeopleShiftEditing());
  const { edit, isNew } = shift;
  return (
    <EditDrawerFrame
      edit={edit}
      title={isNew ? `${own}.addShift` : `${own}.editShift`}
      canSave={shift.canSave}
      actions={!isNew && edit.value && <ShiftDrawerMenu editing={shift} />}
    >
      {() => <Fields shift={shift} />}
    </EditDrawerFrame>
  );
});

const Fields = observer(function Fields({ shift: controller }: { shift: PeopleShiftEditing }) {
  const text = useText<Key>();
  const { edit, rules, person, shift, before, isNew, rights } = controller;
  const { plan } = edit.context!;
  const people = plan.employeeList.map((one) => ({
    id: one.UserID,
    displayName: nameOf(one),
    secondaryText: one.EmpIdentifier && `ID ${one.EmpIdentifier}`,
  }));
  return (
    <div className="planned-form">
      <Alerts shift={controller} />
      <div className="planned-choice">
        <span aria-hidden="true">{text(`${own}.employee`)}</span>
        <QelOptionSelector
          name="employee"
          header={`${own}.employee`}
          options={people}
          value={people.filter(({ id }) => id === person?.UserID)}
          // Giving a shift to another employee removes it from one and adds it to the other, so it needs both rights.
          disabled={!isNew && !(rights.add && rights.delete)}
          onApply={([chosen]) => chosen && edit.change({ userId: Number(chosen.id) })}
        />
      </div>
      <PlannedTimesFields isLong times={edit.value!} preference={rules.preference} onChange={edit.change} />
      <ShiftWork
        shift={shift!}
        rules={rules}
        before={before}
        note={edit.field('note')}
        addTransferId="add-edit-people-shift-add-transfer-button"
        onChange={edit.change}
      />
    </div>
  );
});

const Alerts = observer(function Alerts({ shift }: { shift: PeopleShiftEditing }) {
  const text = useText<Key>();
  const { edit, person, availability, conflicts, isRebooked, rules } = shift;
  const found = person && availabilityAlert(edit.value!.startDay, person, availability, rules.preference);
  const name = standardFormatName(person?.FirstName, person?.LastName);
  const timeOff = conflicts.map(([payTypeName, conflictCount]) =>
    conflictCount > 1 ? text(`${own}.timeOffCount`, payTypeName, conflictCount) : payTypeName,
  );
  return (
    <>
      {timeOff.length > 0 && <QelAlert status="WARNING" text={`${own}.timeOff`} args={[name, timeOff.join(', ')]} />}
      {isRebooked && <QelAlert status="WARNING" text={`${own}.rebooked`} args={[name]} />}
      {found && (
        <QelAlert status={found.type === 'NONE' ? 'WARNING' : 'INFORMATION'} header={found.header} text={found.text} args={found.args} />
      )}
    </>
  );
});
