import type { BigDecimal } from '@vandrel/framework/big-decimal';
import { ValidationError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { LocaleService, translator } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import { observed } from '@vandrel/framework/observed';
import { poll } from '@vandrel/framework/poll';
import { rightCodes, rightsOrNone } from '@vandrel/framework/rights';
import { type ImportedRow, type RowFault, RowImport } from '@vandrel/framework/row-import';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { decimalToMinute, isNonZero } from '@vandrel/payroll/figures';
import type {
  ImportContext,
  ImportHost,
  ImportMessage,
  ImportResult,
} from '@vandrel/payroll/launch';
import type {
  ImportedPay,
  ImportPreviewCheck,
  ImportPreviewPayComponent,
  ImportPreviewWorker,
  PreviewTable,
} from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { quon } from '@vandrel/quon/quon';
import { difference, groupBy, isEqual, partition, union, uniqBy } from 'es-toolkit';
import { observable, reaction, runInAction, when } from 'mobx';
import { editEntry } from './edit-entry';
import { type ExistingPay, existingFigureOf, isReplaced, readExistingPay } from './existing-pay';
import { faultsOf, readPay, totalOf } from './hours';
import { saveHours } from './save-hours';
import { saveImportArrangement } from './smart-layout';
import type { Key } from './texts/en';

const textOf = translator<Key>();

export interface ImportProps extends ImportContext, ImportHost {
  client: ClientSelectionItem;
  caid: string;
}

export type ImportEntry = ImportedRow<ImportPreviewCheck>;

/**
 * Names of feature switches. With `review`, hours that the service refuses are corrected here.
 * Without it, the payroll shows the errors.
 */
const switches = {
  review: 'PAYROLL_ITT_REVIEW_SAVED_CHECKS',
  arrangement: 'PAYROLL_ITT_APPLY_CUSTOM_FILTER_AND_LAYOUT',
};
export const leaveOutOption = 'leaveOut';
const entryView = 'PAYROLL_ENTRY_VIEW';

let currentImport: ImportController | undefined;

/**
 * Tells how many of the imported hours are lost if the user leaves now. Waits until hours that are
 * being sent are saved. With "some", the payroll already has other hours from the file, or may have
 * them.
 */
export async function unsavedHoursExtent(): Promise<'none' | 'some' | 'all'> {
  const { rowImport } = currentImport ?? {};
  await when(() => !rowImport?.isSaving);
  if (!rowImport || rowImport.unsaved.length === 0) return 'none';
  return rowImport.includedRows.some(({ canChange }) => !canChange) ? 'some' : 'all';
}

/**
 * The state of an import. It reads a file, lets the user review it, saves the hours and opens the
 * payroll.
 */
export class ImportController {
  currentPreviewTable: PreviewTable | null = null;
  /** All entries that had errors since the review began, even if they are correct by now. */
  initialIssues: readonly ImportEntry[] = [];
  /** True while the list shows only entries that had errors. */
  showsOnlyIssues = false;
  /** True while the user chooses another file to replace this one. */
  isChoosingFile = false;
  saveError: unknown = undefined;
  isBusy = false;
  /** The earning that the user has chosen for each column whose name isn't known. */
  readonly earningByColumn = observable.map<string, string>();
  readonly rowImport = new RowImport<ImportPreviewCheck>({
    key: ({ id }) => id,
    read: (file, signal) => this.analyze(file, signal),
    check: (check, checks) =>
      faultsOf(this.withCompanyEarnings(check), checks, {
        ...this.currentPreviewTable,
        canEnterPay: this.canEnterPay,
      }),
    save: (checks) => this.save(checks),
  });
  readonly gross = new Load((checks: readonly ImportedPay[]) =>
    payrollService.importedGross(this.key, { checks }),
  );
  private readonly existingPay = new Load(() => readExistingPay(this.key));
  private arrangement: Partial<ImportResult> | undefined = undefined;
  /** The service's notes on saved hours, for example that they aren't paid. */
  private notes: readonly ImportMessage[] = [];
  private canEnterPay = false;
  private hasEnded = false;

  constructor(
    readonly props: ImportProps,
    private readonly setDirty: (isDirty: boolean) => void,
  ) {
    observed(this);
  }

  connect() {
    this.hasEnded = false;
    currentImport = this;
    return [
      reaction(
        () => this.rowImport.rows,
        () => this.startReview(),
      ),
      // The service may find further errors when it saves.
      reaction(
        () => this.rowImport.faulty,
        (faulty) => this.takeIssues(faulty),
      ),
      reaction(
        () => this.rowImport.unsaved.length > 0,
        (isDirty) => this.setDirty(isDirty),
      ),
      reaction(
        () => this.payableChecks,
        (checks) => void this.gross.clearAndLoad(checks),
        { equals: isEqual },
      ),
      this.rowImport.end,
      this.gross.end,
      this.existingPay.end,
      () => {
        this.hasEnded = true;
        if (currentImport === this) currentImport = undefined;
      },
    ];
  }

  /** The columns of the file. The service may leave out a person's empty cells. */
  private get columns(): readonly ImportPreviewPayComponent[] {
    const checks = this.currentPreviewTable?.workerChecks ?? [];
    const cells = checks.flatMap(({ payComponents }) => payComponents);
    return uniqBy(cells, ({ name }) => name);
  }
  get unknownColumns(): readonly string[] {
    return this.columns.filter(({ cltPcId }) => cltPcId === undefined).map(({ name }) => name);
  }
  /**
   * Returns the earnings that are still available for a column. Each earning can have only one
   * column.
   */
  earningsFor(column: string): PreviewTable['availableEarnings'] {
    const takenIds = new Set(this.columns.map(({ cltPcId }) => `${cltPcId}`));
    for (const [otherColumn, earningId] of this.earningByColumn)
      if (otherColumn !== column) takenIds.add(earningId);
    const earnings = this.currentPreviewTable?.availableEarnings ?? [];
    return earnings.filter(({ cltPcId }) => !takenIds.has(`${cltPcId}`));
  }
  setEarningFor(column: string, earning: string): void {
    if (earning) this.earningByColumn.set(column, earning);
    else this.earningByColumn.delete(column);
  }
  /**
   * Replaces unknown columns with the earnings that the user has chosen for them. Columns that are
   * left out or not decided yet are removed.
   */
  withCompanyEarnings(check: ImportPreviewCheck): ImportPreviewCheck {
    if (check.payComponents.every(({ cltPcId }) => cltPcId !== undefined)) return check;
    const payComponents = check.payComponents.flatMap((pay) => {
      if (pay.cltPcId !== undefined) return [pay];
      const earningId = this.earningByColumn.get(pay.name);
      const earning = this.currentPreviewTable?.availableEarnings.find(
        ({ cltPcId }) => `${cltPcId}` === earningId,
      );
      return earning ? [{ ...pay, cltPcId: earning.cltPcId, measure: earning.measure }] : [];
    });
    return { ...check, payComponents };
  }

  totalIn(check: ImportPreviewCheck, measure: ImportPreviewPayComponent['measure']): BigDecimal {
    return totalOf(this.withCompanyEarnings(check), measure);
  }

  /** Returns hours in the company's format, such as "7:30" or "7.5". */
  hoursText(hours: BigDecimal): string {
    return this.props.hasMinutesTimePreference
      ? decimalToMinute(hours.toString())
      : figureText(hours);
  }

  get resolvedIssues(): readonly ImportEntry[] {
    return this.initialIssues.filter(({ faults }) => faults.length === 0);
  }
  /**
   * Employees who keep hours that aren't in the file, with the earnings. These may come from an
   * earlier import.
   */
  get peopleKeepingPay(): readonly string[] {
    return this.peopleWithExistingPay(
      this.rowImport.includedRows,
      (existing, payInFile) => !payInFile && isNonZero(existingFigureOf(existing, 'HOURS')),
    );
  }
  /**
   * Employees whose pay this import would replace, with the earnings. It may have been entered by
   * hand.
   */
  get peopleWithReplacedPay(): readonly string[] {
    return this.peopleWithExistingPay(
      this.rowImport.unsaved,
      (existing, payInFile) => payInFile !== undefined && isReplaced(existing, payInFile),
    );
  }
  /**
   * Returns for example "Tomas Brandt (Overtime)" for each employee with existing pay that matches.
   * `payInFile` is what the file has for the same earning.
   */
  private peopleWithExistingPay(
    entries: readonly ImportEntry[],
    matches: (existing: ExistingPay, payInFile?: ImportPreviewPayComponent) => boolean,
  ): readonly string[] {
    const keyOf = (workerId: unknown, earningId: unknown) => `${workerId} ${earningId}`;
    const payInFile = new Map<string, ImportPreviewPayComponent>();
    for (const { value } of entries) {
      const { worker, payComponents } = this.withCompanyEarnings(value);
      for (const pay of payComponents) payInFile.set(keyOf(worker?.id, pay.cltPcId), pay);
    }
    const allExisting = this.existingPay.value ?? [];
    const matching = allExisting.filter((existing) =>
      matches(existing, payInFile.get(keyOf(existing.pk, existing.cltPcId))),
    );
    const matchingByWorkerId = groupBy(matching, ({ pk }) => pk);
    const workers = this.currentPreviewTable?.availableWorkers ?? [];
    return workers.flatMap(({ id, workerName }) => {
      const earnings = matchingByWorkerId[id]?.map(({ name }) => name);
      return earnings ? [`${workerName} (${earnings.join(', ')})`] : [];
    });
  }
  get issueCount(): number {
    const undecidedColumns = this.unknownColumns.filter((name) => !this.earningByColumn.has(name));
    return this.rowImport.faulty.length + undecidedColumns.length;
  }
  private get payableChecks(): readonly ImportedPay[] {
    return this.rowImport.includedRows.flatMap(({ value, faults }) => {
      const { worker, payComponents } = this.withCompanyEarnings(value);
      if (!worker || faults.length > 0) return [];
      const readPayComponents = payComponents.map((pay) => ({
        ...pay,
        value: readPay(pay).figure?.toString() ?? null,
      }));
      return [{ workerId: worker.id, payComponents: readPayComponents }];
    });
  }

  showIssues(): void {
    this.showsOnlyIssues = true;
  }
  showAll(): void {
    this.showsOnlyIssues = false;
  }
  chooseOtherFile(): void {
    this.isChoosingFile = true;
  }
  keepFile(): void {
    this.isChoosingFile = false;
  }
  /** An entry that may already be in the payroll can't be edited here, only in pay entry. */
  edit(entry: ImportEntry | undefined): void {
    if (entry?.canChange && !this.isBusy) editEntry(this, entry);
  }
  goTo({ id }: ImportMessage): void {
    this.edit(this.rowImport.rows.find(({ key }) => key === id));
  }
  /**
   * Returns the employees who can be chosen for an entry. Those who already have hours in the file
   * are left out. Names that are similar to the one in the file come first.
   */
  availableFor({ value: { writtenName, worker } }: ImportEntry): readonly ImportPreviewWorker[] {
    const takenIds = new Set(this.rowImport.includedRows.map(({ value }) => value.worker?.id));
    const workers = this.currentPreviewTable?.availableWorkers ?? [];
    const free = workers.filter(({ id }) => id === worker?.id || !takenIds.has(id));
    const wordBeginningsOf = (name: string) =>
      name
        .toLowerCase()
        .split(/[\s,]+/)
        .map((word) => word.slice(0, 3));
    const writtenBeginnings = new Set(wordBeginningsOf(writtenName));
    const isSimilar = ({ workerName }: ImportPreviewWorker) =>
      wordBeginningsOf(workerName).some((beginning) => writtenBeginnings.has(beginning));
    const [similar, others] = partition(free, isSimilar);
    return [...similar, ...others];
  }
  closeError(): void {
    this.saveError = undefined;
  }

  /**
   * Saves the reviewed hours and opens the payroll. A retry sends only what hasn't been saved yet.
   */
  async completeDataReview(): Promise<void> {
    if (this.isBusy) return;
    if (this.issueCount > 0) {
      await warn('highlightedItemsDialog');
      return;
    }
    this.isBusy = true;
    this.saveError = undefined;
    try {
      const hasChanged = await this.warnIfPayWasEntered();
      if (hasChanged) return;
      await this.rowImport.save();
      if (isSwitchedOn(switches.review) && this.messages.length > 0) return;
      await this.openPayroll();
    } catch (error) {
      quon.tracker.error(error);
      this.setDirty(this.rowImport.unsaved.length > 0);
      this.saveError = error;
    } finally {
      this.isBusy = false;
    }
  }

  /**
   * Warns the user if another one has entered pay since the file was read, and the import would
   * replace it. Resolves with true in that case.
   */
  private async warnIfPayWasEntered(): Promise<boolean> {
    await this.existingPay.settled();
    const shownInReview = this.peopleWithReplacedPay;
    await this.existingPay.reload();
    if (this.existingPay.state === 'failed') throw this.existingPay.error;
    const added = difference(this.peopleWithReplacedPay, shownInReview);
    if (added.length === 0) return false;
    await warn('payEnteredDialog', added.join(', '));
    return true;
  }

  private async openPayroll() {
    if (isSwitchedOn(switches.arrangement)) this.arrangement ??= await this.saveArrangement();
    if (this.hasEnded) return;
    // All remaining hours are saved or refused. The payroll shows the refusals, so the user needs
    // no warning when they leave.
    this.setDirty(false);
    await this.props.submitPayrollFn({
      view: entryView,
      messages: [...this.messages, ...this.notes, this.successMessage],
      ...this.arrangement,
    });
  }
  /**
   * Saves a filter and a layout for the imported hours. The import goes on without them if that
   * fails.
   */
  private async saveArrangement() {
    const workerChecks = this.rowImport.includedRows.map(({ value }) =>
      this.withCompanyEarnings(value),
    );
    return saveImportArrangement(this.props.client, { workerChecks }).catch(
      (error) => void quon.tracker.error(error),
    );
  }

  /**
   * The errors that the service has found. Each is removed when its entry is corrected or left out.
   */
  get messages(): readonly ImportMessage[] {
    return this.rowImport.unsaved.flatMap(({ value, refusals }) =>
      refusals.map((fault) => messageOf(value, fault, 'error')),
    );
  }
  private get successMessage(): ImportMessage {
    const { text } = inject(LocaleService);
    const count = this.rowImport.rows.filter(({ state }) => state === 'saved').length;
    const key: Key =
      count === 1 ? 'timeImport.message.importedText' : 'timeImport.message.importedTexts';
    return {
      id: 'imported',
      severity: 'info',
      title: text('timeImport.message.imported'),
      description: text(key, [this.rowImport.file?.name, count]),
    };
  }

  /** Called when a new file has been read. */
  private startReview() {
    this.initialIssues = this.rowImport.faulty;
    this.showsOnlyIssues = false;
    this.isChoosingFile = false;
    this.saveError = undefined;
    this.arrangement = undefined;
    this.notes = [];
    void this.existingPay.clearAndLoad();
  }

  private takeIssues(faulty: readonly ImportEntry[]) {
    this.initialIssues = union(this.initialIssues, faulty);
  }

  private async analyze(file: File, signal: AbortSignal): Promise<readonly ImportPreviewCheck[]> {
    const form = new FormData();
    form.append('file', file);
    const { id } = await payrollService.analyzeTime(this.key, form);
    const loadAnalysis = () => payrollService.timeAnalysis({ ...this.key, id });
    const { preview, problem } = await poll(loadAnalysis, {
      until: ({ status }) => status !== 'RUNNING',
      signal,
    });
    const { pay } = await rightsOrNone(this.props.caid, rightCodes);
    if (!preview?.workerChecks) {
      throw Object.defineProperty(new ValidationError('The file cannot be read.'), 'messageGroup', {
        value: problem && { messages: [problem] },
        writable: true,
      });
    }
    const { workerChecks, availableWorkers = [], availableEarnings = [] } = preview;
    runInAction(() => {
      this.currentPreviewTable = { ...preview, availableWorkers, availableEarnings };
      this.canEnterPay = pay.isEnabled && !pay.masked;
      this.earningByColumn.clear();
    });
    const nameOf = ({ writtenName, worker }: ImportPreviewCheck) =>
      writtenName || worker?.workerName || textOf('timeImport.workerSelector.blankWorkerName');
    return workerChecks.map((check) => ({ ...check, writtenName: nameOf(check) }));
  }

  private async save(
    checks: readonly ImportPreviewCheck[],
  ): Promise<ReadonlyMap<ImportPreviewCheck, readonly RowFault[]>> {
    const checksBySent = new Map(checks.map((check) => [this.withCompanyEarnings(check), check]));
    const { refused, noted } = await saveHours(this.key, [...checksBySent.keys()]);
    const newNotes = [...noted].flatMap(([sentCheck, notes]) =>
      notes.map((note) => messageOf(sentCheck, note, 'warning')),
    );
    this.notes = [...this.notes, ...newNotes];
    return new Map(
      Array.from(refused, ([sentCheck, faults]) => [checksBySent.get(sentCheck)!, faults]),
    );
  }

  private get key() {
    return { clientId: this.props.client.displayId, payPeriodId: this.props.payPeriodId };
  }
}

const messageOf = (
  check: ImportPreviewCheck,
  { text, args }: RowFault,
  severity: ImportMessage['severity'],
): ImportMessage => ({
  id: check.id,
  severity,
  title: check.worker?.workerName ?? check.writtenName,
  description: inject(LocaleService).text(text, args),
  actionable: severity === 'error',
});

const warn = (dialog: 'highlightedItemsDialog' | 'payEnteredDialog', ...args: string[]) =>
  quon.api.dialogs.launchWarningDialog({
    title: textOf(`timeImport.${dialog}.caption`),
    body: textOf(`timeImport.${dialog}.description`, ...args),
    primaryButtonText: textOf('timeImport.highlightedItemsDialog.okButton'),
  });
