import '../time-off.css';
import { type DayRange, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow } from '@vandrel/framework/errors';
import { isValidDayRange, QelDayRange } from '@vandrel/framework/kit/day-range';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { dayIn, hoursInputMode, secondsIn } from '@vandrel/time/clock';
import { sendNotice } from '@vandrel/time/notices';
import type { TimePreference, WallClock } from '@vandrel/time/records';
import { hoursForInput, type TimeOffBalance } from '@vandrel/time/time-off';
import { longestNote, notePattern } from '@vandrel/time/timesheets';
import { observer } from 'mobx-react-lite';
import type { RequestEditDrawerContext } from '../../tasks/task-context';
import { taskGoneError, undefinedIfRefused } from '../../tasks/task-kind';
import {
  daysNotDenied,
  type RequestedTimeOff,
  withUndecidedDays,
} from '../../tasks/time-off-request';
import { timeOffRights } from '../environment';
import type { Key } from '../texts/en';
import { readBalances } from './ledger';
import { explainTimeOffRefusal } from './person';
import { hoursFault, latestTimeOffDay, maxTimeOffDays } from './scheduled-hours';
import { TypeField } from './type-field';

const textPrefix = 'vandrel.app.time.admin.timeOff';

interface Entered {
  balances: readonly TimeOffBalance[];
  preference: TimePreference;
  type: string;
  days: DayRange;
  /** The average hours per day, as one of the days may be half a day. */
  hours: string;
  note: string;
}

function rangeOf(starts: readonly (WallClock | undefined)[]): DayRange {
  const days = starts.flatMap((start) => (start ? dayIn(start) : [])).sort();
  return { from: days[0] ?? '', to: days.at(-1) ?? '' };
}

/**
 * Returns the types of time off to choose from. Some users may decide requests but not see
 * balances. They can't change the type.
 */
async function offeredTypes({
  account,
  taskData,
  payTypeID,
  payTypeName,
}: RequestEditDrawerContext): Promise<readonly TimeOffBalance[]> {
  const rights = timeOffRights(await account.access());
  if (!rights.canViewBalances) return [{ PayTypeID: payTypeID, PayTypeName: payTypeName }];
  return readBalances({ account, userId: taskData.TaskTypeObject.affectedUserID ?? 0 });
}

async function open(context: RequestEditDrawerContext): Promise<Entered> {
  const { account, torDetails, payTypeID } = context;
  const [balances, preference] = await Promise.all([offeredTypes(context), account.preference()]);
  return {
    balances,
    preference,
    type: `${payTypeID}`,
    note: '',
    days: rangeOf(torDetails.map(({ startDateTime }) => startDateTime)),
    hours: hoursForInput(context.requestedSecondsPerDay, preference),
  };
}

/**
 * Loads the request again. Resolves with `undefined` if it was decided or withdrawn in the
 * meantime.
 */
async function readRequestToDecide({
  account,
  taskData,
}: RequestEditDrawerContext): Promise<RequestedTimeOff | undefined> {
  const request = await account.record('ADMIN.TIMEOFF.GET_REQUEST', {
    timeOffRequestID: taskData.TaskTypeObject.timeOffRequestID ?? 0,
    customerId: taskData.CustomerID,
  });
  return withUndecidedDays(request);
}

async function save(
  { type, days, hours, note }: Entered,
  { account, taskData }: RequestEditDrawerContext,
  { hasNewHours }: { hasNewHours: boolean },
) {
  await account.call('ADMIN.TIMEOFF.EDIT_REQUEST', {
    TimeOffRequestID: taskData.TaskTypeObject.timeOffRequestID ?? 0,
    PayTypeID: Number(type),
    MgrNotes: note.trim(),
    FromDate: days.from,
    ToDate: days.to,
    // Without this field, each day keeps its hours.
    ...(hasNewHours && { HoursPerDay: secondsIn(hours)! / 3600 }),
  });
}

const editRequestDrawer = () => {
  let request: RequestedTimeOff | undefined;
  const edit: EditDrawer<Entered, RequestEditDrawerContext> = new EditDrawer({
    open,
    loadCurrent: async (context) => {
      request = await readRequestToDecide(context).catch(undefinedIfRefused);
      if (!request) return undefined;
      const days = rangeOf(daysNotDenied(request).map(({ StartDateTime }) => StartDateTime));
      const hours = hoursForInput(request.secondsPerDay, edit.value!.preference);
      return { ...edit.value!, type: `${request.PayTypeId}`, days, hours, note: '' };
    },
    save: async (entered, context) => {
      try {
        // Nothing is sent if the request is already decided, as the service would change it even
        // then.
        const saving = request
          ? save(entered, context, { hasNewHours: 'hours' in edit.knownRecord.changesIn(entered) })
          : Promise.reject(taskGoneError());
        await explainTimeOffRefusal(saving);
      } finally {
        // Other screens reload even after a refusal, as the employee may have withdrawn the
        // request.
        sendNotice('TIME_OFF_CHANGED', {
          userId: context.taskData.TaskTypeObject.affectedUserID ?? 0,
        });
        await context.onSaved().catch(logAndSwallow('The request was not loaded again.'));
      }
    },
    toast: `${textPrefix}.edit.done`,
  });
  return edit;
};

export const TAAEditTimeoffRequestDrawer = observer(function TAAEditTimeoffRequestDrawer() {
  const edit = useController(editRequestDrawer);
  const { value, context } = edit;
  return (
    <EditDrawerFrame
      edit={edit}
      title={`${textPrefix}.edit`}
      subtitle={context?.taskData.TaskTypeObject.affectedUserName}
      canSave={value && isValidDayRange(value.days, maxTimeOffDays)}
    >
      {({ balances, preference, hours, note }) => (
        <div className="days-off-drawer">
          <QelDayRange
            {...edit.field('days')}
            mostDays={maxTimeOffDays}
            latest={latestTimeOffDay(today())}
            autoId="timeOff.edit.days"
          />
          <TypeField
            {...edit.field('type')}
            balances={balances}
            preference={preference}
            autoId="timeOff.edit.type"
          />
          <QelFigureField
            {...edit.field('hours')}
            label={`${textPrefix}.hoursPerDay`}
            required
            read={(typed) => (hoursFault(typed) ? undefined : secondsIn(typed, preference))}
            inputMode={hoursInputMode(preference)}
            error={`${textPrefix}.hoursFault.${hoursFault(hours) ?? 'missing'}` satisfies Key}
            autoId="timeOff.edit.hours"
          />
          <div className="days-off-counted">
            <QelField
              {...edit.field('note')}
              label={`${textPrefix}.edit.why`}
              required
              error={`${textPrefix}.${note.trim() ? 'noteWrong' : 'noteMissing'}` satisfies Key}
              autoId="timeOff.edit.note"
            >
              {(control) => <input {...control} maxLength={longestNote} pattern={notePattern} />}
            </QelField>
            <small aria-hidden="true">
              {note.length} / {longestNote}
            </small>
          </div>
        </div>
      )}
    </EditDrawerFrame>
  );
});
