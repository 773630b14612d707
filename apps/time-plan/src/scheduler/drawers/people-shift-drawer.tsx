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

const prefix = 'vandrel.app.time.admin.scheduler.drawer';

export const TAAAddEditPeopleShiftDrawer = observer(function TAAAddEditPeopleShiftDrawer() {
  const editing = useController(() => new PeopleShiftEditing());
  const { edit, isNew } = editing;
  return (
    <EditDrawerFrame
      edit={edit}
      title={isNew ? `${prefix}.addShift` : `${prefix}.editShift`}
      canSave={editing.canSave}
      actions={!isNew && edit.value && <ShiftDrawerMenu editing={editing} />}
    >
      {() => <Fields editing={editing} />}
    </EditDrawerFrame>
  );
});

const Fields = observer(function Fields({ editing }: { editing: PeopleShiftEditing }) {
  const text = useText<Key>();
  const { edit, rules, person, shift, storedShift, isNew, rights } = editing;
  const { plan } = edit.context!;
  const people = plan.employeeList.map((one) => ({
    id: one.UserID,
    displayName: nameOf(one),
    secondaryText: one.EmpIdentifier && `ID ${one.EmpIdentifier}`,
  }));
  // Giving a shift to another employee removes it from one and adds it to the other, so it needs
  // both rights.
  const canChooseEmployee = isNew || (rights.add && rights.delete);
  return (
    <div className="planned-form">
      <Alerts editing={editing} />
      <div className="planned-choice">
        <span aria-hidden="true">{text(`${prefix}.employee`)}</span>
        <QelOptionSelector
          name="employee"
          header={`${prefix}.employee`}
          options={people}
          value={people.filter(({ id }) => id === person?.UserID)}
          disabled={!canChooseEmployee}
          onApply={([chosen]) => chosen && edit.change({ userId: Number(chosen.id) })}
        />
      </div>
      <PlannedTimesFields
        isLong
        times={edit.value!}
        preference={rules.preference}
        onChange={edit.change}
      />
      <ShiftWork
        shift={shift!}
        rules={rules}
        storedShift={storedShift}
        note={edit.field('note')}
        addTransferId="add-edit-people-shift-add-transfer-button"
        onChange={edit.change}
      />
    </div>
  );
});

const Alerts = observer(function Alerts({ editing }: { editing: PeopleShiftEditing }) {
  const text = useText<Key>();
  const { edit, person, availability, timeOffCounts, isRebooked, rules } = editing;
  const alert =
    person && availabilityAlert(edit.value!.startDay, person, availability, rules.preference);
  const name = standardFormatName(person?.FirstName, person?.LastName);
  const timeOff = Object.entries(timeOffCounts).map(([payTypeName, count]) =>
    count > 1 ? text(`${prefix}.timeOffCount`, payTypeName, count) : payTypeName,
  );
  return (
    <>
      {timeOff.length > 0 && (
        <QelAlert status="WARNING" text={`${prefix}.timeOff`} args={[name, timeOff.join(', ')]} />
      )}
      {isRebooked && <QelAlert status="WARNING" text={`${prefix}.rebooked`} args={[name]} />}
      {alert && (
        <QelAlert
          status={alert.type === 'NONE' ? 'WARNING' : 'INFORMATION'}
          header={alert.header}
          text={alert.text}
          args={alert.args}
        />
      )}
    </>
  );
});
