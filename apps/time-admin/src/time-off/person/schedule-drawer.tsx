import '../time-off.css';
import { addDays, type Day, type DayRange, daysBetween, weekStart } from '@vandrel/core/day';
import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow, objection } from '@vandrel/framework/errors';
import { useDates } from '@vandrel/framework/kit/dates';
import { isValidDayRange } from '@vandrel/framework/kit/day-range';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { dayIn, orNaN, timeOfDay } from '@vandrel/time/clock';
import { sendNotice } from '@vandrel/time/notices';
import type { Seconds } from '@vandrel/time/records';
import { readShifts } from '@vandrel/time/shift-entry';
import {
  type PersonsTimeOffRequest,
  type TimeOffBalance,
  unlimitedBalance,
} from '@vandrel/time/time-off';
import { difference, pick } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { firstDayOfWeek } from '../../hub/periods';
import { NoteField } from '../../tasks/note-field';
import type { TimeOffPerson, TimeOffPersonDrawerContext } from '../environment';
import { Hours, hoursText } from '../hours';
import { readHolidays } from '../month-days';
import { measureTimeOffStep } from '../steps';
import type { Key } from '../texts/en';
import { DaysFields } from './days-fields';
import { drawerAnalytics, leaveTrackingOptions } from './drawer-analytics';
import { idempotentTimeOffSave, throwIfRefused } from './person';
import { readRequests } from './requests-tab';
import { ScheduledDays } from './scheduled-days';
import {
  type EnteredDays,
  itemsOf,
  latestTimeOffDay,
  maxTimeOffDays,
  type ScheduledDay,
  scheduledDaysOf,
  secondsOf,
} from './scheduled-hours';
import { TypeField } from './type-field';

const textPrefix = 'vandrel.app.time.admin.timeOff';

interface EnteredTimeOff extends EnteredDays {
  balances: readonly TimeOffBalance[];
  type: string;
  note: string;
}

const loadBalanceOn = async (
  { account, userId: TLRUserID }: TimeOffPerson,
  PayTypeID: number,
  AsOfDate: Day,
) => {
  const params = { TLRUserID, PayTypeID, AsOfDate };
  const { ProjectedBalance } = await account.call(
    'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_PROJECTED_TIME_OFF_BALANCES',
    params,
  );
  return orNaN(ProjectedBalance);
};

const typeNameOf = ({ balances, type }: EnteredTimeOff) =>
  balances.find(({ PayTypeID }) => PayTypeID === Number(type))?.PayTypeName ?? '';
const itemsIn = (entered: EnteredTimeOff) => itemsOf(scheduledDaysOf(entered));
/** Returns the first day with hours. */
const firstDayIn = (entered: EnteredTimeOff) => dayIn(itemsIn(entered)[0]!.TimeOffRequestedDate);

/** Returns the ids of the employee's requests on these days. */
const readRequestIds = async (person: TimeOffPerson, { from, to }: DayRange) => {
  const requests = await readRequests(person, { from, to: addDays(to, 1) });
  return requests.map(({ TimeOffRequestID }) => TimeOffRequestID);
};

const timeOffSaver = (person: TimeOffPerson) =>
  idempotentTimeOffSave<EnteredTimeOff, PersonsTimeOffRequest>(person, {
    send: async (entered, requestId) => {
      const AddTimeOffRequestsItem = itemsIn(entered);
      const PayTypeID = Number(entered.type);
      const params = {
        TLRUserId: person.userId,
        PayTypeID,
        MgrNotes: entered.note.trim(),
        AddTimeOffRequestsItem,
      };
      const operation = 'ADMIN.TIMEOFFADMIN.TIMEOFFREQUEST.SCHEDULE_TIME_OFF_REQUESTS';
      const answer = await measureTimeOffStep('schedule', (step) =>
        person.account.call(operation, params, { ...step, requestId }),
      );
      throwIfRefused(answer);
    },
    find: (entered) =>
      readRequests(person, { from: firstDayIn(entered), to: addDays(entered.to, 1) }),
    idOf: ({ TimeOffRequestID }) => TimeOffRequestID,
    isIt: ({ PayTypeName = '', StartDateTime }, entered) =>
      PayTypeName === typeNameOf(entered) &&
      StartDateTime?.startsWith(firstDayIn(entered)) === true,
  });

class Scheduling {
  readonly edit = new EditDrawer<EnteredTimeOff, TimeOffPersonDrawerContext>({
    open: ({ person }) => {
      this.saver = timeOffSaver(person);
      return this.open(person);
    },
    // Proposes a single day, as most time off lasts one day.
    proposed: ({ from }) => ({ to: from }),
    save: (value, { person }) => this.save(value, person),
    toast: `${textPrefix}.schedule.done`,
    ...leaveTrackingOptions(drawerAnalytics.schedule),
  });
  /** The balances on the first and on the last day, without the new time off. */
  readonly balances = new Load(async (type: number, { from, to }: DayRange) => {
    const { person } = this.edit.context!;
    const [first, last] = await Promise.all([
      loadBalanceOn(person, type, from),
      loadBalanceOn(person, type, to),
    ]);
    return { first, last };
  });
  /** The employee's shifts and holidays in the weeks of these days. */
  readonly plannedSchedule = new Load(async ({ from, to }: DayRange) => {
    const { account, userId } = this.edit.context!.person;
    const firstDay = await firstDayOfWeek(account).catch(
      logAndSwallow('The first day of the week is not known.'),
    );
    const weeks = { from: weekStart(from, firstDay), to: addDays(weekStart(to, firstDay), 6) };
    const [shifts, holidays] = await Promise.all([
      readShifts(account, [userId], weeks),
      readHolidays(account, { from, to }),
    ]);
    return { shifts, firstDay, holidays };
  });
  /** Time off that the employee already has on these days. */
  readonly existingRequestIds = new Load((days: DayRange) =>
    readRequestIds(this.edit.context!.person, days),
  );
  private saver: ReturnType<typeof timeOffSaver> | undefined = undefined;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.edit.connect(place);
    const daysArgument = (): [DayRange] | undefined => {
      const { value } = this.edit;
      const isValid = value && isValidDayRange(value, maxTimeOffDays);
      return isValid ? [pick(value, ['from', 'to'])] : undefined;
    };
    return [
      this.balances.startFor(() => {
        const type = this.edit.value?.type;
        const days = daysArgument();
        return type && days && [Number(type), ...days];
      }),
      this.plannedSchedule.startFor(daysArgument),
      this.existingRequestIds.startFor(daysArgument),
    ];
  }

  get days(): readonly ScheduledDay[] {
    const { value, context } = this.edit;
    if (!value || !isValidDayRange(value, maxTimeOffDays)) return [];
    return scheduledDaysOf(value, this.plannedSchedule.value, context!.person.preference);
  }
  /** The balance on the last day, after the new time off is subtracted. */
  get remaining(): Seconds | undefined {
    const { last } = this.balances.value ?? {};
    if (last === undefined || last === unlimitedBalance) return last;
    return last - secondsOf(this.days);
  }

  private async open({
    account,
    userId: TLRUserID,
    weid,
    today,
  }: TimeOffPerson): Promise<EnteredTimeOff> {
    drawerAnalytics.schedule.opened(weid);
    const { TimeOffBalances: balances = [], DefaultTimeOffStartTime = '' } =
      await measureTimeOffStep('openSchedule', (step) =>
        account.call(
          'ADMIN.TIMEOFFADMIN.TIMEOFFBALANCE.GET_TIME_OFF_BALANCES',
          { TLRUserID },
          step,
        ),
      );
    return {
      balances,
      type: balances.length === 1 ? `${balances[0]!.PayTypeID}` : '',
      from: today,
      to: today,
      hours: {},
      starts: {},
      usualStart: timeOfDay(DefaultTimeOffStartTime) || '09:00',
      note: '',
    };
  }

  /**
   * Rejects if a colleague has scheduled time off on these days since the drawer opened. If the
   * user saves again after that, both are kept.
   */
  private async checkIsStillFree(person: TimeOffPerson, days: DayRange): Promise<void> {
    const { existingRequestIds, saver } = this;
    if (saver!.isInDoubt) return;
    await existingRequestIds.settled();
    // If loading it has failed, the user hasn't seen any time off on these days.
    const seenRequests = existingRequestIds.value ?? [];
    const addedRequests = difference(await readRequestIds(person, days), seenRequests);
    if (addedRequests.length === 0) return;
    await existingRequestIds.reload();
    throw objection(`${textPrefix}.schedule.taken`);
  }

  private async save(entered: EnteredTimeOff, person: TimeOffPerson) {
    const { userId, weid, preference } = person;
    const { note, from, to } = entered;
    await this.checkIsStillFree(person, { from, to });
    const startingBalance = hoursText(this.balances.value?.first, preference);
    const endingBalance = hoursText(this.remaining, preference);
    const report = (isDone: boolean) =>
      drawerAnalytics.schedule.saved(weid, typeNameOf(entered), isDone, {
        timeSpan: `${daysBetween(from, to) + 1} Days`,
        105: `Note Included: ${note ? 'Yes' : 'No'}, ${note.length} Characters`,
        detail: `Starting Balance: ${startingBalance}, Ending Balance: ${endingBalance}`,
      });
    const hours = Object.fromEntries(this.days.map(({ day, hours }) => [day, hours]));
    await trackOutcome(this.saver!.save({ ...entered, hours }), report);
    sendNotice('TIME_OFF_CHANGED', { userId });
  }
}

export const ScheduleTimeOffDrawer = observer(function ScheduleTimeOffDrawer() {
  const scheduling = useController(() => new Scheduling());
  const { edit, days } = scheduling;
  return (
    <EditDrawerFrame
      edit={edit}
      title={`${textPrefix}.schedule`}
      subtitle={edit.context?.person.name}
      save={`${textPrefix}.schedule.submit`}
      canSave={itemsOf(days).length > 0}
    >
      {(value) => (
        <div className="days-off-drawer">
          <TypeField
            {...edit.field('type')}
            balances={value.balances}
            preference={edit.context!.person.preference}
            autoId="timeOff.schedule.type"
          />
          <DaysFields
            edit={edit}
            days={value}
            mostDays={maxTimeOffDays}
            latest={latestTimeOffDay(edit.context!.person.today)}
            testId="timeOff.schedule.days"
          />
          <ScheduledDays
            entered={value}
            days={days}
            preference={edit.context!.person.preference}
            onChange={edit.change}
          />
          <Balances scheduling={scheduling} />
          <NoteField {...edit.field('note')} label="vandrel.app.time.admin.tasks.yourNote" />
        </div>
      )}
    </EditDrawerFrame>
  );
});

const Balances = observer(function Balances({ scheduling }: { scheduling: Scheduling }) {
  const text = useText<Key>();
  const dates = useDates();
  const { balances, edit, days, remaining } = scheduling;
  const { type, from, to } = edit.value!;
  const { preference } = edit.context!.person;
  if (!type || days.length === 0) return null;
  return (
    <QelLoad load={balances}>
      {({ first }) => (
        <Facts align="end">
          <Fact label={text(`${textPrefix}.balanceOn`, dates.day(from, 'shortWeekday'))}>
            <Hours seconds={first} preference={preference} />
          </Fact>
          <Fact label={`${textPrefix}.scheduled`}>
            <Hours seconds={secondsOf(days)} preference={preference} />
          </Fact>
          <Fact label={text(`${textPrefix}.leftOn`, dates.day(to, 'shortWeekday'))} isTotal>
            <Hours seconds={remaining} preference={preference} />
          </Fact>
        </Facts>
      )}
    </QelLoad>
  );
});
