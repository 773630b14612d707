import type { Day } from '@vandrel/core/day';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { Load } from '@vandrel/framework/load';
import { LocaleService } from '@vandrel/framework/locale';
import { ToastFactory } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import type { TimeAccount } from '@vandrel/time/account';
import { now, startOf } from '@vandrel/time/clock';
import { onNotice, tell } from '@vandrel/time/notices';
import { readDay } from '@vandrel/time/schedules';
import { makeAutoObservable, reaction } from 'mobx';
import { type OfferChoice, OfferDialog } from './offer-dialog';
import { scheduleAnalytics } from './schedule-analytics';
import { tellFailure } from './tell-failure';
import type { Key } from './texts/en';

/** Somebody's own shifts and time off of one day, and what they offer of it to their colleagues. */
export class OwnDayController {
  readonly day = new Load(() => this.load());
  /** Ids of the shifts that are offered. */
  postedShiftIds: readonly number[] = [];
  /** A day offers one of these, or neither. */
  canPost = false;
  canCancel = false;
  isSending = false;
  failure: Key | undefined = undefined;
  /** What is told here is known here. */
  private isTelling = false;
  private isThere = false;

  constructor(
    private readonly account: TimeAccount,
    private readonly selectedDate: Day,
  ) {
    makeAutoObservable<this, 'account' | 'selectedDate' | 'isTelling' | 'isThere'>(
      this,
      { day: false, account: false, selectedDate: false, isTelling: false, isThere: false },
      { autoBind: true, deep: false },
    );
  }

  connect() {
    this.isThere = true;
    void this.day.run();
    const listen = () => void (this.isTelling || this.day.again());
    return [
      reaction(() => this.day.value, this.stand),
      onNotice('MY_PLANS_CHANGED', listen),
      this.day.end,
      () => {
        this.isThere = false;
      },
    ];
  }

  async showPostScheduledShiftsPrompt(): Promise<void> {
    const { value } = this.day;
    if (!value || this.isSending) return;
    const { schedulesStartEndTimes, preference } = value;
    scheduleAnalytics.trackPostShiftClick(this.selectedDate, schedulesStartEndTimes.length);
    const SchedulesList = schedulesStartEndTimes.filter(({ ScheduleID }) => !this.postedShiftIds.includes(ScheduleID));
    const { closePromise } = inject(IVandrelDialogService).open<OfferChoice>({
      view: OfferDialog,
      data: { SchedulesList, UserPreference: preference, SelectedDate: this.selectedDate },
      width: 560,
      closeByEscape: true,
      closeByDocument: true,
    });
    const { value: choice } = await closePromise;
    if (choice?.ShiftsToPost) await this.send(() => this.postScheduledShift(choice), 'app.time.schedule.notOffered');
  }

  cancelPostedShift(): Promise<void> {
    return this.send(async () => {
      const ids = [...this.postedShiftIds];
      const answer = await this.account.call('EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS', { ScheduleIdList: ids });
      const cancelled = answer.Keys.filter((_, at) => answer.Values[at]);
      const left = ids.filter((id) => !cancelled.includes(id));
      if (left.length > 0) this.fail('app.time.schedule.takeBackFailed', left);
      else {
        this.take({ postedShiftIds: [], canPost: true, canCancel: false });
        this.say('app.time.schedule.tookBack');
        scheduleAnalytics.trackCancelPostedShiftClick(this.selectedDate);
      }
    }, 'app.time.schedule.takeBackFailed');
  }

  private async postScheduledShift({ SelectedShifts, Note }: OfferChoice) {
    const asked = { ScheduleIdList: [...SelectedShifts], EmployeeNote: Note };
    const { value } = await this.account.call('EMPLOYEE.SCHEDULE.SHIFT_SWAP.POST_SCHEDULED_SHIFTS', asked);
    const posted = value.filter((one) => one.IsOperationSuccess);
    const postedShiftIds = [...new Set([...this.postedShiftIds, ...posted.map(({ ScheduleId }) => ScheduleId)])];
    // No word about any of them is no success either.
    if (value.length === 0 || posted.length < value.length) {
      this.fail(`app.time.schedule.${postedShiftIds.length > 0 ? 'partlyOffered' : 'notOffered'}`, postedShiftIds);
      return;
    }
    this.take({ postedShiftIds, canPost: false, canCancel: true });
    const isApproved = value.every((one) => one.IsAutoApproved);
    const one = isApproved ? 'app.time.schedule.isOffered' : 'app.time.schedule.waits';
    const several = isApproved ? 'app.time.schedule.areOffered' : 'app.time.schedule.waitSeveral';
    this.say(value.length === 1 ? one : several, dates.day(this.selectedDate, 'long'));
    this.reportNotice();
  }

  private async load() {
    const { account, selectedDate } = this;
    const day = startOf(selectedDate);
    const [features, preference] = await Promise.all([account.features(), account.preference()]);
    const [timeOff, schedule] = await Promise.all([
      account.call('EMPLOYEE.EMPLOYEECALENDARDETAILS.GET_EMPLOYEE_DAY_DETAILS', {
        Date: day,
        IncludeTimeOffData: true,
        IncludeScheduleData: false,
      }),
      // Where time off is managed elsewhere, so are shifts.
      features.has('TIMEOFFMANAGEMENT')
        ? undefined
        : account.call('EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL', {
            StartDate: day,
            EndDate: day,
            LoadLaborLevelHierarchyData: true,
          }),
    ]);
    const currentDate = now();
    const read = readDay([...(timeOff?.value ?? []), ...(schedule?.value ?? [])], currentDate);
    const ScheduleIdList = read.schedulesStartEndTimes.map(({ ScheduleID }) => ScheduleID);
    const mayPost = features.has('ADVANCEDSCHEDULING') && ScheduleIdList.length > 0;
    const posted = mayPost
      ? await account.call('EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_POSTED_SHIFTS', { StartDate: currentDate, EndDate: day, ScheduleIdList })
      : undefined;
    return { ...read, preference, posted: posted?.value?.map(({ ScheduleID }) => ScheduleID) };
  }

  /** As the service knows it. */
  private stand() {
    const posted = this.day.value?.posted;
    this.take({ postedShiftIds: posted ?? [], canPost: posted?.length === 0, canCancel: Boolean(posted?.length) });
    if (this.canCancel) this.reportNotice();
  }

  /** After a failure nobody knows what has arrived: the service is asked. */
  private async send(work: () => Promise<void>, failure: Key) {
    if (this.isSending) return;
    this.take({ isSending: true, failure: undefined });
    try {
      await work();
      this.isTelling = true;
      tell('MY_PLANS_CHANGED', undefined);
    } catch (error) {
      Tracker.errors.log(error);
      const before = this.postedShiftIds;
      await this.day.again();
      this.stand();
      if (`${before}` !== `${this.postedShiftIds}`) return;
      this.fail(failure);
    } finally {
      this.isTelling = false;
      this.take({ isSending: false });
    }
  }

  private fail(failure: Key, postedShiftIds = this.postedShiftIds) {
    this.take({ failure, postedShiftIds });
    if (!this.isThere) tellFailure(this.selectedDate, failure);
  }
  private take(fields: Partial<Pick<OwnDayController, 'postedShiftIds' | 'canPost' | 'canCancel' | 'isSending' | 'failure'>>) {
    Object.assign(this, fields);
  }
  private reportNotice() {
    scheduleAnalytics.trackPostShiftPendingApprovalNotificationDisplayed(
      inject(LocaleService).text('app.time.schedule.posted' satisfies Key),
    );
  }
  private say(key: Key, ...args: unknown[]) {
    void inject(ToastFactory).showSimpleToast(inject(LocaleService).text(key, args), 'top center', 3000);
  }
}
