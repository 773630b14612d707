import '../time-off.css';
import { type DayRange, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow } from '@vandrel/framework/errors';
import { isDayRange, QelDayRange } from '@vandrel/framework/kit/day-range';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { dayIn, durationIn, hoursKeypad } from '@vandrel/time/clock';
import { tell } from '@vandrel/time/notices';
import type { TimePreference, WallClock } from '@vandrel/time/records';
import { fullHours, type TimeOffBalance } from '@vandrel/time/time-off';
import { longestNote, noteCharacters } from '@vandrel/time/timesheets';
import { observer } from 'mobx-react-lite';
import type { RequestEditContext } from '../../tasks/task-context';
import { gone, noneIfRefused } from '../../tasks/task-kind';
import { type RequestedTimeOff, requestedTimeOff, standingDays } from '../../tasks/time-off-request';
import { timeOffRights } from '../host';
import type { Key } from '../texts/en';
import { readBalances } from './ledger';
import { offered } from './person';
import { hoursFault, latestTimeOff, longestTimeOff } from './reckoning';
import { TypeField } from './type-field';

const own = 'vandrel.app.time.admin.timeOff';

interface Entered {
  balances: readonly TimeOffBalance[];
  preference: TimePreference;
  type: string;
  days: DayRange;
  /** On average: one of the days may be half a day. */
  hours: string;
  note: string;
}

function rangeOf(starts: readonly (WallClock | undefined)[]): DayRange {
  const days = starts.flatMap((start) => (start ? dayIn(start) : [])).sort();
  return { from: days[0] ?? '', to: days.at(-1) ?? '' };
}

/** Whoever decides requests may see no balances: then the type of theirs stays. */
async function offeredTypes({ account, taskData, payTypeID, payTypeName }: RequestEditContext): Promise<readonly TimeOffBalance[]> {
  if (!timeOffRights(await account.access()).balances) return [{ PayTypeID: payTypeID, PayTypeName: payTypeName }];
  return readBalances({ account, userId: taskData.TaskTypeObject.affectedUserID ?? 0 });
}

async function open(context: RequestEditContext): Promise<Entered> {
  const { account, torDetails, payTypeID } = context;
  const [balances, preference] = await Promise.all([offeredTypes(context), account.preference()]);
  return {
    balances,
    preference,
    type: `${payTypeID}`,
    note: '',
    days: rangeOf(torDetails.map(({ startDateTime }) => startDateTime)),
    hours: fullHours(context.requestedSecondsPerDay, preference),
  };
}

/** As the service has it by now, unless it was decided or taken back meanwhile. */
async function readAnew({ account, taskData }: RequestEditContext): Promise<RequestedTimeOff | undefined> {
  const request = { timeOffRequestID: taskData.TaskTypeObject.timeOffRequestID ?? 0, customerId: taskData.CustomerID };
  return requestedTimeOff(await account.record('ADMIN.TIMEOFF.GET_REQUEST', request));
}

async function save({ type, days, hours, note }: Entered, { account, taskData }: RequestEditContext, areOtherHours: boolean) {
  await account.call('ADMIN.TIMEOFF.EDIT_REQUEST', {
    TimeOffRequestID: taskData.TaskTypeObject.timeOffRequestID ?? 0,
    PayTypeID: Number(type),
    MgrNotes: note.trim(),
    FromDate: days.from,
    ToDate: days.to,
    // Else each day stays as long as it is.
    ...(areOtherHours && { HoursPerDay: durationIn(hours)! / 3600 }),
  });
}

const editing = () => {
  let request: RequestedTimeOff | undefined;
  const edit: EditDrawer<Entered, RequestEditContext> = new EditDrawer({
    open,
    now: async (context) => {
      request = await readAnew(context).catch(noneIfRefused);
      if (!request) return undefined;
      const days = rangeOf(standingDays(request).map(({ StartDateTime }) => StartDateTime));
      const hours = fullHours(request.secondsPerDay, edit.value!.preference);
      return { ...edit.value!, type: `${request.PayTypeId}`, days, hours, note: '' };
    },
    save: async (entered, context) => {
      try {
        // The service would also change what a colleague has approved meanwhile.
        await offered(request ? save(entered, context, 'hours' in edit.known.changesIn(entered)) : Promise.reject(gone()));
      } finally {
        // Also where it is refused: its person may have canceled it meanwhile.
        tell('TIME_OFF_CHANGED', { userId: context.taskData.TaskTypeObject.affectedUserID ?? 0 });
        await context.onSaved().catch(logAndSwallow('The request was not loaded again.'));
      }
    },
    toast: `${own}.edit.done`,
  });
  return edit;
};

/** Changes what somebody has asked for, before it is decided. */
export const TAAEditTimeoffRequestDrawer = observer(function TAAEditTimeoffRequestDrawer() {
  const edit = useController(editing);
  const { value, context } = edit;
  return (
    <EditFrame
      edit={edit}
      title={`${own}.edit`}
      subtitle={context?.taskData.TaskTypeObject.affectedUserName}
      canSave={value && isDayRange(value.days, longestTimeOff)}
    >
      {({ balances, preference, hours, note }) => (
        <div className="days-off-drawer">
          <QelDayRange {...edit.field('days')} mostDays={longestTimeOff} latest={latestTimeOff(today())} autoId="timeOff.edit.days" />
          <TypeField {...edit.field('type')} balances={balances} preference={preference} autoId="timeOff.edit.type" />
          <QelFigureField
            {...edit.field('hours')}
            label={`${own}.hoursPerDay`}
            required
            read={(typed) => (hoursFault(typed) ? undefined : durationIn(typed, preference))}
            inputMode={hoursKeypad(preference)}
            error={`${own}.hoursFault.${hoursFault(hours) ?? 'missing'}` satisfies Key}
            autoId="timeOff.edit.hours"
          />
          <div className="days-off-counted">
            <QelField
              {...edit.field('note')}
              label={`${own}.edit.why`}
              required
              error={`${own}.${note.trim() ? 'noteWrong' : 'noteMissing'}` satisfies Key}
              autoId="timeOff.edit.note"
            >
              {(control) => <input {...control} maxLength={longestNote} pattern={noteCharacters} />}
            </QelField>
            <small aria-hidden="true">
              {note.length} / {longestNote}
            </small>
          </div>
        </div>
      )}
    </EditFrame>
  );
});
