import { type Day, today } from '@vandrel/core/day';
import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { Load } from '@vandrel/framework/load';
import { LocaleService } from '@vandrel/framework/locale';
import { measured } from '@vandrel/framework/measured';
import { INotificationService } from '@vandrel/framework/notifications';
import { isRefusal } from '@vandrel/framework/sent-once';
import { M3Service } from '@vandrel/framework/server-messages';
import { ToastFactory } from '@vandrel/framework/toasts';
import { isOfNobody, type TimeAccount } from '@vandrel/time/account';
import { dayIn, startOf } from '@vandrel/time/clock';
import { ApproveAllMessage } from '@vandrel/time/messages';
import { onNotice, tell } from '@vandrel/time/notices';
import { isActiveIn, type PayAdjustmentType } from '@vandrel/time/pay-adjustments';
import { companyDay, type DateNavigation, dateNavigation, isOpen, isWeek } from '@vandrel/time/periods';
import type { PayrollPolicy, TimePreference, TimeUser } from '@vandrel/time/records';
import {
  type ApprovalState,
  approvalOf,
  type CompTime,
  compTimeOf,
  idsToChange,
  type MissingPunchEntry,
  rangeOf,
  type TimeCardShift,
  type TimeRange,
} from '@vandrel/time/time-cards';
import type { TimesheetPreferences } from '@vandrel/time/timesheets';
import { makeAutoObservable, reaction, when } from 'mobx';
import { Editing } from '../timesheet/editing';
import { openDay } from './day-context';
import { gapsIn } from './proposed-punches';
import type { Key } from './texts/en';
import { timeCardAnalytics } from './time-card-analytics';
import { type Asked, type CardView, queryOf } from './time-card-query';

/** What is known of the range that the card shows. */
export interface ShownCard {
  view: CardView;
  range: TimeRange;
  preference: TimePreference;
  user: TimeUser;
  /** None where the range cannot be approved as a whole. */
  approval: ApprovalState | undefined;
  isOpen: boolean;
  adjustmentCount: number;
  /** All that the company has, for the names of older entries, and those that can be entered in the range. */
  adjustmentTypes: readonly PayAdjustmentType[];
  activeTypes: readonly PayAdjustmentType[];
  compTime: CompTime | undefined;
  policy: PayrollPolicy;
  /** None for those who only punch. */
  timesheet: TimesheetPreferences | undefined;
}

/** Whoever begins next week has no time yet. */
function noneIfUnknown(error: unknown) {
  if (isOfNobody(error)) return null;
  throw error;
}

const record = (what: string) => ({ category: 'TimeApp', tags: ['employee', `time card ${what}`] });

/** The time card of one person in one company. */
export class TimeCardController {
  readonly card = new Load(() => this.load(this.asked).catch(noneIfUnknown));
  /** Stays while the next range is on its way, or fails. */
  shown: ShownCard | undefined = undefined;
  isApproving = false;
  /** Another range is on its way: until it comes, the one before it stays in sight. */
  isMoving = false;
  readonly editing = new Editing();
  private isPresent = false;
  private asked: Asked;

  constructor(
    readonly account: TimeAccount,
    /** Opens as soon as it is there. */
    private toComplete?: Day,
  ) {
    this.asked = {
      navigation: dateNavigation.CURRENT,
      view: undefined,
      from: toComplete ? { start: toComplete, end: toComplete } : undefined,
    };
    makeAutoObservable(this, { card: false, account: false, editing: false }, { autoBind: true, deep: false });
  }

  connect() {
    void measured('Load [TimeApp TimeCard]', record('load'), this.card.run);
    return [
      reaction(() => this.card.state, this.show),
      onNotice('EMPLOYEE_HAS_PUNCHED', this.follow),
      onNotice('EMPLOYEE_HAS_TRAVELED', this.reload),
      this.card.end,
    ];
  }

  /** Where its service's messages show: when one comes, the page may have turned to another range, or to somebody else. */
  get messages(): string {
    return `app.time.timecard.error ${this.account.userGuid} ${this.shown?.range.start}`;
  }

  /** The one that was asked for, also while it is on its way. */
  get view(): CardView | undefined {
    return this.asked.view ?? this.shown?.view;
  }

  /** The range that is shown, after something in it has changed. */
  reload(): Promise<void> {
    return measured('Reload [TimeApp TimeCard]', record('reload'), () => this.card.again());
  }

  /** The other view begins with today, whatever was shown before. */
  turnTo(view: CardView) {
    if (view === this.view) return;
    if (this.shown) timeCardAnalytics.weekOrPeriodToggle({ ...this.shown, view });
    return this.ask({ navigation: dateNavigation.CURRENT, view, from: undefined }, view === 'week' ? 'Week' : 'Period');
  }
  move(navigation: DateNavigation) {
    if (!this.shown || this.isMoving) return;
    timeCardAnalytics.previousOrNextPressed(navigation, this.shown);
    const trigger = navigation === dateNavigation.PREVIOUS ? 'Previous' : 'Next';
    return this.ask({ navigation, view: this.view, from: this.shown.range }, trigger);
  }
  showToday() {
    if (!this.shown) return;
    timeCardAnalytics.navigateToCurrentDate(this.shown);
    return this.ask({ navigation: dateNavigation.CURRENT, view: this.view, from: undefined }, 'Current');
  }

  edit() {
    const { shown, isMoving, isApproving } = this;
    if (!shown?.timesheet || isMoving || isApproving) return;
    this.clearMessages();
    return this.editing.start(shown);
  }
  cancelEditing() {
    return this.shown && this.editing.cancel(this.shown);
  }
  /** Of a timesheet that was taken. */
  async showSubmitted(): Promise<void> {
    this.say('app.time.employee.timecard.timesheetSuccessfullySaved');
    // The clock, the days off and this card have other hours now.
    tell('EMPLOYEE_HAS_PUNCHED', undefined);
    tell('MY_PLANS_CHANGED', undefined);
    await when(() => this.card.state !== 'loading');
    this.editing.end();
  }
  /** What was typed cannot be kept. */
  showStored(): Promise<void> {
    this.editing.drop();
    return this.reload();
  }

  async approveAll(): Promise<void> {
    const { shown, messages } = this;
    if (!shown || this.isApproving || this.isMoving) return;
    this.clearMessages();
    this.setApproving(true);
    try {
      if (!(await this.isAcknowledged(shown.preference))) return;
      await measured('ApproveAllEndToEnd [TimeApp TimeCard]', record('approve all'), async () => {
        const answer = await measured('ApproveAll [TimeApp TimeCard]', record('approve all'), () => this.approve(shown.range.shifts, true));
        timeCardAnalytics.ApproveAllTimeCard(shown, answer ? 1 : 2);
        await this.settle('app.time.employee.timecard.approvalsubmittedtoast');
      });
    } catch (error) {
      timeCardAnalytics.ApproveAllTimeCard(shown, 0);
      const range = dates.period({ startDate: shown.range.start, endDate: shown.range.end });
      inject(M3Service).tellFailure(messages, error, [this.account.supportedName, range].filter(Boolean).join(', '));
      if (isRefusal(error)) await this.lookAgain();
    } finally {
      this.setApproving(false);
    }
  }

  /** For one day. A failure is the caller's to show. */
  async approveShifts(shifts: readonly TimeCardShift[], isApproved: boolean): Promise<void> {
    const toast: Key = `app.time.employee.timecard.${isApproved ? 'approvalsubmittedtoast' : 'unapprovalSaved'}`;
    const approval = measured('ApproveShifts [TimeApp TimeCard]', record('approve shifts'), () => this.approve(shifts, isApproved));
    const settled = approval.then(
      () => this.settle(toast),
      (error) => (isRefusal(error) ? this.lookAgain() : undefined),
    );
    void measured('ApproveDayEndToEnd [TimeApp TimeCard]', record('approve shifts'), () => settled);
    await approval;
  }

  /** A failure is the caller’s to show here, too: what was typed stays until it is saved. */
  async addMissingPunch(punches: MissingPunchEntry[]): Promise<void> {
    const saving = this.savePunches(punches);
    const settled = saving.then(
      () => when(() => this.card.state !== 'loading'),
      () => undefined,
    );
    void measured('MissingPunchEndToEnd [TimeApp TimeCard]', record('add missing punch'), () => settled);
    await saving;
  }

  private async savePunches(MissingPunches: MissingPunchEntry[]): Promise<void> {
    const missing = this.missingPunches;
    const send = () => this.account.call('EMPLOYEE.PUNCH.ADD_MISSING_PUNCH', { MissingPunches });
    try {
      await measured('AddMissingPunch [TimeApp TimeCard]', record('add missing punch'), send);
    } catch (error) {
      // Somebody else may have added it, or the answer was lost: the card tells.
      await this.lookAgain();
      if (isRefusal(error) || missing - this.missingPunches < MissingPunches.length) throw error;
    }
    const [first] = MissingPunches;
    const { text } = inject(LocaleService);
    const saved = text('app.time.employee.timecard.yourpunchsavedfor' satisfies Key, [
      dates.day(dayIn(first!.TransactionLocalDateTime), 'short'),
    ]);
    void inject(ToastFactory).showSimpleToast(saved, 'top center', 3000);
    // The clock has other hours now, and so has this card.
    tell('EMPLOYEE_HAS_PUNCHED', undefined);
  }

  private get missingPunches(): number {
    return gapsIn(this.shown?.range.shifts ?? []).length;
  }

  private show() {
    const { state, value } = this.card;
    if (state !== 'loading') this.isMoving = false;
    if (state === 'failed') timeCardAnalytics.TimeCardDisplayed('Fail');
    if (state !== 'loaded' || !value) return;
    this.shown = value;
    // Also after midnight: what is approved or submitted then stays in sight.
    this.asked = { navigation: dateNavigation.CURRENT, view: value.view, from: value.range };
    this.isPresent = value.range.start <= today() && today() <= value.range.end;
    timeCardAnalytics.TimeCardDisplayed('Success', value);
    this.editing.show(value);
    const lacking = value.range.days.find(({ day, state }) => day === this.toComplete && state === 'error');
    this.toComplete = undefined;
    if (lacking) openDay(lacking, value, this);
  }

  /** The first punch of a week or a pay period turns to it, for those who had the one before in sight as the present one. */
  private follow() {
    const isOver = this.isPresent && today() > this.shown!.range.end;
    if (isOver && !this.editing.isOn) this.asked = { ...this.asked, from: undefined };
    return this.reload();
  }

  private async ask(asked: Asked, trigger: string) {
    if (!(await this.editing.mayLeave(trigger))) return;
    this.editing.drop();
    this.clearMessages();
    this.moveTo(asked);
    await this.reload();
  }
  private clearMessages() {
    inject(M3Service).getRegisteredClearMessagesHandler(this.messages)?.();
  }
  private moveTo(asked: Asked) {
    this.asked = asked;
    this.isMoving = true;
  }

  /** What was refused may have been changed, or locked, meanwhile. */
  private lookAgain(): Promise<void> {
    this.account.forget('user');
    return this.reload();
  }
  private async settle(toast: Key) {
    this.say(toast);
    await this.reload();
  }
  /** To staff with the person's name: they may have turned to somebody else meanwhile. */
  private say(toast: Key) {
    const { supportedName } = this.account;
    const said = inject(LocaleService).text(toast);
    void inject(ToastFactory).showSimpleToast(supportedName ? `${supportedName}: ${said}` : said, 'top center', 3000);
  }
  private setApproving(isApproving: boolean) {
    this.isApproving = isApproving;
  }

  private async approve(shifts: readonly TimeCardShift[], NewStatus: boolean) {
    const TspRecordsToChangeApproval = idsToChange(shifts, NewStatus, await this.account.user());
    return this.account.call('EMPLOYEE.TIMECARD.APPROVE_SHIFTS', { TspRecordsToChangeApproval, NewStatus });
  }

  /** Companies may have their people confirm something first, in their own words. */
  private async isAcknowledged(preference: TimePreference): Promise<boolean> {
    const { TimeCardMessageEnabled, TimeCardMessage, TimeCardMessageButtonText, TimeCardApprovalMessage } = preference;
    if (!TimeCardMessageEnabled && !preference.TimeCardApprovalMessageEnabled) return true;
    const message = TimeCardMessageEnabled
      ? new ApproveAllMessage(
          TimeCardMessage || ('app.time.employee.timecard.ack.text' satisfies Key),
          TimeCardMessageButtonText || ('app.time.employee.timecard.ack.agree' satisfies Key),
        )
      : new ApproveAllMessage(TimeCardApprovalMessage ?? '');
    const { value } = await inject(INotificationService).displaySingleMessage({ message });
    return value === ApproveAllMessage.OK;
  }

  /** Today, at the company. */
  private async day(): Promise<Day> {
    const last = this.account.call('EMPLOYEE.STATUSBOARD.GET_EMPLOYEE_STATUS', {});
    return companyDay(await last.catch(logAndSwallow('The company’s clock is not known.')));
  }

  private async load(asked: Asked): Promise<ShownCard> {
    const { account } = this;
    const [preference, user, policy, features, { value: adjustmentTypes }, day] = await Promise.all([
      account.preference(),
      account.user(),
      account.policy(),
      account.features(),
      account.call('EMPLOYEE.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_TYPES', {}),
      asked.from ? undefined : this.day(),
    ]);
    const query = queryOf(asked, preference, policy, day);
    const [card, compTimePolicy, timesheet] = await Promise.all([
      account.call('EMPLOYEE.TIMECARD.GET_TIMECARDS', query),
      features.has('COMPTIME') ? account.call('EMPLOYEE.COMPTIME.GET_COMP_TIME_POLICY', {}) : undefined,
      account
        .call('EMPLOYEE.TIMESHEET.GET_TIMESHEET_PREFERENCES', {})
        .catch(logAndSwallow('It is not known whether the time card can be filled in by hand.')),
    ]);
    const range = rangeOf(card, preference.EmpGroupShiftsByTransactionDate);
    const { start, end, shifts } = range;
    const isRangeOpen = isOpen(end, user);
    const dates = { StartDate: startOf(start), EndDate: startOf(end) };
    const { value: requests } = compTimePolicy ? await account.call('EMPLOYEE.COMPTIME.GET_COMP_TIME_REQUESTS', dates) : { value: [] };
    const mayApprove = preference.TimeCardApprovalsEnabled && preference.TimeCardApprovalButtonEnabled && isRangeOpen;
    return {
      view: isWeek(query.DefaultPeriodType) ? 'week' : 'period',
      range,
      preference,
      user,
      approval: mayApprove ? approvalOf(shifts, user) : undefined,
      isOpen: isRangeOpen,
      adjustmentCount: card.PayAdjustments.length,
      adjustmentTypes,
      activeTypes: adjustmentTypes.filter((type) => isActiveIn(type, start, end)),
      compTime: compTimePolicy && compTimeOf(range, compTimePolicy, requests, isRangeOpen),
      policy,
      timesheet: isRangeOpen && (timesheet?.WorkTimeSheetSubmitEnabled || timesheet?.NonWorkTimeSheetSubmitEnabled) ? timesheet : undefined,
    };
  }
}
