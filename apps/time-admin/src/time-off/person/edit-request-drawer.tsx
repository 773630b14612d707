import '../time-off.css';
import { type DayRange, today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow } from '@vandrel/framework/errors';
import { isDayRange, QelDayRange } from '@vandrel/framework/kit/day-range';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { QelFigureField } from '@vandrel/framework/kit/figure-field';
import { useText } from '@vandrel/framework/locale';
import { dayIn, durationIn, hoursKeypad } from '@vandrel/time/clock';
import { tell } from '@vandrel/time/notices';
import type { TimePreference, WallClock } from '@vandrel/time/records';
import { fullHours, type TimeOffBalance } from '@vandrel/time/time-off';
import { longestNote, noteCharacters } from '@vandrel/time/timesheets';
import { observer } from 'mobx-react-lite';
import type { RequestEditContext } from '../../tasks/task-context';
import { gone } from '../../tasks/task-kind';
import { requestedTimeOff, standingDays } from '../../tasks/time-off-request';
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

async function save({ preference, type, days, hours, note }: Entered, context: RequestEditContext, changes: Partial<Entered>) {
  const { account, taskData, onSaved } = context;
  const { timeOffRequestID: TimeOffRequestID = 0, affectedUserID: userId = 0 } = taskData.TaskTypeObject;
  const change = async () => {
    const request = { timeOffRequestID: TimeOffRequestID, customerId: taskData.CustomerID };
    const now = requestedTimeOff(await account.record('ADMIN.TIMEOFF.GET_REQUEST', request));
    // The service would also change what a colleague has approved meanwhile.
    if (!now) throw gone();
    // Whoever doesn’t change them leaves its type and its days as they are by now, and each as long as it is.
    const PayTypeID = 'type' in changes ? Number(type) : now.PayTypeId;
    const { from: FromDate, to: ToDate } = 'days' in changes ? days : rangeOf(standingDays(now).map(({ StartDateTime }) => StartDateTime));
    const isChanged = 'hours' in changes && hours !== fullHours(now.secondsPerDay, preference);
    await account.call('ADMIN.TIMEOFF.EDIT_REQUEST', {
      TimeOffRequestID,
      PayTypeID,
      MgrNotes: note.trim(),
      FromDate,
      ToDate,
      ...(isChanged && { HoursPerDay: durationIn(hours)! / 3600 }),
    });
  };
  try {
    await offered(change());
  } finally {
    // Also where it is refused: its person may have canceled it meanwhile.
    tell('TIME_OFF_CHANGED', { userId });
    await onSaved().catch(logAndSwallow('The request was not loaded again.'));
  }
}

const editing = () => {
  const edit: EditDrawer<Entered, RequestEditContext> = new EditDrawer<Entered, RequestEditContext>({
    open,
    save: (entered, context) => save(entered, context, edit.known.changesIn(entered)),
    toast: `${own}.edit.done`,
  });
  return edit;
};

/** Changes what somebody has asked for, before it is decided. */
export const TAAEditTimeoffRequestDrawer = observer(function TAAEditTimeoffRequestDrawer() {
  const text = useText<Key>();
  const edit = useController(editing);
  const { value, context } = edit;
  return (
    <EditFrame
      edit={edit}
      title={text(`${own}.edit`)}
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
