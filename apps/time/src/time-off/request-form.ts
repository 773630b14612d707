import { addDays, type Day } from '@vandrel/core/day';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { UserCancellationError } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { measured } from '@vandrel/framework/measured';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import type { TimeAccount } from '@vandrel/time/account';
import { timeIn, timeOfDay } from '@vandrel/time/clock';
import type { Seconds } from '@vandrel/time/records';
import type { TimeOffPolicyDetail } from '@vandrel/time/time-off';
import { sumBy } from 'es-toolkit';
import { messagesOf, timeOffAnalytics } from './analytics';
import { IdempotentTimeOffRequest } from './idempotent-time-off-request';
import { canBeRequested, type OwnTimeOff, type TimeOffData, tellOfChange } from './own-time-off';
import {
  forbids,
  isRange,
  loadDays,
  longestRequest,
  type Objection,
  objectionsTo,
  type PlannedDay,
  secondsOf,
} from './requested-days';

interface TimeOffFormContext {
  timeOff: OwnTimeOff;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.PTOSubmitRequestDrawer': TimeOffFormContext;
  }
}

/** The fields of the form. Hours and times of a day are only set if the user has changed them. */
interface Entered {
  type: string;
  from: Day;
  to: Day;
  note: string;
  [ofDay: `hours ${Day}` | `start ${Day}`]: string | undefined;
}
export interface RequestedDay extends PlannedDay {
  seconds: Seconds;
}

/** A new request for days off, with the remaining balance. */
export class TimeOffForm {
  timeOffData: TimeOffData | undefined = undefined;
  readonly edit = new EditDrawer<Entered, TimeOffFormContext>({
    open: async ({ timeOff }) => this.begin(timeOff, await timeOff.settled()),
    // Most requests are for one day, so the last day follows the first one.
    proposed: ({ from }) => ({ to: from }),
    save: (entered) => this.send(entered),
    toast: 'app.time.off.ask.sent',
    onLeave: ({ cause, wasDirty }) => {
      if (!wasDirty || cause === 'saved') return;
      this.request?.giveUp();
      timeOffAnalytics.leaveForm();
    },
  });
  readonly plan = new Load((from: Day, to: Day) =>
    loadDays(this.account, this.timeOffData!, from, to),
  );
  /** The balance at the end of the first day and of the last day, without this request. */
  readonly startingBalance = new Load((type: number, day: Day) => this.balanceOn(type, day));
  readonly endingBalance = new Load((type: number, day: Day) => this.balanceOn(type, day));
  private request: IdempotentTimeOffRequest | undefined;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    this.edit.connect(place);
    const startBalance = (load: TimeOffForm['startingBalance'], end: 'from' | 'to') =>
      load.startFor(() => {
        const { type } = this;
        const isBalanceShown = type && !type.HideBalanceOnEmpTOR && this.hasRange;
        return isBalanceShown && [type.PayTypeID, this.edit.value![end]];
      });
    return [
      this.plan.startFor(() => this.hasRange && [this.edit.value!.from, this.edit.value!.to]),
      startBalance(this.startingBalance, 'from'),
      startBalance(this.endingBalance, 'to'),
    ];
  }

  get types(): TimeOffPolicyDetail[] {
    return this.timeOffData?.policy.TimeOffPolicyDetails.filter(canBeRequested) ?? [];
  }
  get type(): TimeOffPolicyDetail | undefined {
    return this.types.find(({ PayTypeID }) => `${PayTypeID}` === this.edit.value?.type);
  }
  get hasRange(): boolean {
    const { from = '', to = '' } = this.edit.value ?? {};
    return isRange(from, to);
  }
  /** Without a limit, the field would accept years with six digits. */
  get lastDay(): Day {
    const { from = '' } = this.edit.value ?? {};
    return isRange(from, from) ? addDays(from, longestRequest - 1) : '9999-12-31';
  }
  /** Undefined until the data about these days is loaded. */
  get days(): readonly RequestedDay[] | undefined {
    const { value } = this.edit;
    if (!this.hasRange || this.plan.state !== 'loaded') return undefined;
    return this.plan.value!.map((day) => ({
      ...day,
      seconds: secondsOf(day, value![`hours ${day.day}`]),
    }));
  }
  get total(): Seconds {
    return sumBy(this.days ?? [], ({ seconds }) => seconds);
  }
  get objections(): readonly Objection[] {
    if (!this.days || !this.type) return [];
    // On blackout days, no hours can be entered.
    if (this.days.every(({ noHoursReason }) => noHoursReason === 'blackout'))
      return [{ kind: 'blackout' }];
    const { state, value } = this.endingBalance;
    const balance = state === 'loaded' ? value : undefined;
    const { today } = this.timeOffData!;
    return objectionsTo({ days: this.days, balance, today }, this.type);
  }
  get canSend(): boolean {
    return this.type !== undefined && this.days !== undefined && !this.objections.some(forbids);
  }

  private get account(): TimeAccount {
    return this.edit.context!.timeOff.account;
  }
  private balanceOn(PayTypeID: number, AsOfDate: Day): Promise<Seconds | undefined> {
    return this.account.value('EMPLOYEE.PTO.GET_PROJECTED_TIME_OFF_BALANCE', {
      PayTypeID,
      AsOfDate,
    });
  }

  private begin(timeOff: OwnTimeOff, timeOffData: TimeOffData): Entered {
    this.request = new IdempotentTimeOffRequest(timeOff, 'daysOff');
    this.timeOffData = timeOffData;
    const { types } = this;
    const type = types.length === 1 ? `${types[0]!.PayTypeID}` : '';
    return { type, from: '', to: '', note: '' };
  }

  private async send(entered: Entered): Promise<void> {
    if (!this.canSend) throw new UserCancellationError('There is nothing to send yet.');
    const days = this.days!.filter(({ seconds }) => seconds > 0);
    const usualStart = timeOfDay(this.timeOffData!.policy.DefaultTimeOffStartTime);
    const items = days.map(({ day, start, seconds }) => {
      const time = timeIn(entered[`start ${day}`] ?? start) ?? usualStart;
      // The date and time as in the calendar. They don't depend on the browser's time zone.
      return {
        RequestedDate: `${day}T${time}:00.000Z`,
        HoursPerDay: seconds / 3600,
        PayTypeID: this.type!.PayTypeID,
      };
    });
    const isKept = days.every(({ seconds, usualSeconds }) => seconds === usualSeconds);
    const name = this.type!.PayType?.PayTypeName ?? '';
    try {
      const record = { category: 'TimeApp', tags: ['employee', 'time off request'] };
      await measured('Submit Request [TimeApp TimeOff]', record, () =>
        this.request!.send(entered.note.trim(), items),
      );
    } catch (error) {
      timeOffAnalytics.send(name, days.length, 'Fail', messagesOf(error), isKept);
      throw error;
    }
    timeOffAnalytics.send(name, days.length, 'Success', [], isKept);
    tellOfChange();
  }
}
