import type { Day } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { isRefusal, logAndSwallow, objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { translator } from '@vandrel/framework/locale';
import { measured } from '@vandrel/framework/measured';
import { agreed } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { RefreshingLoad, repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { toast } from '@vandrel/framework/toasts';
import { isUnknownUserError, type TimeAccount, undefinedIfMissing } from '@vandrel/time/account';
import { dayIn, dayStartWallClock } from '@vandrel/time/clock';
import { type DateNavigation, dateNavigation, entryFormats } from '@vandrel/time/codes';
import { ApproveAllMessage } from '@vandrel/time/messages';
import { onNotice, sendNotice } from '@vandrel/time/notices';
import { isActiveIn, type PayAdjustmentType } from '@vandrel/time/pay-adjustments';
import { isOpenDay, isWeekRange } from '@vandrel/time/periods';
import type { PayrollPolicy, TimePreference, TimeUser } from '@vandrel/time/records';
import {
  type ApprovalState,
  approvalIdsToChange,
  approvalOf,
  type CompTime,
  compTimeOf,
  type MissingPunchEntry,
  type TimeCardRange,
  type TimeCardShift,
  timeCardRangeOf,
} from '@vandrel/time/time-cards';
import type { TimesheetPreferences } from '@vandrel/time/timesheets';
import { isEqual } from 'es-toolkit';
import { reaction } from 'mobx';
import { openDay } from './day-context';
import { missingPunchesIn } from './proposed-punches';
import type { Key } from './texts/en';
import { timeCardAnalytics } from './time-card-analytics';
import { type CardView, queryOf, type TimeCardRangeRequest } from './time-card-query';
import { TimesheetEditing } from './timesheet-editing';

const textOf = translator<Key>();

/** All data of the shown range. */
export interface ShownCard {
  view: CardView;
  range: TimeCardRange;
  /** Today's date in the company's time zone. */
  today: Day;
  preference: TimePreference;
  user: TimeUser;
  /** Undefined if the range can't be approved as a whole. */
  approval: ApprovalState | undefined;
  isOpen: boolean;
  adjustmentCount: number;
  /**
   * `adjustmentTypes` has all types of the company, for the names of older entries. `activeTypes`
   * are those that can be entered in this range.
   */
  adjustmentTypes: readonly PayAdjustmentType[];
  activeTypes: readonly PayAdjustmentType[];
  compTime: CompTime | undefined;
  policy: PayrollPolicy | undefined;
  /** Undefined for employees who can't type their hours. */
  timesheet: TimesheetPreferences | undefined;
}

/** Employees who haven't started yet are unknown to the time service. They have no time card. */
function nullIfUnknownUser(error: unknown) {
  if (isUnknownUserError(error)) return null;
  throw error;
}

const minute = 60_000;
const record = (what: string) => ({ category: 'TimeApp', tags: ['employee', `time card ${what}`] });

/** Controls the time card of one employee in one company. */
export class TimeCardController {
  private readonly refreshing = new RefreshingLoad(
    () => this.load(this.request).catch(nullIfUnknownUser),
    minute,
  );
  readonly card = this.refreshing.load;
  /** The loaded range. It stays visible while the next one is loading, or if that fails. */
  shownCard: ShownCard | undefined = undefined;
  /** Approves the whole range. */
  readonly approving = new Action(
    () => this.approveAll(),
    () => ({ id: this.messageArea, about: this.about }),
  );
  /** True while another range is loading. The previous one stays visible. */
  isMoving = false;
  readonly editing = new TimesheetEditing();
  private request: TimeCardRangeRequest;
  /** True while the card is updated automatically, without a user's action. */
  private isRenewing = false;

  constructor(
    readonly account: TimeAccount,
    /** The day to open as soon as the card is loaded, if it has missing punches. */
    private dayToComplete?: Day,
  ) {
    this.request = {
      navigation: dateNavigation.CURRENT,
      view: undefined,
      from: dayToComplete ? { start: dayToComplete, end: dayToComplete } : undefined,
    };
    observed(this);
  }

  connect() {
    void measured('Load [TimeApp TimeCard]', record('load'), this.card.clearAndLoad);
    return [
      reaction(() => this.card.state, this.showLoaded),
      onNotice('EMPLOYEE_HAS_PUNCHED', this.reloadAfterPunch),
      onNotice('EMPLOYEE_HAS_TRAVELED', this.reload),
      onNotice('TIMESHEET_WANTED', this.openTimesheet),
      repeatWhileVisible(this.renew, minute),
      this.card.end,
    ];
  }

  /**
   * The id of the message area. It depends on the employee and the range, because the page may show
   * others by the time a message arrives.
   */
  get messageArea(): string {
    return `app.time.timecard.error ${this.account.userGuid} ${this.shownCard?.range.start}`;
  }
  /** The employee and the range, for messages that arrive after the user has left them. */
  get about(): string {
    const { start, end } = this.shownCard!.range;
    return [this.account.supportedName, dates.period({ startDate: start, endDate: end })]
      .filter(Boolean)
      .join(', ');
  }

  /** The requested view, even while it is loading. */
  get view(): CardView | undefined {
    return this.request.view ?? this.shownCard?.view;
  }

  reload(): Promise<void> {
    return measured('Reload [TimeApp TimeCard]', record('reload'), this.card.keepAndLoad);
  }

  /** Changing the view returns to today. */
  turnTo(view: CardView) {
    if (view === this.view) return;
    if (this.shownCard) timeCardAnalytics.changeView({ ...this.shownCard, view });
    return this.moveTo(
      { navigation: dateNavigation.CURRENT, view, from: undefined },
      view === 'week' ? 'Week' : 'Period',
    );
  }
  move(navigation: DateNavigation) {
    if (!this.shownCard || this.isMoving) return;
    timeCardAnalytics.turn(navigation, this.shownCard);
    const trigger = navigation === dateNavigation.PREVIOUS ? 'Previous' : 'Next';
    return this.moveTo({ navigation, view: this.view, from: this.shownCard.range }, trigger);
  }
  showToday() {
    if (!this.shownCard) return;
    timeCardAnalytics.turnToToday(this.shownCard);
    return this.moveTo(
      { navigation: dateNavigation.CURRENT, view: this.view, from: undefined },
      'Current',
    );
  }

  edit() {
    const { shownCard, isMoving, approving } = this;
    if (!shownCard?.timesheet || isMoving || approving.isRunning) return;
    this.clearMessages();
    return this.editing.start(shownCard);
  }
  /** Called from the clock. If the shown range can't be filled in, opens the current one. */
  private async openTimesheet() {
    await this.card.settled();
    if (!this.shownCard?.timesheet) await this.showToday();
    await this.edit();
  }
  cancelEditing() {
    return this.shownCard && this.editing.cancel(this.shownCard);
  }
  /** Called after a timesheet was saved. */
  async showSubmitted(): Promise<void> {
    this.showToast('app.time.employee.timecard.timesheetSuccessfullySaved');
    // The hours have changed, so the clock, the time off and this card have to be updated.
    sendNotice('EMPLOYEE_HAS_PUNCHED', undefined);
    sendNotice('MY_PLANS_CHANGED', undefined);
    await this.card.settled();
    this.editing.end();
  }
  /** Discards the user's input and loads the stored range. */
  showStored(): Promise<void> {
    this.editing.discardInput();
    return this.reload();
  }

  /** Approves the shifts of one day. The caller has to show errors. */
  approveShifts(
    shifts: readonly TimeCardShift[],
    { isApproved }: { isApproved: boolean },
  ): Promise<void> {
    const step = record('approve shifts');
    const approve = () => this.sendApproval(shifts, { isApproved });
    const doneText = isApproved ? 'approvalsubmittedtoast' : 'unapprovalSaved';
    return measured('ApproveDayEndToEnd [TimeApp TimeCard]', step, async () => {
      await measured('ApproveShifts [TimeApp TimeCard]', step, approve);
      // Otherwise the day would still show the old data if the user opened it again.
      await this.showDone(`app.time.employee.timecard.${doneText}`);
    });
  }

  /**
   * Adds missing punches. The caller has to show errors and keep the user's input until this
   * resolves.
   */
  addMissingPunch(MissingPunches: MissingPunchEntry[]): Promise<void> {
    const step = record('add missing punch');
    const shownCount = missingPunchesIn(this.shownCard?.range.shifts ?? []).length;
    const add = async () => {
      const shifts = await this.storedIn(this.shownCard!);
      // A manager may have added the punch meanwhile. Sending it again would create a second one.
      if (missingPunchesIn(shifts).length < shownCount)
        throw objection('app.time.employee.timecard.changed');
      await this.account.call('EMPLOYEE.PUNCH.ADD_MISSING_PUNCH', { MissingPunches });
    };
    return measured('MissingPunchEndToEnd [TimeApp TimeCard]', step, async () => {
      await this.sendChange(
        () => measured('AddMissingPunch [TimeApp TimeCard]', step, add),
        (shifts) => shownCount - missingPunchesIn(shifts).length >= MissingPunches.length,
      );
      const day = dates.day(dayIn(MissingPunches[0]!.TransactionLocalDateTime), 'short');
      this.showToast('app.time.employee.timecard.yourpunchsavedfor', day);
      // The hours have changed, so the clock and this card have to be updated.
      sendNotice('EMPLOYEE_HAS_PUNCHED', undefined);
      await this.card.settled();
    });
  }

  /** Loads the current shifts of a range, even if another range is shown. */
  async storedIn({
    view,
    range,
    preference,
    policy,
  }: Pick<ShownCard, 'view' | 'range' | 'preference' | 'policy'>) {
    const query = queryOf(
      { navigation: dateNavigation.CURRENT, view, from: range },
      preference,
      policy,
    );
    const card = await this.account.call('EMPLOYEE.TIMECARD.GET_TIMECARDS', query);
    return timeCardRangeOf(card).shifts;
  }

  private showLoaded() {
    const { state, value } = this.card;
    if (state !== 'loading') this.isMoving = false;
    if (state === 'failed') timeCardAnalytics.show('Fail', { view: this.view });
    if (state !== 'loaded' || !value) return;
    this.shownCard = value;
    // Keeps this range after midnight, so that users still see what they approve or submit.
    this.request = { navigation: dateNavigation.CURRENT, view: value.view, from: value.range };
    if (!this.isRenewing) timeCardAnalytics.show('Success', value);
    this.isRenewing = false;
    this.editing.showLoaded(value);
    const dayToOpen = value.range.days.find(({ day }) => day === this.dayToComplete);
    this.dayToComplete = undefined;
    if (dayToOpen?.state === 'error') openDay(dayToOpen, value, this);
  }

  /**
   * Updates the card regularly, because managers can approve it and add missing punches at any
   * time.
   */
  private renew() {
    const isBusy = this.isMoving || this.editing.isOn || this.approving.isRunning;
    if (this.card.state !== 'loaded' || isBusy) return;
    this.isRenewing = true;
    void this.refreshing.renew();
  }

  /**
   * The first punch of a new week or pay period moves the card there, if it showed the current
   * range before.
   */
  private reloadAfterPunch() {
    const { range, today } = this.shownCard ?? {};
    const isCurrentRange = range && range.start <= today! && today! <= range.end;
    if (isCurrentRange && !this.editing.isOn) this.request = { ...this.request, from: undefined };
    return this.reload();
  }

  private async moveTo(request: TimeCardRangeRequest, trigger: string) {
    const mayLeave = await this.editing.askToLeave(trigger);
    if (!mayLeave) return;
    this.editing.discardInput();
    this.clearMessages();
    this.setRequest(request);
    await this.reload();
  }
  private clearMessages() {
    inject(ServerMessageService).getRegisteredClearMessagesHandler(this.messageArea)?.();
  }
  private setRequest(request: TimeCardRangeRequest) {
    this.request = request;
    this.isMoving = true;
  }

  private async approveAll(): Promise<void> {
    const { shownCard } = this;
    if (!shownCard || this.isMoving) return;
    const isAcknowledged = await this.askToAcknowledge(shownCard.preference);
    if (!isAcknowledged) return;
    const step = record('approve all');
    await measured('ApproveAllEndToEnd [TimeApp TimeCard]', step, async () => {
      const approve = () => this.sendApproval(shownCard.range.shifts, { isApproved: true });
      let answer: unknown;
      try {
        answer = await measured('ApproveAll [TimeApp TimeCard]', step, approve);
      } catch (error) {
        timeCardAnalytics.approveAll(shownCard, 'Fail');
        throw error;
      }
      const result = answer === undefined ? 'Success with Errors' : 'Success';
      timeCardAnalytics.approveAll(shownCard, result);
      await this.showDone('app.time.employee.timecard.approvalsubmittedtoast');
    });
  }
  /** Returns the service's answer. Undefined if it was lost, although the approval was saved. */
  private async sendApproval(
    shifts: readonly TimeCardShift[],
    { isApproved }: { isApproved: boolean },
  ): Promise<unknown> {
    if (isApproved) await this.ensureUnchanged(shifts);
    const ids = approvalIdsToChange(shifts, isApproved, await this.account.user());
    let answer: unknown;
    const send = async () => {
      answer = await this.account.value('EMPLOYEE.TIMECARD.APPROVE_SHIFTS', {
        TspRecordsToChangeApproval: ids,
        NewStatus: isApproved,
      });
    };
    const isSaved = (storedShifts: readonly TimeCardShift[]) => {
      const sentShifts = storedShifts.filter((shift) => ids.includes(shift.TimeSlicePostID));
      return (
        sentShifts.length === ids.length &&
        sentShifts.every((shift) => shift.EmpApprovedDay === isApproved)
      );
    };
    await this.sendChange(send, isSaved);
    return answer;
  }

  /**
   * Throws if a manager has changed the hours meanwhile. Employees must not approve hours that they
   * haven't seen.
   */
  private async ensureUnchanged(shifts: readonly TimeCardShift[]): Promise<void> {
    const storedShifts = await this.storedIn(this.shownCard!);
    const storedHours = storedShifts.map(hoursOf);
    const isUnchanged = (shift: TimeCardShift) =>
      storedHours.some((hours) => isEqual(hours, hoursOf(shift)));
    if (shifts.every(isUnchanged)) return;
    await this.reload();
    throw objection('app.time.employee.timecard.changed');
  }

  /**
   * Sends a change. If the response is lost, checks on the card whether the change was saved. After
   * an error, loads the card again, because it may have been changed or locked.
   */
  private async sendChange(
    send: () => Promise<unknown>,
    isSaved: (storedShifts: readonly TimeCardShift[]) => boolean,
  ): Promise<void> {
    const card = this.shownCard!;
    const reloadAll = () => {
      this.account.forget('user');
      return this.reload();
    };
    try {
      await new IdempotentRequest().send(send, async () => {
        await reloadAll();
        return isSaved(await this.storedIn(card));
      });
    } catch (error) {
      if (isRefusal(error)) await reloadAll();
      throw error;
    }
  }
  private async showDone(text: Key) {
    this.showToast(text);
    await this.reload();
  }
  /**
   * For support staff, the message names the employee, because they may have moved on to another
   * one.
   */
  private showToast(text: Key, ...args: string[]) {
    const toastText = textOf(text, ...args);
    const { supportedName } = this.account;
    void toast(supportedName ? `${supportedName}: ${toastText}` : toastText, 3000);
  }

  /** Companies can require employees to confirm a text before they approve. */
  private async askToAcknowledge(preference: TimePreference): Promise<boolean> {
    const {
      TimeCardMessageEnabled,
      TimeCardMessage,
      TimeCardMessageButtonText,
      TimeCardApprovalMessage,
    } = preference;
    if (!TimeCardMessageEnabled && !preference.TimeCardApprovalMessageEnabled) return true;
    const text =
      (TimeCardMessageEnabled ? TimeCardMessage : TimeCardApprovalMessage) ||
      ('app.time.employee.timecard.ack.text' satisfies Key);
    const button = TimeCardMessageEnabled
      ? TimeCardMessageButtonText || ('app.time.employee.timecard.ack.agree' satisfies Key)
      : undefined;
    return agreed(new ApproveAllMessage(text, button));
  }

  private async load(request: TimeCardRangeRequest): Promise<ShownCard> {
    const { account } = this;
    const [preference, user, policy, features, adjustmentTypes = [], now] = await Promise.all([
      account.preference(),
      account.user(),
      account.policy().catch(undefinedIfMissing),
      account.features(),
      account.rows('EMPLOYEE.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_TYPES', {}).catch(undefinedIfMissing),
      account.now(),
    ]);
    const today = dayIn(now);
    const query = queryOf(request, preference, policy, today);
    const [card, compTimePolicy, timesheet] = await Promise.all([
      account.call('EMPLOYEE.TIMECARD.GET_TIMECARDS', query),
      features.has('COMPTIME')
        ? account.call('EMPLOYEE.COMPTIME.GET_COMP_TIME_POLICY', {}).catch(undefinedIfMissing)
        : undefined,
      account
        .call('EMPLOYEE.TIMESHEET.GET_TIMESHEET_PREFERENCES', {})
        .catch(logAndSwallow('It is not known whether the time card can be filled in by hand.')),
    ]);
    const range = timeCardRangeOf(card, preference.EmpGroupShiftsByTransactionDate);
    const { start, end, shifts } = range;
    const isRangeOpen = isOpenDay(end, user);
    const dates = { StartDate: dayStartWallClock(start), EndDate: dayStartWallClock(end) };
    const requests =
      compTimePolicy &&
      (await account
        .rows('EMPLOYEE.COMPTIME.GET_COMP_TIME_REQUESTS', dates)
        .catch(undefinedIfMissing));
    const mayApprove =
      preference.TimeCardApprovalsEnabled &&
      preference.TimeCardApprovalButtonEnabled &&
      isRangeOpen;
    return {
      view: isWeekRange(query.DefaultPeriodType) ? 'week' : 'period',
      range,
      today,
      preference,
      user,
      // An empty range has no approval status. "Approved" would suggest that nothing is left to do.
      approval: mayApprove && shifts.length > 0 ? approvalOf(shifts, user) : undefined,
      isOpen: isRangeOpen,
      adjustmentCount: (card.PayAdjustments ?? []).length,
      adjustmentTypes,
      activeTypes: adjustmentTypes.filter((type) => isActiveIn(type, start, end)),
      // If the requests couldn't be loaded, comp time is hidden. Otherwise it would look as if
      // nothing had been requested.
      compTime: requests && compTimeOf(range, compTimePolicy, requests, isRangeOpen),
      policy,
      timesheet: isRangeOpen ? timesheetSettingsOf(timesheet) : undefined,
    };
  }
}

/**
 * Returns the data that the employee approves. The length of a running shift is left out, because
 * it grows.
 */
const hoursOf = ({
  TimeSlicePostID,
  ActualDateTimeIn,
  ActualDateTimeOut,
  PayTypeID,
  TimeDurationSeconds,
}: TimeCardShift) => [
  TimeSlicePostID,
  ActualDateTimeIn,
  ActualDateTimeOut,
  PayTypeID,
  ActualDateTimeOut && TimeDurationSeconds,
];

/**
 * Returns the settings of the timesheet. Undefined if the employee can't type hours. By default,
 * they enter start and end times.
 */
function timesheetSettingsOf({
  EntryFormatType,
  ActionSection = '',
  ...timesheet
}: Partial<TimesheetPreferences> = {}): TimesheetPreferences | undefined {
  const canFillTimesheet =
    timesheet.WorkTimeSheetSubmitEnabled || timesheet.NonWorkTimeSheetSubmitEnabled;
  if (!canFillTimesheet) return undefined;
  const isKnownFormat =
    EntryFormatType === entryFormats.HOURSENTRY || EntryFormatType === entryFormats.HOURSSTART;
  return {
    ...timesheet,
    EntryFormatType: isKnownFormat ? EntryFormatType : entryFormats.STARTSTOP,
    ActionSection,
  };
}
