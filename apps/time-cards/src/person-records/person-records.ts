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

/** Whose records are shown, of which days, and what can be done there. */
export interface OpenPersonRecords {
  account: TimeAccount;
  preference: TimePreference;
  access: AccessTemplate;
  /** Of the organization: the one that somebody has chosen to see. */
  level?: number;
  person: TimePerson;
  period: DayRange & Pick<ShownPeriod, 'hasNoPayPeriod'>;
  /** Why nothing can be changed on a day, as far as the time card tells. */
  lockOn(day: Day): 'closed' | 'locked' | undefined;
  /** Something has changed that other views of the time card show, too. */
  onChange(): Promise<unknown>;
}

/** What belongs to one record, while it is entered or changed. */
export interface RecordEditor {
  /** None for a new one. */
  readonly id?: number;
}

/** Records of one person on the days that are shown: one at a time is read on a page of its own, or changed in its place. */
export abstract class PersonRecords<Answer, Editor extends RecordEditor> {
  readonly list = new Load((context: OpenPersonRecords) => this.follow(context));
  context: OpenPersonRecords | undefined = undefined;
  editor: Editor | undefined = undefined;
  /** On a phone: the one that is open. */
  openId: number | undefined = undefined;
  /** The change that the list is being read for. */
  private after: { step: MeasuredStep; hasFailed: boolean } | undefined = undefined;
  /** It shows what there was before a change that may have arrived. */
  private isStale = false;

  constructor() {
    makeObservable(this, {
      context: observableRef,
      editor: observableRef,
      openId: observableRef,
      isOnPage: computed,
      show: actionBound,
      open: actionBound,
      edit: actionBound,
      goBack: actionBound,
      askToLeave: actionBound,
      end: actionBound,
    });
  }

  protected abstract read(context: OpenPersonRecords, step: MeasuredStep): Promise<Answer>;
  /** What the place is called where it shows what has gone wrong. */
  protected abstract readonly area: string;
  /** What reading them is called, and its tags. */
  protected abstract readonly reading: readonly [transaction: string, ...tags: string[]];

  /** Where it shows what has gone wrong with these records. */
  get messageArea(): string {
    return `${this.area}.${this.context?.person.UserID}`;
  }
  /** Whoever has gone on to somebody else is told about whom it is. */
  protected readonly failurePlace = () => {
    const { LastName, FirstName } = this.context!.person;
    return { id: this.messageArea, about: lastNameFirst(LastName, FirstName) };
  };

  /** Somebody reads one on a phone, or enters it. */
  get isOnPage(): boolean {
    return this.editor !== undefined || this.openId !== undefined;
  }

  /** From the beginning: of somebody else, or of other days. Nothing of the former ones stays. */
  show(context: OpenPersonRecords | undefined): void {
    this.context = context;
    this.editor = undefined;
    this.openId = undefined;
    if (context) void this.list.run(context);
    else this.list.end();
  }

  open(id: number | undefined): void {
    this.openId = id;
  }

  /** Whoever is entering something else is asked first. */
  async edit(begin: () => Editor): Promise<void> {
    if (!(await this.askToLeave())) return;
    this.editor = begin();
  }
  /** Back to the list, or to the record that was read. */
  async goBack(): Promise<void> {
    if (this.editor) await this.askToLeave();
    else this.openId = undefined;
  }
  /** It is saved, or given up. */
  end(): void {
    this.editor = undefined;
    if (this.isStale) void this.list.again();
  }

  /** Gives up what is entered, or stays with it. */
  async askToLeave(): Promise<boolean> {
    try {
      await inject(FormManager).mayLeave();
    } catch {
      return false;
    }
    this.end();
    return true;
  }

  /** A change, and the list that follows it: whatever has become of the change, the list shows it. */
  change<T>(transaction: string, tags: readonly string[], work: (step: MeasuredStep) => Promise<T>): Promise<T> {
    return measureRecordStep(transaction, tags, async (step) => {
      let hasFailed = true;
      try {
        const answer = await work(step);
        hasFailed = false;
        return answer;
      } finally {
        this.after = { step, hasFailed };
        await Promise.all([this.list.again(), this.context?.onChange()]);
      }
    });
  }

  private async follow(context: OpenPersonRecords): Promise<Answer> {
    const { after, list } = this;
    const before = list.value;
    this.after = undefined;
    this.isStale = false;
    const [transaction, ...tags] = this.reading;
    if (!after) return measureRecordStep(transaction, tags, (step) => this.read(context, step));
    try {
      return await measured(marks[transaction] ?? transaction, { category: 'TimeApp', tags }, () => this.read(context, after.step));
    } catch (error) {
      // Where the service can’t be reached, whoever was saving keeps their form, and that stands in the list.
      if (!after.hasFailed || !this.editor || before === undefined) throw error;
      this.isStale = true;
      return before;
    }
  }
}

/** What the statistics call otherwise than the time service does. */
const marks: Readonly<Record<string, string>> = {
  ADMIN_TIMECARD_LOAD_DETAILS: 'Load [TimeApp AdminTimeCardDetails]',
  ADMIN_TIMECARD_DETAILS_LOAD_EMPLOYEE_LIST: 'LoadEmployeeList [TimeApp AdminTimeCardDetails]',
  ADMIN_TIMECARD_LOAD_PAY_ADJUSTMENTS: 'LoadPayAdj [TimeApp AdminTimeCardDetails]',
  ADMIN_TIMECARD_PAY_ADJUSTMENTS_ACKNOWLEDGE: 'PaAck [TimeApp AdminTimeCardDetails]',
  ADMIN_TIMECARD_PAY_ADJUSTMENTS_UNDO_ACKNOWLEDGE: 'PaUndoAck [TimeApp AdminTimeCardDetails]',
};

/** Follows how long a step takes, whose calls carry its name. */
export function measureRecordStep<T>(transaction: string, tags: readonly string[], work: (step: MeasuredStep) => Promise<T>): Promise<T> {
  return measureStep(marks[transaction] ?? transaction, transaction, tags, work);
}
