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
import { difference, groupBy, isEqual, sortBy, union, uniqBy } from 'es-toolkit';
import { observable, reaction, runInAction, when } from 'mobx';
import { editEntry } from './edit-entry';
import { type ExistingPay, existingFigureOf, isReplaced, readExistingPay } from './existing-pay';
import { faultsOf, readPay } from './hours';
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

let current: ImportController | undefined;

/**
 * For whoever wants to leave: what is on its way cannot be given up any more, so this is about what
 * is left once it has arrived.
 * - some: the payroll has others, or may have them.
 */
export async function unsavedHoursExtent(): Promise<'none' | 'some' | 'all'> {
  const { rowImport } = current ?? {};
  await when(() => !rowImport?.isSaving);
  if (!rowImport || rowImport.unsaved.length === 0) return 'none';
  return rowImport.wanted.some(({ canChange }) => !canChange) ? 'some' : 'all';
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
  isFocused = false;
  /** True while the user chooses another file to replace this one. */
  isChoosing = false;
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
    current = this;
    return [
      reaction(
        () => this.rowImport.rows,
        () => this.begin(),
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
        () => this.payable,
        (checks) => void this.gross.run(checks),
        { equals: isEqual },
      ),
      this.rowImport.end,
      this.gross.end,
      this.existingPay.end,
      () => {
        this.hasEnded = true;
        if (current === this) current = undefined;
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
    const taken = new Set(
      [...this.earningByColumn].filter(([name]) => name !== column).map(([, id]) => id),
    );
    for (const { cltPcId } of this.columns) taken.add(`${cltPcId}`);
    const earnings = this.currentPreviewTable?.availableEarnings ?? [];
    return earnings.filter(({ cltPcId }) => !taken.has(`${cltPcId}`));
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
    const payComponents = check.payComponents.flatMap((one) => {
      const id = this.earningByColumn.get(one.name);
      const earning = this.currentPreviewTable?.availableEarnings.find(
        ({ cltPcId }) => `${cltPcId}` === id,
      );
      return one.cltPcId !== undefined
        ? one
        : earning
          ? { ...one, cltPcId: earning.cltPcId, measure: earning.measure }
          : [];
    });
    return { ...check, payComponents };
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
    return this.whoHas(
      this.rowImport.wanted,
      (there, pay) => !pay && isNonZero(existingFigureOf(there, 'HOURS')),
    );
  }
  /**
   * Employees whose pay this import would replace, with the earnings. It may have been entered by
   * hand.
   */
  get peopleWithReplacedPay(): readonly string[] {
    return this.whoHas(
      this.rowImport.unsaved,
      (there, pay) => pay !== undefined && isReplaced(there, pay),
    );
  }
  /** `pay` is what the file has for the same earning. */
  private whoHas(
    entries: readonly ImportEntry[],
    isMeant: (there: ExistingPay, pay?: ImportPreviewPayComponent) => boolean,
  ): readonly string[] {
    const keyOf = (pk: unknown, earning: unknown) => `${pk} ${earning}`;
    const named = entries.map(({ value }) => this.withCompanyEarnings(value));
    const inFile = new Map(
      named.flatMap(({ worker, payComponents }) =>
        payComponents.map((one) => [keyOf(worker?.id, one.cltPcId), one]),
      ),
    );
    const meant =
      this.existingPay.value?.filter((there) =>
        isMeant(there, inFile.get(keyOf(there.pk, there.cltPcId))),
      ) ?? [];
    const earnings = groupBy(meant, ({ pk }) => pk);
    return (this.currentPreviewTable?.availableWorkers ?? []).flatMap(({ id, workerName }) =>
      earnings[id] ? `${workerName} (${earnings[id].map(({ name }) => name).join(', ')})` : [],
    );
  }
  get issueCount(): number {
    return (
      this.rowImport.faulty.length +
      this.unknownColumns.filter((name) => !this.earningByColumn.has(name)).length
    );
  }
  private get payable(): readonly ImportedPay[] {
    return this.rowImport.wanted.flatMap(({ value, faults }) => {
      const { worker, payComponents } = this.withCompanyEarnings(value);
      const paid = payComponents.map((one) => ({
        ...one,
        value: readPay(one).figure?.toString() ?? null,
      }));
      return worker && faults.length === 0 ? { workerId: worker.id, payComponents: paid } : [];
    });
  }

  focus(isFocused: boolean): void {
    this.isFocused = isFocused;
  }
  choose(isChoosing: boolean): void {
    this.isChoosing = isChoosing;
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
    const taken = new Set(this.rowImport.wanted.map(({ value }) => value.worker?.id));
    const free =
      this.currentPreviewTable?.availableWorkers.filter(
        ({ id }) => id === worker?.id || !taken.has(id),
      ) ?? [];
    const beginnings = (name: string) =>
      name
        .toLowerCase()
        .split(/[\s,]+/)
        .map((word) => word.slice(0, 3));
    const written = new Set(beginnings(writtenName));
    return sortBy(free, [
      ({ workerName }) => (beginnings(workerName).some((one) => written.has(one)) ? 0 : 1),
    ]);
  }
  closeError(): void {
    this.saveError = undefined;
  }

  /**
   * Saves the reviewed hours and opens the payroll. A retry sends only what hasn't been saved yet.
   */
  async completeDataReview(): Promise<void> {
    if (this.isBusy) return;
    if (this.issueCount > 0) return void (await warn('highlightedItemsDialog'));
    this.isBusy = true;
    this.saveError = undefined;
    try {
      if (await this.isPayEntered()) return;
      await this.rowImport.save();
      if (isSwitchedOn(switches.review) && this.messages.length > 0) return;
      await this.handOver();
    } catch (error) {
      quon.tracker.error(error);
      this.setDirty(this.rowImport.unsaved.length > 0);
      this.saveError = error;
    } finally {
      this.isBusy = false;
    }
  }

  /**
   * True if another user has entered pay since the file was read, and the import would replace it.
   * The user is warned first.
   */
  private async isPayEntered(): Promise<boolean> {
    await this.existingPay.settled();
    const named = this.peopleWithReplacedPay;
    await this.existingPay.again();
    if (this.existingPay.state === 'failed') throw this.existingPay.error;
    const entered = difference(this.peopleWithReplacedPay, named);
    if (entered.length === 0) return false;
    await warn('payEnteredDialog', entered.join(', '));
    return true;
  }

  private async handOver() {
    if (isSwitchedOn(switches.arrangement)) this.arrangement ??= await this.arrange();
    if (this.hasEnded) return;
    // All remaining hours are saved or refused. The payroll shows the refusals, so the user needs
    // no warning when they leave.
    this.setDirty(false);
    await this.props.submitPayrollFn({
      view: entryView,
      messages: [...this.messages, ...this.notes, ...this.success],
      ...this.arrangement,
    });
  }
  /**
   * Saves a filter and a layout for the imported hours. The import goes on without them if that
   * fails.
   */
  private async arrange() {
    const workerChecks = this.rowImport.wanted.map(({ value }) => this.withCompanyEarnings(value));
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
  private get success(): ImportMessage[] {
    const { text } = inject(LocaleService);
    const count = this.rowImport.rows.filter(({ state }) => state === 'saved').length;
    const key: Key =
      count === 1 ? 'timeImport.message.importedText' : 'timeImport.message.importedTexts';
    const description = text(key, [this.rowImport.file?.name, count]);
    return [
      { id: 'imported', severity: 'info', title: text('timeImport.message.imported'), description },
    ];
  }

  /** Called when a new file has been read. */
  private begin() {
    this.initialIssues = this.rowImport.faulty;
    Object.assign(this, {
      isFocused: false,
      isChoosing: false,
      saveError: undefined,
      arrangement: undefined,
      notes: [],
    });
    void this.existingPay.run();
  }

  private takeIssues(faulty: readonly ImportEntry[]) {
    this.initialIssues = union(this.initialIssues, faulty);
  }

  private async analyze(file: File, signal: AbortSignal): Promise<readonly ImportPreviewCheck[]> {
    const form = new FormData();
    form.append('file', file);
    const { id } = await payrollService.analyzeTime(this.key, form);
    const ask = () => payrollService.timeAnalysis({ ...this.key, id });
    const { preview, problem } = await poll(ask, {
      until: ({ status }) => status !== 'RUNNING',
      signal,
    });
    const { pay } = await rightsOrNone(this.props.caid, rightCodes);
    if (!preview?.workerChecks) {
      const group = problem && { messages: [problem] };
      throw Object.defineProperty(new ValidationError('The file cannot be read.'), 'messageGroup', {
        value: group,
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
    const sent = new Map(checks.map((check) => [this.withCompanyEarnings(check), check]));
    const { refused, noted } = await saveHours(this.key, [...sent.keys()]);
    this.notes = [
      ...this.notes,
      ...Array.from(noted, ([check, notes]) =>
        notes.map((note) => messageOf(check, note, 'warning')),
      ).flat(),
    ];
    return new Map(Array.from(refused, ([check, faults]) => [sent.get(check)!, faults]));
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
