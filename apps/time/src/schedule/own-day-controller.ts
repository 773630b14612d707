import type { Day } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { openDialog } from '@vandrel/framework/dialogs';
import { DataError, isRefusal, objection } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { dates } from '@vandrel/framework/kit/dates';
import { Load } from '@vandrel/framework/load';
import { translator } from '@vandrel/framework/locale';
import { toast } from '@vandrel/framework/toasts';
import type { TimeAccount } from '@vandrel/time/account';
import { dayStartWallClock } from '@vandrel/time/clock';
import { onNotice } from '@vandrel/time/notices';
import { rowsWithTimes } from '@vandrel/time/records';
import { dayEntriesOf } from '@vandrel/time/schedules';
import { isEqual, uniq } from 'es-toolkit';
import { action, actionBound, makeObservable, observable, observableRef, reaction } from 'mobx';
import { type OfferChoice, OfferDialog } from './offer-dialog';
import { scheduleAnalytics } from './schedule-analytics';
import type { Key } from './texts/en';

const textOf = translator<Key>();

export const ownDayMessageArea = 'myScheduleCard.error';

/** The user's shifts and time off on one day, and the shifts that they offer to colleagues. */
export class OwnDayController {
  readonly day = new Load(() => this.load());
  postedShiftIds: readonly number[] = [];
  /** At most one of `canPost` and `canCancel` is true. */
  canPost = false;
  canCancel = false;
  /** The message names the day, because the user may have closed it. */
  private readonly failures = () => ({
    id: ownDayMessageArea,
    about: dates.day(this.selectedDate, 'weekday'),
  });
  readonly posting = new Action(() => this.showPostScheduledShiftsPrompt(), this.failures);
  readonly cancelling = new Action(() => this.cancelPostedShift(), this.failures);

  constructor(
    private readonly account: TimeAccount,
    private readonly selectedDate: Day,
  ) {
    makeObservable<this, 'showPosted' | 'update'>(this, {
      postedShiftIds: observableRef,
      canPost: observable,
      canCancel: observable,
      showPosted: actionBound,
      update: action,
    });
  }

  connect() {
    return [
      this.day.start(),
      reaction(() => this.day.value, this.showPosted),
      onNotice('MY_PLANS_CHANGED', this.day.reload),
    ];
  }

  private async showPostScheduledShiftsPrompt(): Promise<void> {
    const { schedulesStartEndTimes, preference } = this.day.value!;
    scheduleAnalytics.postShift(this.selectedDate, schedulesStartEndTimes.length);
    const SchedulesList = schedulesStartEndTimes.filter(
      ({ ScheduleID }) => !this.postedShiftIds.includes(ScheduleID),
    );
    const offer = { SchedulesList, UserPreference: preference, SelectedDate: this.selectedDate };
    const choice = await openDialog(OfferDialog, offer, { width: 560, closeByDocument: true });
    if (choice?.ShiftsToPost) await this.postScheduledShift(choice);
  }

  private async postScheduledShift({ SelectedShifts, Note }: OfferChoice) {
    const offer = { ScheduleIdList: SelectedShifts, EmployeeNote: Note };
    const answer = await this.send(
      () => this.account.rows('EMPLOYEE.SCHEDULE.SHIFT_SWAP.POST_SCHEDULED_SHIFTS', offer),
      (results) => results.length > 0,
    );
    if (!answer) return;
    const postedResults = answer.filter((one) => one.IsOperationSuccess);
    const newIds = postedResults.map(({ ScheduleId }) => ScheduleId);
    this.update({ postedShiftIds: uniq([...this.postedShiftIds, ...newIds]) });
    if (postedResults.length < answer.length) {
      const isPartlyOffered = this.postedShiftIds.length > 0;
      throw objection(
        `app.time.schedule.${isPartlyOffered ? 'partlyOffered' : 'notOffered'}` satisfies Key,
      );
    }
    this.update({ canPost: false, canCancel: true });
    const isApproved = answer.every((one) => one.IsAutoApproved);
    const textForOne = isApproved ? 'app.time.schedule.isOffered' : 'app.time.schedule.waits';
    const textForSeveral = isApproved
      ? 'app.time.schedule.areOffered'
      : 'app.time.schedule.waitSeveral';
    const text = answer.length === 1 ? textForOne : textForSeveral;
    this.showToast(text, dates.day(this.selectedDate, 'long'));
    this.reportNotice();
  }

  private async cancelPostedShift() {
    const ids = [...this.postedShiftIds];
    const answer = await this.send(
      () =>
        this.account.call('EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS', {
          ScheduleIdList: ids,
        }),
      ({ Keys }) => Boolean(Keys),
    );
    if (!answer) return;
    const cancelled = answer.Keys!.filter((_, index) => answer.Values?.[index]);
    const stillPosted = ids.filter((id) => !cancelled.includes(id));
    this.update({ postedShiftIds: stillPosted });
    if (stillPosted.length > 0) {
      await this.day.keepAndLoad();
      const ownShifts = this.day.value?.schedulesStartEndTimes;
      const isStillOwn =
        ownShifts?.some(({ ScheduleID }) => stillPosted.includes(ScheduleID)) ?? true;
      throw objection(
        `app.time.schedule.${isStillOwn ? 'takeBackFailed' : 'isTaken'}` satisfies Key,
      );
    }
    this.update({ canPost: true, canCancel: false });
    this.showToast('app.time.schedule.tookBack');
    scheduleAnalytics.cancelPostedShift(this.selectedDate);
  }

  /**
   * Sends a change and returns the response. Undefined if the response is missing or unclear, but
   * the reloaded day shows that the change was saved.
   */
  private async send<A>(
    work: () => Promise<A>,
    isClear: (answer: A) => boolean,
  ): Promise<A | undefined> {
    const idsBefore = this.postedShiftIds;
    let answer: A | undefined;
    const send = async () => {
      const received = await work();
      if (!isClear(received))
        throw new DataError('The service has not said what has become of the shifts.');
      answer = received;
    };
    const isSaved = async () => {
      await this.day.keepAndLoad();
      return this.day.state === 'loaded' && !isEqual(idsBefore, this.postedShiftIds);
    };
    try {
      await new IdempotentRequest().send(send, isSaved);
    } catch (error) {
      // The shifts may have been offered or withdrawn on another device.
      if (isRefusal(error)) await this.day.keepAndLoad();
      throw error;
    }
    return answer;
  }

  private async load() {
    const { account, selectedDate } = this;
    const day = dayStartWallClock(selectedDate);
    const [features, preference, currentDate] = await Promise.all([
      account.features(),
      account.preference(),
      account.now(),
    ]);
    const [timeOff, schedule = []] = await Promise.all([
      account.rows('EMPLOYEE.EMPLOYEECALENDARDETAILS.GET_EMPLOYEE_DAY_DETAILS', {
        Date: day,
        IncludeTimeOffData: true,
        IncludeScheduleData: false,
      }),
      // Companies with this feature manage time off in another service. The shifts are there as
      // well.
      features.has('TIMEOFFMANAGEMENT')
        ? undefined
        : account.rows('EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL', {
            StartDate: day,
            EndDate: day,
            LoadLaborLevelHierarchyData: true,
          }),
    ]);
    const entries = dayEntriesOf(rowsWithTimes(schedule), rowsWithTimes(timeOff), currentDate);
    const ScheduleIdList = entries.schedulesStartEndTimes.map(({ ScheduleID }) => ScheduleID);
    const canOfferShifts = features.has('ADVANCEDSCHEDULING') && ScheduleIdList.length > 0;
    const postedShifts = canOfferShifts
      ? await account.rows('EMPLOYEE.SCHEDULE.SHIFT_SWAP.GET_POSTED_SHIFTS', {
          StartDate: currentDate,
          EndDate: day,
          ScheduleIdList,
        })
      : undefined;
    const postedShiftIds = postedShifts?.map(({ ScheduleID }) => ScheduleID);
    return { ...entries, preference, postedShiftIds };
  }

  private showPosted() {
    // Undefined if the user can't offer shifts.
    const postedShiftIds = this.day.value?.postedShiftIds;
    this.update({
      postedShiftIds: postedShiftIds ?? [],
      canPost: postedShiftIds?.length === 0,
      canCancel: Boolean(postedShiftIds?.length),
    });
    if (this.canCancel) this.reportNotice();
  }

  private update(
    fields: Partial<Pick<OwnDayController, 'postedShiftIds' | 'canPost' | 'canCancel'>>,
  ) {
    Object.assign(this, fields);
  }
  private reportNotice() {
    scheduleAnalytics.showPending(textOf('app.time.schedule.posted'));
  }
  private showToast(key: Key, ...args: unknown[]) {
    void toast(textOf(key, ...args), 3000);
  }
}
