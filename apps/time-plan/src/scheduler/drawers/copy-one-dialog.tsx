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

type CopiedItem = { shift: ScheduleShift } | { row: CapacityRow; need: CapacityShift };
interface CopyDialogData {
  plan: Plan;
  copiedItem: CopiedItem;
}

/** Returns true if it was copied. */
export const openCopyDialog = async (plan: Plan, copiedItem: CopiedItem): Promise<boolean> =>
  (await openDialog(CopyOneDialog, { plan, copiedItem }, { width: 480 })) === true;

/** Returns the employee whose shift is copied. What a group needs has no owner. */
const ownerOf = ({ plan, copiedItem }: CopyDialogData): ScheduleEmployee | undefined =>
  'shift' in copiedItem
    ? plan.employeeList.find(({ UserID }) => UserID === copiedItem.shift.UserID)
    : undefined;

function copyForm({ data, hide }: DialogProps<CopyDialogData, boolean>) {
  const { plan, copiedItem } = data;
  const idempotentCopy = new IdempotentCopy();
  const owner = ownerOf(data);
  const people: readonly PickedPerson[] = owner ? [pickedOf(owner)] : [];
  return new EditForm({
    start: { day: '', people, withPeople: true },
    save: async ({ day, people, withPeople }) => {
      if ('need' in copiedItem)
        await plan.copyNeed(copiedItem.row, copiedItem.need, { day, withPeople }, idempotentCopy);
      else {
        const ids = people.map(({ id }) => Number(id));
        await plan.copyShift(copiedItem.shift, day, ids, idempotentCopy);
      }
      hide(true);
    },
    toast: ('need' in copiedItem ? `${prefix}.needDone` : `${prefix}.done`) satisfies Key,
  });
}

const CopyOneDialog = observer(function CopyOneDialog(props: DialogProps<CopyDialogData, boolean>) {
  const text = useText<Key | SchedulerKey>();
  const dates = useDates();
  const edit = useController(() => copyForm(props));
  const { plan, copiedItem } = props.data;
  const isNeed = 'need' in copiedItem;
  const { StartDateTime, EndDateTime } = isNeed ? copiedItem.need : copiedItem.shift;
  const owner = ownerOf(props.data);
  const name = isNeed ? copiedItem.row.Name : owner && nameOf(owner);
  const { day, people } = edit.value;

  const isForOwner = isNeed || people.some(({ id }) => id === `${copiedItem.shift.UserID}`);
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
