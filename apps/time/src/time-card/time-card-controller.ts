import { today, weekStart } from '@vandrel/core/day';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { Load } from '@vandrel/framework/load';
import { LocaleService } from '@vandrel/framework/locale';
import { measured } from '@vandrel/framework/measured';
import { INotificationService } from '@vandrel/framework/notifications';
import { M3Service } from '@vandrel/framework/server-messages';
import { ToastFactory } from '@vandrel/framework/toasts';
import { type TimeAccount, TimeRefusal } from '@vandrel/time/account';
import { dayIn, startOf } from '@vandrel/time/clock';
import { statusCodes } from '@vandrel/time/codes';
import { ApproveAllMessage } from '@vandrel/time/messages';
import { onNotice, tell } from '@vandrel/time/notices';
import type { TimeCardQuery } from '@vandrel/time/operations';
import { isActiveIn, type PayAdjustmentType } from '@vandrel/time/pay-adjustments';
import { type DateNavigation, dateNavigation, defaultRanges, isOpen, isWeek } from '@vandrel/time/periods';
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
import { makeAutoObservable, reaction } from 'mobx';
import type { Key } from './texts/en';
import { timeCardAnalytics } from './time-card-analytics';

export type CardView = 'week' | 'period';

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
}

/** Which range to show: another one, or the same once more. */
interface Asked {
  navigation: DateNavigation;
  /** Before the first one, as the company has set it. */
  view: CardView | undefined;
  /** From where: the range that was shown, or today. */
  from: Pick<TimeRange, 'start' | 'end'> | undefined;
}

/** Whoever begins next week has no time yet. */
function noneIfUnknown(error: unknown) {
  if (error instanceof TimeRefusal && error.statusCode === statusCodes.USER_NOT_FOUND) return null;
  throw error;
}

const record = (what: string) => ({ category: 'TimeApp', tags: ['employee', `time card ${what}`] });

/** The time card of one person in one company. */
export class TimeCardController {
  readonly card = new Load(() => this.load(this.asked).catch(noneIfUnknown));
  /** Where its service's messages show. */
  readonly messages = 'app.time.timecard.error';
  /** Stays while the next range is on its way, or fails. */
  shown: ShownCard | undefined = undefined;
  isApproving = false;
  /** Another range is on its way: until it comes, the one before it stays in sight. */
  isMoving = false;
  private asked: Asked = { navigation: dateNavigation.CURRENT, view: undefined, from: undefined };

  constructor(readonly account: TimeAccount) {
    makeAutoObservable(this, { card: false, messages: false, account: false }, { autoBind: true, deep: false });
  }

  connect() {
    void measured('Load [TimeApp TimeCard]', record('load'), this.card.run);
    return [reaction(() => this.card.state, this.show), onNotice('EMPLOYEE_HAS_PUNCHED', this.reload), this.card.end];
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
    if (this.shown) timeCardAnalytics.weekOrPeriodToggle({ ...this.shown, view });
    return this.ask({ navigation: dateNavigation.CURRENT, view, from: undefined });
  }
  move(navigation: DateNavigation) {
    if (!this.shown || this.isMoving) return;
    timeCardAnalytics.previousOrNextPressed(navigation, this.shown);
    return this.ask({ navigation, view: this.view, from: this.shown.range });
  }
  showToday() {
    if (!this.shown) return;
    timeCardAnalytics.navigateToCurrentDate(this.shown);
    return this.ask({ navigation: dateNavigation.CURRENT, view: this.view, from: undefined });
  }

  async approveAll(): Promise<void> {
    const { shown } = this;
    if (!shown || this.isApproving || this.isMoving) return;
    inject(M3Service).getRegisteredClearMessagesHandler(this.messages)?.();
    this.setApproving(true);
    try {
      if (!(await this.isAcknowledged(shown.preference))) return;
      const answer = await measured('ApproveAll [TimeApp TimeCard]', record('approve all'), () => this.approve(shown.range.shifts, true));
      timeCardAnalytics.ApproveAllTimeCard(shown, answer ? 1 : 2);
      await this.settle('app.time.employee.timecard.approvalsubmittedtoast');
    } catch (error) {
      timeCardAnalytics.ApproveAllTimeCard(shown, 0);
      inject(M3Service).showFailure(this.messages, error);
    } finally {
      this.setApproving(false);
    }
  }

  /** For one day. A failure is the caller's to show. */
  async approveShifts(shifts: readonly TimeCardShift[], isApproved: boolean): Promise<void> {
    await this.approve(shifts, isApproved);
    void this.settle(`app.time.employee.timecard.${isApproved ? 'approvalsubmittedtoast' : 'unapprovalSaved'}`);
  }

  /** A failure is the caller’s to show here, too: what was typed stays until it is saved. */
  async addMissingPunch(MissingPunches: MissingPunchEntry[]): Promise<void> {
    const send = () => this.account.call('EMPLOYEE.PUNCH.ADD_MISSING_PUNCH', { MissingPunches });
    await measured('AddMissingPunch [TimeApp TimeCard]', record('add missing punch'), send);
    const [first] = MissingPunches;
    const { text } = inject(LocaleService);
    const saved = text('app.time.employee.timecard.yourpunchsavedfor' satisfies Key, [
      dates.day(dayIn(first!.TransactionLocalDateTime), 'short'),
    ]);
    void inject(ToastFactory).showSimpleToast(saved, 'top center', 3000);
    // The clock has other hours now, and so has this card.
    tell('EMPLOYEE_HAS_PUNCHED', undefined);
  }

  private show() {
    const { state, value } = this.card;
    if (state !== 'loading') this.isMoving = false;
    if (state === 'failed') timeCardAnalytics.TimeCardDisplayed('Fail');
    if (state !== 'loaded' || !value) return;
    this.shown = value;
    timeCardAnalytics.TimeCardDisplayed('Success', value);
  }

  private ask(asked: Asked) {
    this.asked = asked;
    this.isMoving = true;
    return this.reload();
  }

  private async settle(toast: Key) {
    void inject(ToastFactory).showSimpleToast(toast, 'top center', 3000);
    await this.reload();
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

  private async load(asked: Asked): Promise<ShownCard> {
    const { account } = this;
    const [preference, user, policy, features, { value: adjustmentTypes }] = await Promise.all([
      account.preference(),
      account.user(),
      account.policy(),
      account.features(),
      account.call('EMPLOYEE.PAYADJUSTMENT.GET_PAY_ADJUSTMENT_TYPES', {}),
    ]);
    const query = queryOf(asked, preference, policy);
    const [card, compTimePolicy] = await Promise.all([
      account.call('EMPLOYEE.TIMECARD.GET_TIMECARDS', query),
      features.has('COMPTIME') ? account.call('EMPLOYEE.COMPTIME.GET_COMP_TIME_POLICY', {}) : undefined,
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
    };
  }
}

const { CURRENT_WEEK, CURRENT_PAY_PERIOD } = defaultRanges;

function queryOf({ navigation, view, from }: Asked, preference: TimePreference, policy: PayrollPolicy): TimeCardQuery {
  const { StartDateTime, EndDateTime, DefaultShiftLengthSecs: _length, ...rules } = policy;
  const { TimeCardDefaultPeriodType = CURRENT_WEEK, EmpGroupShiftsByTransactionDate, DisplayedOrgUnit, LLDetailDisplayType } = preference;
  const first = view === undefined ? TimeCardDefaultPeriodType : view === 'week' ? CURRENT_WEEK : CURRENT_PAY_PERIOD;
  const isBefore = view === undefined && first !== CURRENT_WEEK && first !== CURRENT_PAY_PERIOD;
  // The one before is counted from the first day of the present one.
  const present = isWeek(first) ? weekStart(today(), policy.WorkWeekStartDay) : dayIn(StartDateTime);
  const { start, end } = from ?? (isBefore ? { start: present, end: present } : { start: today(), end: today() });
  return {
    ...rules,
    EmpGroupShiftsByTransactionDate,
    DisplayedOrgUnit,
    LLDetailDisplayType,
    StartDate: startOf(start),
    EndDate: startOf(end),
    DateNavigation: isBefore ? dateNavigation.PREVIOUS : navigation,
    DefaultPeriodType: first,
    PayrollPolicyStartDate: StartDateTime,
    PayrollPolicyEndDate: EndDateTime,
  };
}
