import { today } from '@vandrel/core/day';
import { logAndSwallow, UserCancellationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { measured } from '@vandrel/framework/measured';
import { DirtyPromptMessage, textOf, VandrelMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { M3Service } from '@vandrel/framework/server-messages';
import { TimeRefusal } from '@vandrel/time/account';
import { startOf } from '@vandrel/time/clock';
import { laborLevels } from '@vandrel/time/labor-levels';
import { YesNoMessage } from '@vandrel/time/messages';
import { dateNavigation } from '@vandrel/time/periods';
import type { WorkDetails } from '@vandrel/time/records';
import type { AutofillResult, TimesheetDetail } from '@vandrel/time/timesheets';
import { isEqual } from 'es-toolkit';
import { makeAutoObservable } from 'mobx';
import type { TimeCardController } from '../time-card/time-card-controller';
import { queryOf } from '../time-card/time-card-query';
import { timesheetAnalytics } from './analytics';
import { haveArrived } from './arrival';
import { type AutofillChoice, propose } from './autofill';
import { type EditedCard, timesheetForm, timesheetMessages } from './editing';
import type { Entry } from './entry';
import { refusedBy } from './refusal';
import { Sheet } from './sheet';
import type { SheetDay } from './sheet-day';
import type { Key } from './texts/en';

const record = (what: string) => ({ category: 'TimeApp', tags: ['employee', `time sheet ${what}`] });
const labels = { yes: 'qel.core.label.ok', no: 'qel.core.label.cancel' };

/** A range of the time card while somebody fills it in by hand. */
export class TimesheetController {
  readonly sheet = new Load(() => this.load());
  isSending = false;
  isFilling = false;
  /** What has been filled in the last time, and what not. */
  filled: AutofillResult | undefined = undefined;
  private saving: Promise<unknown> | undefined;
  /** What was sent last, if the answer was lost: it may have arrived. */
  private inDoubt: readonly TimesheetDetail[] | undefined;

  constructor(
    readonly host: TimeCardController,
    /** As it was when it was opened: what comes to it later takes nothing from what is being typed. */
    readonly card: EditedCard,
    private readonly isReload: boolean,
  ) {
    makeAutoObservable<this, 'saving' | 'inDoubt' | 'isReload'>(
      this,
      { host: false, card: false, sheet: false, saving: false, inDoubt: false, isReload: false },
      { autoBind: true, deep: false },
    );
  }

  connect() {
    const what = this.isReload ? 'reload' : 'load';
    void measured(`${this.isReload ? 'Reload' : 'Load'} [TimeApp TimeSheet]`, record(what), this.sheet.run);
    const guard = { isDirty: () => this.isDirty, saving: () => this.saving, prompt: this.askToLeave };
    return [inject(FormManager).registerGuard(timesheetForm, guard), this.sheet.end];
  }

  get isDirty(): boolean {
    return this.sheet.value?.isDirty ?? false;
  }
  get isBusy(): boolean {
    return this.isSending || this.isFilling;
  }

  async submit(): Promise<void> {
    const sheet = this.sheet.value;
    if (!sheet || this.isBusy) return;
    sheet.check();
    if (sheet.firstFaulty) return;
    inject(M3Service).getRegisteredClearMessagesHandler(timesheetMessages)?.();
    this.setSending(true);
    this.saving = this.send(sheet);
    try {
      await this.saving;
    } finally {
      this.saving = undefined;
      this.setSending(false);
    }
  }

  add(day: SheetDay): Entry {
    const entry = this.sheet.value!.create(day);
    timesheetAnalytics.AddTimeSheetEntry(this.card);
    return entry;
  }

  /** Answers whether it has gone. */
  async remove(entry: Entry): Promise<boolean> {
    timesheetAnalytics.EditTimeCardRemoveEntry(this.card);
    const text: Key = 'app.time.employee.timesheet.delete.confirmation';
    const isSure = await isConfirmed(new YesNoMessage(text, 'app.time.areYouSure' satisfies Key, labels, true));
    if (isSure) this.sheet.value?.remove(entry);
    return isSure;
  }

  reportNote(entry: Entry) {
    timesheetAnalytics.EditTimeCardAddOrEditNote(this.card, !entry.original);
  }
  reportPlace(entry: Entry, chosen: WorkDetails) {
    const isNew = !entry.original;
    const { LaborLevelDetailID, JobCostingDetailID, LaborDistributionDetailID } = entry.fields;
    if (LaborLevelDetailID !== chosen.LaborLevelDetailID) timesheetAnalytics.EditTimeCardAddOrEditOrgJcLd(this.card, isNew, 'Org Unit');
    if (JobCostingDetailID !== chosen.JobCostingDetailID) timesheetAnalytics.EditTimeCardAddOrEditOrgJcLd(this.card, isNew, 'Job Costing');
    if (LaborDistributionDetailID !== chosen.LaborDistributionDetailID)
      timesheetAnalytics.EditTimeCardAddOrEditOrgJcLd(this.card, isNew, 'Labor Distribution');
  }

  async fill(choice: AutofillChoice): Promise<void> {
    const sheet = this.sheet.value;
    if (!sheet || this.isBusy) return;
    inject(M3Service).getRegisteredClearMessagesHandler(timesheetMessages)?.();
    this.setFilling(true);
    try {
      const result = await propose(sheet, this.card.view, choice);
      const area = 'app.time.employee.timesheet.autofillDeleteWork';
      const question = () => new YesNoMessage(`${area}.confirmation` satisfies Key, `${area}.header` satisfies Key, labels, true);
      if (sheet.wouldReplace(result) && !(await isConfirmed(question()))) return;
      sheet.fill(result);
      this.setFilled(result);
    } catch (error) {
      inject(M3Service).showFailure(timesheetMessages, error);
    } finally {
      this.setFilling(false);
    }
  }

  private async send(sheet: Sheet): Promise<void> {
    const { details } = sheet;
    try {
      const isStored = this.inDoubt !== undefined && (await this.isStored(this.inDoubt));
      if (isStored && !isEqual(this.inDoubt, details)) return await this.showStored();
      if (!isStored) await measured('Submit [TimeApp TimeSheet]', record('submit'), () => this.post(details));
    } catch (error) {
      return this.refuse(sheet, error);
    }
    await this.host.showSubmitted();
  }
  private async post(TimeSheetDetails: TimesheetDetail[]) {
    const { range, timesheet } = this.card;
    const dates = { StartDate: startOf(range.start), EndDate: startOf(range.end) };
    this.inDoubt = TimeSheetDetails;
    try {
      const asked = { ...dates, SectionType: timesheet.ActionSection, TimeSheetDetails };
      await this.host.account.call('EMPLOYEE.TIMESHEET.SUBMIT_TIMESHEET_ENTRIES', asked);
    } catch (error) {
      if (error instanceof TimeRefusal) this.inDoubt = undefined;
      throw error;
    }
  }
  /** Sent twice, hours would count twice. */
  private async isStored(details: readonly TimesheetDetail[]): Promise<boolean> {
    const { view, range, preference, policy } = this.card;
    const query = queryOf({ navigation: dateNavigation.CURRENT, view, from: range }, preference, policy);
    const { TimeCardShifts } = await this.host.account.call('EMPLOYEE.TIMECARD.GET_TIMECARDS', query);
    return haveArrived(details, range.shifts, TimeCardShifts);
  }
  /** What was typed since then does not fit what is stored now. */
  private showStored(): Promise<void> {
    const message = new VandrelMessage(undefined, 'app.time.employee.timesheet.savedBefore' satisfies Key, 'WARNING');
    inject(M3Service).getRegisteredMessageHandler(timesheetMessages)?.({ messages: [message] });
    return this.host.showStored();
  }

  private async refuse(sheet: Sheet, error: unknown): Promise<void> {
    const refused = refusedBy(error);
    if (!refused) return inject(M3Service).showFailure(timesheetMessages, error);
    const [said] = refused.messages;
    sheet.reject(refused.payTypes, said ? textOf(said) : '');
    inject(M3Service).getRegisteredMessageHandler(timesheetMessages)?.({ messages: [...refused.messages] });
    if (refused.isReloaded) await this.host.showStored();
    // It may have been refused for what was entered elsewhere: whoever cancels sees that.
    else void this.host.reload();
  }

  private async askToLeave() {
    timesheetAnalytics.DirtyPromptDisplayed(this.card, this.host.editing.trigger || 'Left Nav');
    const { value } = await inject(INotificationService).displayDirtyMessage();
    if (value === DirtyPromptMessage.LEAVE) return timesheetAnalytics.DirtyPromptAbandon(this.card);
    timesheetAnalytics.DirtyPromptContinue(this.card);
    throw new UserCancellationError('The user stays with the timesheet.');
  }

  private setSending(isSending: boolean) {
    this.isSending = isSending;
  }
  private setFilling(isFilling: boolean) {
    this.isFilling = isFilling;
  }
  private setFilled(filled: AutofillResult) {
    this.filled = filled;
  }

  private async load(): Promise<Sheet> {
    const { card, host } = this;
    const { account } = host;
    const { start, end } = card.range;
    // Today, or the day of the range that is nearest to it.
    const [, day] = [start, today(), end].sort();
    const [{ value: payTypes }, levels] = await Promise.all([
      account.call('EMPLOYEE.TIMESHEET.GET_TIMESHEET_PAY_TYPES', {}),
      laborLevels(account, day!).catch(logAndSwallow('The departments are not known.')),
    ]);
    return new Sheet({ ...card, account, payTypes, levels });
  }
}

async function isConfirmed(message: YesNoMessage): Promise<boolean> {
  const { value } = await inject(INotificationService).displaySingleMessage({ message });
  return value === YesNoMessage.YES;
}
