import type { Day, DayRange } from '@vandrel/core/day';
import { lastNameFirst } from '@vandrel/core/person-name';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { measured } from '@vandrel/framework/measured';
import type { TimeAccount } from '@vandrel/time/account';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import type { AccessTemplate, TimePerson, TimePreference } from '@vandrel/time/records';
import { type MeasuredStep, measureStep } from '@vandrel/time/step';
import { actionBound, computed, makeObservable, observableRef } from 'mobx';

/** The employee and the days whose records are shown, with all that the views need. */
export interface OpenPersonRecords {
  account: TimeAccount;
  preference: TimePreference;
  access: AccessTemplate;
  /** The organization level that the user has chosen to see. */
  level?: number;
  person: TimePerson;
  period: DayRange & Pick<ShownPeriod, 'hasNoPayPeriod'>;
  /** Returns why nothing can be changed on a day, if the time card says so. */
  lockOn(day: Day): 'closed' | 'locked' | undefined;
  /** Call this after a change that also affects other views of the time card. */
  onChange(): Promise<unknown>;
}

export interface RecordEditor {
  /** Missing for a new record. */
  readonly id?: number;
}

/**
 * The records of one employee on the shown days. One record at a time can be open on its own page
 * or edited in its row.
 */
export abstract class PersonRecords<Answer, Editor extends RecordEditor> {
  readonly list = new Load((context: OpenPersonRecords) => this.load(context));
  context: OpenPersonRecords | undefined = undefined;
  editor: Editor | undefined = undefined;
  /** The open record, on phones only. */
  openId: number | undefined = undefined;
  /** The change after which the list is being loaded. */
  private lastChange: { step: MeasuredStep; hasFailed: boolean } | undefined = undefined;
  /** True if the list may lack a change that was saved. */
  private isStale = false;

  constructor() {
    makeObservable(this, {
      context: observableRef,
      editor: observableRef,
      openId: observableRef,
      isOnPage: computed,
      show: actionBound,
      open: actionBound,
      close: actionBound,
      edit: actionBound,
      goBack: actionBound,
      askToLeave: actionBound,
      end: actionBound,
    });
  }

  protected abstract read(context: OpenPersonRecords, step: MeasuredStep): Promise<Answer>;
  /** The prefix of the message area's id. */
  protected abstract readonly area: string;
  /** The name under which loading is measured, and its tags. */
  protected abstract readonly loadingStep: { transaction: string; tags: readonly string[] };

  /** The id of the message area that shows errors for these records. */
  get messageArea(): string {
    return `${this.area}.${this.context?.person.UserID}`;
  }
  /** The message names the employee, because the user may already be on another one. */
  protected readonly failurePlace = () => {
    const { LastName, FirstName } = this.context!.person;
    return { id: this.messageArea, about: lastNameFirst(LastName, FirstName) };
  };

  /** True if a record is open on its own page. */
  get isOnPage(): boolean {
    return this.editor !== undefined || this.openId !== undefined;
  }

  /** Shows the records of another employee or of other days, and resets everything else. */
  show(context: OpenPersonRecords | undefined): void {
    this.context = context;
    this.editor = undefined;
    this.openId = undefined;
    if (context) void this.list.clearAndLoad(context);
    else this.list.end();
  }

  /** Opens a record on its own page. */
  open(id: number): void {
    this.openId = id;
  }
  close(): void {
    this.openId = undefined;
  }

  /** Starts editing a record. If another one has unsaved changes, the user is asked first. */
  async edit(begin: () => Editor): Promise<void> {
    const mayLeave = await this.askToLeave();
    if (!mayLeave) return;
    this.editor = begin();
  }
  /** Returns to the list, or to the record that the user was reading. */
  async goBack(): Promise<void> {
    if (this.editor) await this.askToLeave();
    else this.close();
  }
  /** Closes the form because the record is saved or discarded. */
  end(): void {
    this.editor = undefined;
    if (this.isStale) void this.list.reload();
  }

  /** Asks the user whether to discard the changes. Returns false if they stay. */
  async askToLeave(): Promise<boolean> {
    try {
      await inject(FormManager).mayLeave();
    } catch {
      return false;
    }
    this.end();
    return true;
  }

  /** Runs a change and loads the list again, even if the change has failed. */
  change<T>(
    transaction: string,
    tags: readonly string[],
    work: (step: MeasuredStep) => Promise<T>,
  ): Promise<T> {
    return measureRecordStep(transaction, tags, async (step) => {
      let hasFailed = true;
      try {
        const answer = await work(step);
        hasFailed = false;
        return answer;
      } finally {
        this.lastChange = { step, hasFailed };
        await Promise.all([this.list.reload(), this.context?.onChange()]);
      }
    });
  }

  private async load(context: OpenPersonRecords): Promise<Answer> {
    const { lastChange, list } = this;
    const listBefore = list.value;
    this.lastChange = undefined;
    this.isStale = false;
    const { transaction, tags } = this.loadingStep;
    if (!lastChange)
      return measureRecordStep(transaction, tags, (step) => this.read(context, step));
    try {
      return await measured(
        statisticsNames[transaction] ?? transaction,
        { category: 'TimeApp', tags },
        () => this.read(context, lastChange.step),
      );
    } catch (error) {
      // If the service can't be reached, the old list stays, because it contains the form with the
      // user's input.
      if (!lastChange.hasFailed || !this.editor || listBefore === undefined) throw error;
      this.isStale = true;
      return listBefore;
    }
  }
}

/** Steps that have another name in the firm's statistics than in the time service. */
const statisticsNames: Readonly<Record<string, string>> = {
  ADMIN_TIMECARD_LOAD_DETAILS: 'Load [TimeApp AdminTimeCardDetails]',
  ADMIN_TIMECARD_DETAILS_LOAD_EMPLOYEE_LIST: 'LoadEmployeeList [TimeApp AdminTimeCardDetails]',
  ADMIN_TIMECARD_LOAD_PAY_ADJUSTMENTS: 'LoadPayAdj [TimeApp AdminTimeCardDetails]',
  ADMIN_TIMECARD_PAY_ADJUSTMENTS_ACKNOWLEDGE: 'PaAck [TimeApp AdminTimeCardDetails]',
  ADMIN_TIMECARD_PAY_ADJUSTMENTS_UNDO_ACKNOWLEDGE: 'PaUndoAck [TimeApp AdminTimeCardDetails]',
};

/** Measures how long a step takes. Its requests carry the step's name. */
export function measureRecordStep<T>(
  transaction: string,
  tags: readonly string[],
  work: (step: MeasuredStep) => Promise<T>,
): Promise<T> {
  return measureStep(statisticsNames[transaction] ?? transaction, transaction, tags, work);
}
