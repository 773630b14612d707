import type { Day } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { logAndSwallow, UserCancellationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { Load } from '@vandrel/framework/load';
import { measured } from '@vandrel/framework/measured';
import { DirtyPromptMessage, messageTextOf } from '@vandrel/framework/messages';
import { agreed, INotificationService } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import type { TimeAccount } from '@vandrel/time/account';
import { dayStartWallClock } from '@vandrel/time/clock';
import { type LaborLevels, loadLaborLevels } from '@vandrel/time/labor-levels';
import { YesNoMessage } from '@vandrel/time/messages';
import { isOpenDay } from '@vandrel/time/periods';
import type { WorkDetails } from '@vandrel/time/records';
import type { TimeCardShift } from '@vandrel/time/time-cards';
import type { AutofillResult, TimesheetDetail } from '@vandrel/time/timesheets';
import { isEqual } from 'es-toolkit';
import { when } from 'mobx';
import type { TimeCardController } from '../time-card/time-card-controller';
import { timesheetAnalytics } from '../time-card/timesheet-analytics';
import {
  type CardWithTimesheet,
  type TimesheetProps,
  timesheetFormId,
  timesheetMessageArea,
} from '../time-card/timesheet-editing';
import {
  daysChangedMeanwhile,
  daysFilledMeanwhile,
  detailsNotStored,
  haveArrived,
  storedEntriesById,
} from './arrival';
import { type AutofillChoice, loadAutofill } from './autofill';
import { type TimesheetRefusal, timesheetRefusalOf } from './refusal';
import { Sheet } from './sheet';
import type { SheetDay } from './sheet-day';
import type { SheetEntry } from './sheet-entry';
import type { Key } from './texts/en';

const record = (what: string) => ({
  category: 'TimeApp',
  tags: ['employee', `time sheet ${what}`],
});
const levels = [
  { field: 'LaborLevelDetailID', name: 'Org Unit' },
  { field: 'JobCostingDetailID', name: 'Job Costing' },
  { field: 'LaborDistributionDetailID', name: 'Labor Distribution' },
] as const;
const labels = { yes: 'qel.core.label.ok', no: 'qel.core.label.cancel' };

/** Controls the timesheet of a range while the user edits it. */
export class TimesheetController {
  readonly sheet = new Load(() => this.load());
  readonly sending: Action<[Sheet]>;
  readonly filling = new Action(
    (choice: AutofillChoice) => this.fill(choice),
    timesheetMessageArea,
  );
  lastAutofill: AutofillResult | undefined = undefined;
  private request = new IdempotentRequest();
  /** The entries that were sent last. If the response was lost, they may be stored. */
  private sentDetails: readonly TimesheetDetail[] = [];
  /** The stored entries when editing began. */
  private storedBefore: readonly TimeCardShift[];
  private isOnPage = false;

  constructor(
    readonly host: TimeCardController,
    /** The data from when the timesheet was opened. Later updates don't affect the user's input. */
    readonly card: CardWithTimesheet,
    private readonly options: Pick<TimesheetProps, 'isReload'>,
  ) {
    this.storedBefore = card.range.shifts;
    this.sending = new Action((sheet: Sheet) => this.send(sheet), {
      id: timesheetMessageArea,
      about: host.about,
    });
    observed(this);
  }

  connect() {
    const { isReload } = this.options;
    const measureName = `${isReload ? 'Reload' : 'Load'} [TimeApp TimeSheet]`;
    void measured(measureName, record(isReload ? 'reload' : 'load'), this.sheet.clearAndLoad);
    const saving = () => (this.sending.isRunning ? when(() => !this.sending.isRunning) : undefined);
    this.isOnPage = true;
    const leave = () => {
      this.isOnPage = false;
    };
    return [
      inject(FormManager).registerGuard(timesheetFormId, {
        isDirty: () => this.isDirty,
        saving,
        prompt: this.askToLeave,
      }),
      this.sheet.end,
      leave,
    ];
  }

  get isDirty(): boolean {
    // After a lost response, the stored entries can differ from the timesheet, even if the user has
    // changed everything back.
    return this.request.isInDoubt || (this.sheet.value?.isDirty ?? false);
  }
  get isBusy(): boolean {
    return this.sending.isRunning || this.filling.isRunning;
  }

  async submit(): Promise<void> {
    const sheet = this.sheet.value;
    if (!sheet || this.isBusy) return;
    sheet.showAllFaults();
    if (!sheet.firstFaulty) await this.sending.run(sheet);
  }

  add(day: SheetDay): SheetEntry {
    const entry = this.sheet.value!.create(day);
    timesheetAnalytics.addEntry(this.card);
    return entry;
  }

  /** Asks the user to confirm and deletes the entry. Returns true if it was deleted. */
  async remove(entry: SheetEntry): Promise<boolean> {
    timesheetAnalytics.removeEntry(this.card);
    const question = new YesNoMessage(
      'app.time.employee.timesheet.delete.confirmation' satisfies Key,
      'app.time.areYouSure' satisfies Key,
      labels,
      { isError: true },
    );
    const isConfirmed = await agreed(question);
    if (isConfirmed) this.sheet.value?.remove(entry);
    return isConfirmed;
  }

  reportNote(entry: SheetEntry) {
    timesheetAnalytics.changeNote(this.card, !entry.original);
  }
  reportWorkDetails({ fields, original }: SheetEntry, chosen: WorkDetails) {
    for (const { field, name } of levels)
      if (fields[field] !== chosen[field])
        timesheetAnalytics.changeLevel(this.card, !original, name);
  }

  private async fill(choice: AutofillChoice): Promise<void> {
    const sheet = this.sheet.value!;
    const result = await loadAutofill(sheet, choice);
    // The user has left meanwhile, so no question is shown.
    if (!this.isOnPage) return;
    const area = 'app.time.employee.timesheet.autofillDeleteWork';
    const question = new YesNoMessage(
      `${area}.confirmation` satisfies Key,
      `${area}.header` satisfies Key,
      labels,
      { isError: true },
    );
    const mayFill = !sheet.wouldReplace(result) || (await agreed(question));
    if (mayFill) this.applyAutofill(sheet, result);
  }
  private applyAutofill(sheet: Sheet, result: AutofillResult) {
    sheet.fill(result);
    this.lastAutofill = result;
  }

  /**
   * Sends the timesheet. The stored entries are loaded first. If that fails, nothing is sent, because
   * hours that were entered elsewhere would count twice.
   */
  private async send(sheet: Sheet): Promise<void> {
    const storedShifts = await this.host.storedIn(this.card);
    if (this.request.isInDoubt && !isEqual(sheet.detailsToSend, this.sentDetails)) {
      this.continueFromStored(storedShifts, sheet);
      if (sheet.firstFaulty) return;
    }
    if (!this.request.isInDoubt)
      this.storedBefore = sheet.mergeStored(storedShifts, this.storedBefore);
    const { detailsToSend } = sheet;
    const isConfirmed = await this.confirmOtherChanges(detailsToSend, storedShifts);
    if (!isConfirmed) throw new UserCancellationError('The hours are there already.');
    this.sentDetails = detailsToSend;
    const post = () =>
      measured('Submit [TimeApp TimeSheet]', record('submit'), () => this.post(detailsToSend));
    try {
      await this.request.send(post, () => this.isStored(detailsToSend));
    } catch (error) {
      const refusal = timesheetRefusalOf(error);
      if (!refusal) throw error;
      return this.showRefusal(sheet, refusal);
    }
    await this.host.showSubmitted();
  }
  private async post(TimeSheetDetails: TimesheetDetail[]) {
    const { range, timesheet } = this.card;
    const { requestId } = this.request;
    const answer = await this.host.account.call(
      'EMPLOYEE.TIMESHEET.SUBMIT_TIMESHEET_ENTRIES',
      {
        StartDate: dayStartWallClock(range.start),
        EndDate: dayStartWallClock(range.end),
        SectionType: timesheet.ActionSection,
        TimeSheetDetails,
      },
      { requestId },
    );
    if (!answer.Success)
      throw new Error('The time service has not said whether the timesheet is saved.');
  }
  private async isStored(details: readonly TimesheetDetail[]): Promise<boolean> {
    return haveArrived(details, this.storedBefore, await this.host.storedIn(this.card));
  }
  /** Continues from the stored entries. The user's later input then counts as a change of them. */
  private continueFromStored(storedShifts: readonly TimeCardShift[], sheet: Sheet) {
    const storedById = storedEntriesById(this.sentDetails, this.storedBefore, storedShifts);
    sheet.continueFrom(storedById, storedShifts);
    sheet.showAllFaults();
    const isAllStored = this.sentDetails.every(
      (one) => one.IsDeleted || storedById.has(one.TimeSlicePostID),
    );
    if (isAllStored) this.storedBefore = storedShifts;
    this.request = new IdempotentRequest();
  }
  /**
   * Asks the user if the same days were filled in elsewhere meanwhile. Otherwise hours could count
   * twice, or a manager's correction could be lost.
   */
  private async confirmOtherChanges(
    details: readonly TimesheetDetail[],
    storedShifts: readonly TimeCardShift[],
  ): Promise<boolean> {
    const { storedBefore, request } = this;
    // New entries since a lost response are the user's own, not a colleague's.
    if (request.isInDoubt && haveArrived(details, storedBefore, storedShifts)) return true;
    const unstoredDetails = request.isInDoubt ? detailsNotStored(details, storedShifts) : details;
    const filledDays = daysFilledMeanwhile(unstoredDetails, storedBefore, storedShifts);
    const mayAdd = await this.confirmDays('app.time.employee.timesheet.meanwhile', filledDays);
    if (!mayAdd) return false;
    const changedDays = daysChangedMeanwhile(unstoredDetails, storedBefore, storedShifts);
    return this.confirmDays('app.time.employee.timesheet.changed', changedDays);
  }
  /** Returns true without a question if there are no such days. */
  private async confirmDays(
    key: 'app.time.employee.timesheet.meanwhile' | 'app.time.employee.timesheet.changed',
    days: readonly Day[],
  ) {
    if (days.length === 0) return true;
    // If the user cancels, the card shows the stored entries.
    void this.host.reload();
    const yes: Key = `${key}.submit`;
    const question = new YesNoMessage(
      key satisfies Key,
      `${key}.header` satisfies Key,
      { yes, no: 'qel.core.label.cancel' },
      { isError: true },
    );
    question.messageArgs = [days.map((day) => dates.day(day, 'shortWeekday')).join('; ')];
    const isConfirmed = await agreed(question);
    // The user has confirmed, so this is a new request in addition to the earlier one.
    if (isConfirmed) this.request = new IdempotentRequest();
    return isConfirmed;
  }

  private async showRefusal(
    sheet: Sheet,
    { messages, payTypes, mustReload }: TimesheetRefusal,
  ): Promise<void> {
    const [firstMessage] = messages;
    sheet.reject(payTypes, firstMessage ? messageTextOf(firstMessage) : '');
    inject(ServerMessageService).areas.show(timesheetMessageArea, { messages: [...messages] });
    if (mustReload) await this.host.showStored();
    // The service may have refused the timesheet because of entries made elsewhere. If the user
    // cancels, the card shows them.
    else void this.host.reload();
  }

  private async askToLeave() {
    timesheetAnalytics.leaveQuestionShown(this.card, this.host.editing.leaveTrigger || 'Left Nav');
    const { value } = await inject(INotificationService).displayDirtyMessage();
    const stays = value !== DirtyPromptMessage.LEAVE;
    timesheetAnalytics.leaveQuestionAnswered(this.card, stays);
    if (stays) throw new UserCancellationError('The user stays with the timesheet.');
    // The timesheet may have been saved although the response was lost. The card then shows it.
    if (this.request.isInDoubt) void this.host.reload();
  }

  private async load(): Promise<Sheet> {
    const { card, host } = this;
    const { account } = host;
    const { start, end } = card.range;
    // The middle one is today, or the nearest day of the range.
    const [, day] = [start, card.today, end].sort();
    const days = card.range.days.map((one) => one.day);
    const openDays = days.filter((one) => isOpenDay(one, card.user));
    const swallow = logAndSwallow('The departments are not known.');
    const [payTypes, levels, levelsByDay] = await Promise.all([
      account.rows('EMPLOYEE.TIMESHEET.GET_TIMESHEET_PAY_TYPES', {}),
      loadLaborLevels(account, day!).catch(swallow),
      levelsWithin(account, openDays).catch(swallow),
    ]);
    return new Sheet({ ...card, account, payTypes, levels, levelsByDay });
  }
}

/**
 * Returns the labor levels of each day, if the employee's usual work details change within the
 * range. Otherwise returns an empty list. Comparing the first and the last day is enough to find
 * out.
 */
async function levelsWithin(
  account: TimeAccount,
  days: readonly Day[],
): Promise<[Day, LaborLevels][]> {
  if (days.length < 2) return [];
  const [firstLevels, lastLevels] = await Promise.all([
    loadLaborLevels(account, days[0]!),
    loadLaborLevels(account, days.at(-1)!),
  ]);
  if (isEqual(firstLevels.usualWorkDetails, lastLevels.usualWorkDetails)) return [];
  return Promise.all(
    days.map(
      async (day): Promise<[Day, LaborLevels]> => [day, await loadLaborLevels(account, day)],
    ),
  );
}
