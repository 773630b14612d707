import './drawers.css';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { EditForm } from '@vandrel/framework/edit-form';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDialog } from '@vandrel/framework/kit/edit-dialog';
import { QelCheck } from '@vandrel/framework/kit/field';
import { PersonPicker, type PickedPerson } from '@vandrel/framework/kit/person-picker';
import { useText } from '@vandrel/framework/locale';
import type { CapacityShift } from '@vandrel/time/advanced';
import { dayIn, displayTimes } from '@vandrel/time/clock';
import type { ScheduleEmployee, ScheduleShift } from '@vandrel/time/schedule';
import { observer } from 'mobx-react-lite';
import { nameOf } from '../../schedule/person-line';
import { IdempotentCopy } from '../../shifts/idempotent-copy';
import type { Plan } from '../plan';
import type { CapacityRow } from '../plan-records';
import type { Key as SchedulerKey } from '../texts/en';
import { CopyDayField } from './copy-day-field';
import { faultOfCopy } from './copy-days';
import { pickedOf } from './people';
import type { Key } from './texts/en';

const prefix = 'vandrel.app.time.admin.scheduler.drawer.copy';

type Copied = { shift: ScheduleShift } | { row: CapacityRow; need: CapacityShift };
interface CopyDialogData {
  plan: Plan;
  copied: Copied;
}

/** Returns true if it was copied. */
export const openCopyDialog = async (plan: Plan, copied: Copied): Promise<boolean> =>
  (await openDialog(CopyOneDialog, { plan, copied }, { width: 480 })) === true;

/** Returns the employee whose shift is copied. What a group needs has no owner. */
const ownerOf = ({ plan, copied }: CopyDialogData): ScheduleEmployee | undefined =>
  'shift' in copied
    ? plan.employeeList.find(({ UserID }) => UserID === copied.shift.UserID)
    : undefined;

function copyForm({ data, hide }: DialogProps<CopyDialogData, boolean>) {
  const { plan, copied } = data;
  const once = new IdempotentCopy();
  const owner = ownerOf(data);
  const people: readonly PickedPerson[] = owner ? [pickedOf(owner)] : [];
  return new EditForm({
    start: { day: '', people, withPeople: true },
    save: async ({ day, people, withPeople }) => {
      if ('need' in copied) await plan.copyNeed(copied.row, copied.need, { day, withPeople }, once);
      else {
        const ids = people.map(({ id }) => Number(id));
        await plan.copyShift(copied.shift, day, ids, once);
      }
      hide(true);
    },
    toast: ('need' in copied ? `${prefix}.needDone` : `${prefix}.done`) satisfies Key,
  });
}

const CopyOneDialog = observer(function CopyOneDialog(props: DialogProps<CopyDialogData, boolean>) {
  const text = useText<Key | SchedulerKey>();
  const dates = useDates();
  const edit = useController(() => copyForm(props));
  const { plan, copied } = props.data;
  const isNeed = 'need' in copied;
  const { StartDateTime, EndDateTime } = isNeed ? copied.need : copied.shift;
  const owner = ownerOf(props.data);
  const name = isNeed ? copied.row.Name : owner && nameOf(owner);
  const { day, people } = edit.value;

  const isForOwner = isNeed || people.some(({ id }) => id === `${copied.shift.UserID}`);
  const fault = day
    ? faultOfCopy({ target: day, ownDay: dayIn(StartDateTime), isForOwner })
    : undefined;
  return (
    <EditDialog
      edit={edit}
      title={
        isNeed
          ? 'vandrel.app.time.admin.scheduler.copyNeed'
          : 'vandrel.app.time.admin.scheduler.copyOne'
      }
      save={`${prefix}.copy`}
      canSave={day !== '' && !fault && (isNeed || people.length > 0)}
      autoId="scheduler.copyShift"
      onCancel={props.cancel}
    >
      {() => (
        <div className="planned-form">
          <p>
            <strong>{name}</strong>
            <br />
            {dates.day(dayIn(StartDateTime), 'shortWeekday')},{' '}
            {displayTimes(StartDateTime, EndDateTime, plan.host.preference)}
          </p>
          <CopyDayField {...edit.field('day')} label={`${prefix}.day`} fault={fault} />
          {isNeed ? (
            <QelCheck {...edit.field('withPeople')} label={`${prefix}.withPeople`} />
          ) : (
            <div className="planned-choice">
              <span aria-hidden="true">{text(`${prefix}.people`)}</span>
              <PersonPicker
                {...edit.field('people')}
                multiple
                label={`${prefix}.people`}
                load={async () => plan.employeeList.map((one) => pickedOf(one))}
              />
            </div>
          )}
        </div>
      )}
    </EditDialog>
  );
});
