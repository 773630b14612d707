import type { Day } from '@vandrel/core/day';
import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { isRefusal, logAndSwallow } from '@vandrel/framework/errors';
import { tellChange } from '@vandrel/framework/eventing';
import { IdempotentRequests, type RequestPhase } from '@vandrel/framework/idempotent-requests';
import { tabStorage } from '@vandrel/framework/local-storage';
import { translator } from '@vandrel/framework/locale';
import { agreedTo } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import { poll } from '@vandrel/framework/poll';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import {
  type EntryChange,
  type ImportedEmployee,
  type ImportStatus,
  importStates,
  type SubmittedImport,
} from '../../shared/contribution-records';
import type { CurrentSelection } from '../../shared/current-selection';
import { dayText } from '../../shared/typed-cell';
import { loadHistory, PAYROLLS_CHANGED } from '../payrolls';
import type { Key } from '../texts/en';
import { correctionsIn, type EntryCorrection } from './entry';
import { isFinal, isUsable, payrollImportService } from './import-service';

const textOf = translator<Key>();

/** Whether the payroll comes from a file, or from a list of selected employees. */
export type SubmissionType = 'file' | 'people';

/** The data that is kept when the page is reloaded. It must not contain employee data. */
export interface Draft {
  checkDate: Day;
  submissionType: SubmissionType;
  fileName?: string;
  importId?: string;
  /** True if the user has changed an employee's entry. */
  isEdited?: boolean;
  /** Set after the payroll was sent. Empty if the service doesn't return a number. */
  confirmationNumber?: string;
}

/** The time between two requests, in milliseconds. */
const delays = [1000, 2000, 3000, 5000];
/**
 * The longest time to wait, in milliseconds. A file with thousands of employees needs many minutes.
 */
const longest = 60 * 60_000;

/**
 * A payroll that is being sent to a plan. It exists until the portal is closed, so users can leave
 * the wizard and continue later.
 */
export class PayrollImport {
  draft: Draft | undefined;
  /** Missing until the service has finished processing. */
  status: ImportStatus | undefined = undefined;
  /** True while the payroll is uploaded or processed. */
  isRunning = false;
  /** The error if the status of the import is unknown. */
  failure: unknown = undefined;
  private watchers = 0;
  /** Ignores late responses for an import that was discarded. */
  private readonly latestImport = latestCallGuard();
  private polling: AbortController | undefined = undefined;
  /**
   * The user's corrections before they selected other employees. The service starts a new import
   * with the usual amounts, so the corrections are sent again.
   */
  private corrected: readonly ImportedEmployee[] = [];
  private readonly requests = new IdempotentRequests<string, null, SubmittedImport | undefined>({
    nameOf: (importId) => importId,
    // The user may have sent it in another window.
    findDone: (importId) => this.findSent(importId),
    send: async (importId) => {
      const submitted = await payrollImportService.submit(this.current, importId);
      return submitted.confirmationNumber ? submitted : this.findSent(importId);
    },
    find: (importId) => this.findSent(importId),
    hasArrived: (submitted) => submitted !== undefined,
    onStanding: (importId, submitted) => this.confirm(importId, submitted),
  });

  constructor(
    private readonly key: string,
    public current: CurrentSelection,
  ) {
    this.draft = tabStorage.get(key);
    observed(this, { watchers: false });
  }

  get isUsable(): boolean {
    return this.status !== undefined && isUsable(this.status);
  }
  /** True if the service has an import that wasn't sent to the plan yet. */
  get isUnfinished(): boolean {
    const { importId, confirmationNumber } = this.draft ?? {};
    return this.isRunning || (importId !== undefined && confirmationNumber === undefined);
  }
  get employees() {
    return this.status?.employees ?? [];
  }
  get incomplete() {
    return this.employees.filter(({ impactedColumns = [] }) => impactedColumns.length > 0);
  }

  /**
   * Call this while the status is visible. Then no message is shown when the import is ready.
   * Returns a function that ends it.
   */
  watch(): () => void {
    this.watchers += 1;
    return () => {
      this.watchers -= 1;
    };
  }

  begin(checkDate: Day, submissionType: SubmissionType): void {
    this.dismiss();
    this.corrected = [];
    this.saveDraft({ checkDate, submissionType });
  }
  /**
   * Changes the check date and starts again, as the service's results are only valid for the old
   * date.
   */
  changeDate(checkDate: Day): void {
    if (checkDate !== this.draft!.checkDate) this.begin(checkDate, this.draft!.submissionType);
  }
  /** Returns true if the import can be discarded. Asks the user first if they have made changes. */
  async askToDismiss(): Promise<boolean> {
    if (!this.isUnfinished || !this.draft?.isEdited) return true;
    return agreedTo({
      id: 'retirement.payroll.dismiss',
      header: 'retirement.import.payroll.dismiss',
      text: 'retirement.import.payroll.dismiss.text',
      yes: 'retirement.import.payroll.dismiss.yes',
      status: 'WARNING',
    });
  }
  /** Discards the file or the selected employees. */
  dismiss(): void {
    this.latestImport.end();
    this.polling?.abort();
    Object.assign(this, { status: undefined, isRunning: false, failure: undefined });
    if (this.draft)
      this.saveDraft({
        checkDate: this.draft.checkDate,
        submissionType: this.draft.submissionType,
      });
  }
  forget(): void {
    this.dismiss();
    this.saveDraft(undefined);
  }

  upload(file: File): Promise<void> {
    return this.start(
      (checkDate) => payrollImportService.upload(this.current, checkDate, file),
      file.name,
    );
  }
  importPeople(employeeNumbers: readonly number[]): Promise<void> {
    if (this.draft!.isEdited) this.corrected = this.employees;
    return this.start((checkDate) =>
      payrollImportService.startFor(this.current, checkDate, employeeNumbers),
    );
  }
  /** Loads the status when the user comes back, or continues to wait for it. */
  async resume(): Promise<void> {
    const { importId, confirmationNumber } = this.draft ?? {};
    if (!importId || confirmationNumber !== undefined || this.status || this.isRunning) return;
    const status = await this.latestImport.take(
      payrollImportService.status(this.current, importId).catch(() => undefined),
    );
    if (status === OVERTAKEN) return;
    if (status && isFinal(status) && this.corrected.length === 0) this.receive(status);
    else void this.run(() => this.waitUntilFinal(importId));
  }

  /** Saves the changes to an employee's entry. */
  async change(employeeNumber: number, change: EntryChange): Promise<void> {
    const { importId } = this.draft!;
    const status = await payrollImportService.change(
      this.current,
      importId!,
      employeeNumber,
      change,
    );
    if (importId !== this.draft?.importId) return;
    this.saveDraft({ ...this.draft!, isEdited: true });
    if (isFinal(status)) this.receive(status);
    else void this.run(() => this.waitUntilFinal(importId!));
  }
  /** Loads the current entries. A save may have worked even if its response was lost. */
  async refresh(): Promise<void> {
    const { importId } = this.draft!;
    const status = await payrollImportService.status(this.current, importId!);
    if (importId === this.draft?.importId && isFinal(status)) this.receive(status);
  }

  get phase(): RequestPhase | undefined {
    return this.draft?.importId ? this.requests.phaseOf(this.draft.importId) : undefined;
  }
  /**
   * Rejects if the service refuses the payroll, or if its status can't be loaded. In both cases,
   * nothing was sent.
   */
  submit(): Promise<void> {
    return this.requests.send(this.draft!.importId!, null);
  }
  /**
   * Looks for the confirmation number in the plan's history. It is unknown if there are several
   * payrolls for that day.
   */
  private async findSent(importId: string): Promise<SubmittedImport | undefined> {
    const { importState } = await payrollImportService.status(this.current, importId);
    if (importState !== importStates.SUBMITTED) return undefined;
    const history = await loadHistory(this.current.company).catch(
      logAndSwallow('The payroll is sent all the same.'),
    );
    const sentForThisDay = (history ?? []).filter(
      ({ checkDate }) => checkDate === this.draft?.checkDate,
    );
    if (sentForThisDay.length > 1) return {};
    return { confirmationNumber: sentForThisDay[0]?.confirmationNumber };
  }
  /** If the service can't be reached, the page says that the result is unknown. */
  findOut(): Promise<void> {
    return this.requests.findOut(this.draft!.importId!).catch(Tracker.errors.log);
  }

  /** Starts a new import. Rejects if the service refuses it. */
  private async start(begin: (checkDate: Day) => Promise<{ id: string }>, fileName?: string) {
    this.dismiss();
    this.saveDraft({ ...this.draft!, fileName });
    await this.run(async () => {
      const started = await this.latestImport.take(begin(this.draft!.checkDate));
      if (started === OVERTAKEN) return OVERTAKEN;
      this.saveDraft({ ...this.draft!, importId: started.id });
      return this.waitUntilFinal(started.id);
    });
  }

  private async run(work: () => Promise<ImportStatus | typeof OVERTAKEN>) {
    Object.assign(this, { isRunning: true, failure: undefined });
    try {
      const status = await work();
      if (status === OVERTAKEN) return;
      this.receive(status);
      this.notifyIfNotWatched();
    } catch (error) {
      this.fail(error);
      if (!this.draft?.importId) throw error;
    }
  }

  private async waitUntilFinal(importId: string): Promise<ImportStatus | typeof OVERTAKEN> {
    const polling = new AbortController();
    this.polling = polling;
    const loadStatus = () => payrollImportService.status(this.current, importId);
    const status = await this.latestImport.take(
      poll(loadStatus, { until: isFinal, delays, maxDuration: longest, signal: polling.signal }),
    );
    if (status === OVERTAKEN) return OVERTAKEN;
    const corrections = correctionsIn(this.corrected, status.employees);
    if (corrections.length === 0) return status;
    const result = await this.latestImport.take(this.correct(importId, corrections));
    if (result === OVERTAKEN) return OVERTAKEN;
    this.corrected = [];
    this.saveDraft({ ...this.draft!, isEdited: true });
    return this.waitUntilFinal(importId);
  }
  private async correct(importId: string, corrections: readonly EntryCorrection[]) {
    try {
      for (const { employeeNumber, change } of corrections)
        await payrollImportService.change(this.current, importId, employeeNumber, change);
    } catch (error) {
      // A retry would be refused again.
      if (isRefusal(error)) this.corrected = [];
      throw error;
    }
  }

  private receive(status: ImportStatus) {
    Object.assign(this, { status, isRunning: false, failure: undefined });
    // The user has sent it in another window.
    if (status.importState === importStates.SUBMITTED && this.phase === undefined)
      void this.findOut();
  }
  private fail(error: unknown) {
    Tracker.errors.log(error);
    Object.assign(this, { isRunning: false, failure: error });
  }
  private confirm(importId: string, submitted: SubmittedImport | undefined) {
    if (!submitted) return;
    if (importId === this.draft?.importId)
      this.saveDraft({ ...this.draft, confirmationNumber: submitted.confirmationNumber ?? '' });
    tellChange(PAYROLLS_CHANGED);
  }

  /** Tells users who have left the page that the import is ready. */
  private notifyIfNotWatched() {
    if (this.watchers > 0) return;
    const textKey: Key = this.isUsable
      ? 'retirement.import.payroll.ready'
      : 'retirement.import.payroll.notReady';
    const checkDate = dayText(this.draft!.checkDate);
    // The message names the company, as the user may have selected another one in the meantime.
    void toast(textOf(textKey, checkDate, this.current.company.companyName));
  }

  private saveDraft(draft: Draft | undefined) {
    this.draft = draft;
    tabStorage.set(this.key, draft);
  }
}

/** Keeps one import for each company in a plan. */
export class PayrollImports {
  static readonly registeredName = 'PayrollImports';
  private readonly imports = new Map<string, PayrollImport>();

  importOf(current: CurrentSelection): PayrollImport {
    const key = `vandrel.retirement.payrollImport.${current.plan.id}.${current.company.companyId}`;
    const payroll = this.imports.get(key) ?? new PayrollImport(key, current);
    this.imports.set(key, payroll);
    return payroll;
  }
}
