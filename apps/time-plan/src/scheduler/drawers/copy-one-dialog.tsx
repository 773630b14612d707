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
import type { ScheduleShift } from '@vandrel/time/schedule';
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

const own = 'vandrel.app.time.admin.scheduler.drawer.copy';

type Copied = { shift: ScheduleShift } | { row: CapacityRow; need: CapacityShift };
interface Data {
  plan: Plan;
  what: Copied;
}

/** Returns true if it was copied. */
export const openCopyDialog = async (plan: Plan, what: Copied): Promise<boolean> =>
  (await openDialog(CopyOneDialog, { plan, what }, { width: 480 })) === true;

function copying({ data: { plan, what }, hide }: DialogProps<Data, boolean>) {
  const once = new IdempotentCopy();
  const owner = plan.employeeList.filter(({ UserID }) => 'shift' in what && UserID === what.shift.UserID);
  const people: readonly PickedPerson[] = owner.map((one) => pickedOf(one));
  return new EditForm({
    start: { day: '', people, withPeople: true },
    save: async ({ day, people, withPeople }) => {
      if ('need' in what) await plan.copyNeed(what.row, what.need, day, withPeople, once);
      else {
        const ids = people.map(({ id }) => Number(id));
        await plan.copyShift(what.shift, day, ids, once);
      }
      hide(true);
    },
    toast: ('need' in what ? `${own}.needDone` : `${own}.done`) satisfies Key,
  });
}

const CopyOneDialog = observer(function CopyOneDialog(props: DialogProps<Data, boolean>) {
  const text = useText<Key | SchedulerKey>();
  const dates = useDates();
  const edit = useController(() => copying(props));
  const { plan, what } = props.data;
  const isNeed = 'need' in what;
  const { StartDateTime, EndDateTime } = isNeed ? what.need : what.shift;
  const owner = isNeed ? undefined : plan.employeeList.find(({ UserID }) => UserID === what.shift.UserID);
  const name = isNeed ? what.row.Name : owner && nameOf(owner);
  const { day, people } = edit.value;
  const isOwn = isNeed || people.some(({ id }) => id === `${what.shift.UserID}`);
  const fault = day ? faultOfCopy(day, dayIn(StartDateTime), isOwn) : undefined;
  return (
    <EditDialog
      edit={edit}
      title={isNeed ? 'vandrel.app.time.admin.scheduler.copyNeed' : 'vandrel.app.time.admin.scheduler.copyOne'}
      save={`${own}.copy`}
      canSave={day !== '' && !fault && (isNeed || people.length > 0)}
      autoId="scheduler.copyShift"
      onCancel={props.cancel}
    >
      {() => (
        <div className="planned-form">
          <p>
            <strong>{name}</strong>
            <br />
            {dates.day(dayIn(StartDateTime), 'shortWeekday')}, {displayTimes(StartDateTime, EndDateTime, plan.host.preference)}
          </p>
          <CopyDayField {...edit.field('day')} label={`${own}.day`} fault={fault} />
          {isNeed ? (
            <QelCheck {...edit.field('withPeople')} label={`${own}.withPeople`} />
          ) : (
            <div className="planned-choice">
              <span aria-hidden="true">{text(`${own}.people`)}</span>
              <PersonPicker
                {...edit.field('people')}
                multiple
                label={`${own}.people`}
                load={async () => plan.employeeList.map((one) => pickedOf(one))}
              />
            </div>
          )}
        </div>
      )}
    </EditDialog>
  );
});
