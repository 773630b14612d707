import { BigDecimal } from '@vandrel/framework/big-decimal';
import { KnownRecord } from '@vandrel/framework/known-record';
import {
  type MessageStatus,
  messageStatusOf,
  type ServerMessage,
} from '@vandrel/framework/messages';
import { deriveRecord } from '@vandrel/framework/rights';
import { bigDecimalOf, isNonZero, type Limits, limits, sum } from '@vandrel/payroll/figures';
import type {
  CheckChanges,
  CheckFields,
  CheckRecord,
  CheckTypeValue,
  CheckWithholdingsRecord,
  ClientPayComponent,
  DistributionShare,
  PayComponentKind,
  WithholdingRecord,
  WorkerRecord,
} from '@vandrel/payroll/records';
import { payFigures } from '@vandrel/payroll/service';
import { isEmptyObject, isEqual, mapValues, partition, sortBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import type { Key } from '../texts/en';
import { chosenAssignmentsFor } from './assigned';
import { DepositLine } from './deposit-line';
import {
  type CurrentCheckRecord,
  type EditConflict,
  editConflictsIn,
  partsWithRecords,
  recordsByAccount,
  recordsByLine,
} from './edit-conflicts';
import { type EditedPart, editedRecord, type FigureNames } from './edited-record';
import { cachedGetter, observableField } from './observable-record';
import { newPayComponent, PayComponent } from './pay-component';
import type { PayrollPayee } from './payroll-payee';
import {
  type CheckWithholdings,
  LocalWithholding,
  StateWithholding,
  Withholding,
} from './withholding';

/** A check that was sent to the service, with the unsaved values of each part at that time. */
export interface SentCheck {
  readonly body: CheckChanges;
  readonly sentValues: ReadonlyMap<EditedPart, object>;
  /**
   * An earlier request for this check that had no response either. It may have been saved even if
   * this one is refused.
   */
  readonly earlier: SentCheck | undefined;
}

/** The first or last day that a check pays for, if it differs from the payroll's. */
export type CheckDayField = 'overdStartDate' | 'overdEndDate';

const nothingSent: SentCheck['sentValues'] = new Map();
const invertedMap = <K, V>(map: ReadonlyMap<K, V>): Map<V, K> =>
  new Map([...map].map(([key, value]) => [value, key]));
const wantedNetPayLimits = limits('0.01', '9999999.99', 2);

/**
 * One check of a payee. There is only one object per check while the payroll is open, and every
 * view uses it. It combines the service's data with the user's changes.
 */
export class PayrollCheck extends editedRecord<Omit<CheckFields, 'depositInstructions'>>({
  id: 'value',
  checkSequenceNumber: 'value',
  checkType: 'value',
  checkParameters: 'value',
  checkNumber: 'value',
  originalCheckNumber: 'value',
  alternateID: 'value',
  templateId: 'value',
  overdStartDate: 'value',
  overdEndDate: 'value',
  isDirectDepositBlocked: 'value',
  isTimeOffBlocked: 'value',
  locallyPrintedIndicator: 'value',
  printCheckDate: 'value',
  amount: 'figure',
  grossAmount: 'figure',
  taxAmount: 'figure',
  deductionAmount: 'figure',
  netPayAmount: 'figure',
}) {
  @observableField payComponents: readonly PayComponent[] = [];
  @observableField depositInstructions: readonly DepositLine[] = [];
  /** Undefined until the user opens the check. */
  @observableField checkWithholdings: CheckWithholdings | undefined = undefined;
  /** The latest errors, warnings and notes from the service. */
  @observableField messages: readonly ServerMessage[] = [];
  /** The check as another user saved it. Set until the user has resolved the conflict. */
  @observableField conflictingRecord: CurrentCheckRecord | undefined = undefined;
  /** True while the check is being saved. It can still be edited. */
  @observableField _isProcessing = false;
  /** The changed distribution of its pay. Undefined once the service has saved it. */
  @observableField distribution: readonly DistributionShare[] | undefined = undefined;
  /** The distribution as the service has it. Undefined until it is loaded. */
  readonly knownDistribution = new KnownRecord<readonly DistributionShare[] | undefined>(undefined);
  @observableField isPrinting = false;
  /** True if the first day is after the last one, or a date is incomplete. */
  @observableField invalidDateError = false;
  /** The dates that are only partly typed. */
  @observableField unfinishedDays: readonly CheckDayField[] = [];
  private currentUnansweredSave: SentCheck | undefined = undefined;
  @observableField private isDirty = false;
  private isMarkedForSaving = false;

  constructor(
    { payComponents, depositInstructions, checkWithholdings, ...fields }: CheckRecord,
    readonly payee: PayrollPayee,
    private readonly dirtyChecks: Set<PayrollCheck>,
  ) {
    super(fields);
    this.payComponents = payComponents.map((record) => new PayComponent(record, this));
    this.depositInstructions = (depositInstructions ?? []).map(
      (record) => new DepositLine(record, this),
    );
    if (checkWithholdings) this.receiveWithholdings(checkWithholdings);
  }

  /**
   * The request to save the check, until its response arrives. Even if the response is lost, the
   * check may have been saved. It counts as unsaved until that is known.
   */
  get unansweredSave(): SentCheck | undefined {
    return this.currentUnansweredSave;
  }
  set unansweredSave(sent: SentCheck | undefined) {
    this.currentUnansweredSave = sent;
    this.afterEdit();
  }

  getId(): string | undefined {
    return this.id.entityKey;
  }
  /** Returns the key, or the correlation id while the check isn't saved. */
  getRelatedId(): string | undefined {
    return this.id.entityKey ?? this.id.correlationId;
  }
  isNewCheck(): boolean {
    return this.id.entityKey === undefined;
  }
  get arrayIndex(): number {
    return this.payee.getArrayIndexOfCheck(this);
  }
  getWorker() {
    return this.payee.worker;
  }
  getClientComponent(key: string) {
    return this.payee.componentOf(key);
  }

  getIsManual(): boolean {
    return this.hasType('MANUAL');
  }
  getIsPrecalc(): boolean {
    return this.hasType('PRE_CALCD');
  }
  getIsVoid(): boolean {
    return this.hasType('VOID');
  }
  getIsDisability(): boolean {
    return this.hasType('DISABILITY');
  }
  /** True for checks that this payroll only records. Their pay can't be changed here. */
  getIsOtherCheck(): boolean {
    return this.getIsVoid() || this.getIsDisability();
  }

  get addsToPayEarnings(): PayComponent[] {
    return this.getAllAddsToPayEarningsIncludingBlocked().filter((line) => !line.blocked);
  }
  getAllAddsToPayEarningsIncludingBlocked(): PayComponent[] {
    return this.linesOf('earning');
  }
  get otherItemEarnings(): PayComponent[] {
    return this.getAllOtherItemEarnings().filter((line) => !line.blocked);
  }
  getAllOtherItemEarnings(): PayComponent[] {
    return this.linesOf('otherItem');
  }
  get deductions(): PayComponent[] {
    return this.getAllDeductions().filter((line) => !line.blocked);
  }
  getAllDeductions(): PayComponent[] {
    return this.linesOf('deduction');
  }

  /** True if the check is printed or being printed, so that it can't be changed. */
  get isOnPaper(): boolean {
    return this.locallyPrintedIndicator || this.isPrinting;
  }

  /** Marks the check as printed, and discards unsaved changes. */
  markPrinted(): void {
    runInAction(() => {
      this.discardChanges();
      this.locallyPrintedIndicator = true;
      this.accept(this.toRecord());
    });
  }

  /**
   * True if the check pays nothing. It then doesn't count. False for saved checks whose pay the
   * user may not see.
   */
  get isEmpty(): boolean {
    if (this.payee.isVendor) return !isNonZero(this.amount);
    if (this.hasHidden && !this.isNewCheck()) return false;
    const isNetEntered =
      (this.checkParameters.checkEntryMethod === 'NTOG' || this.getIsManual()) &&
      isNonZero(this.netPayAmount);
    return (
      !isNetEntered &&
      !this.payComponents.some((line) => line.kind !== 'deduction' && line.hasEntry)
    );
  }
  /**
   * True if all pay was removed from a saved check. An invalid entry doesn't count as removed,
   * because it may be a typing error.
   */
  get isEmptied(): boolean {
    if (this.isNewCheck() || !this.isEmpty || this.hasFaultyEntries) return false;
    const { amount, netPayAmount } = this.savedRecord;
    const hasSavedAmount = [amount, netPayAmount].some((figure) => isNonZero(bigDecimalOf(figure)));
    return (
      hasSavedAmount ||
      this.payComponents.some((line) => line.kind !== 'deduction' && line.hasStoredEntry)
    );
  }
  /**
   * True if the check is part of the payroll. An entered zero is enough: the check then has the
   * payee's recurring pay.
   */
  get isCounted(): boolean {
    return !this.isNewCheck() || !this.isEmpty || (this.isDirty && !this.hasFaultyEntries);
  }
  /**
   * True for an additional check that already pays something, such as a bonus. Typing from payee to
   * payee skips it.
   */
  get isExtraCheck(): boolean {
    return this.arrayIndex > 0 && !this.isEmpty;
  }
  /**
   * The exact gross pay as displayed. It is the service's figure until something is changed. Null
   * if the user may not see it.
   */
  @cachedGetter get total(): BigDecimal | null {
    const lines = this.addsToPayEarnings;
    if (this.grossAmount === null || lines.some((line) => line.isTotalHidden)) return null;
    if (!this.isCounted) return BigDecimal.ZERO;
    if (this.payee.isVendor) return this.amount ?? BigDecimal.ZERO;
    if (!this.isDirty && this.grossAmount) return this.grossAmount;
    return sum(lines.map((line) => line.total!));
  }
  @cachedGetter get totalHours(): BigDecimal {
    if (!this.isCounted) return BigDecimal.ZERO;
    const paidLines = this.addsToPayEarnings.filter((line) => !line.memoOnly);
    return sum(paidLines.map((line) => line.hours ?? BigDecimal.ZERO));
  }

  /** True if the check pays hours, and not only a bonus. */
  private get paysTime(): boolean {
    return this.addsToPayEarnings.some((line) => line.isPayRateTypeHours() && line.hasEntry);
  }

  /** The net pay may be zero only on a manual check. */
  override limitsOf(name: FigureNames<CheckFields>): Limits {
    return name === 'netPayAmount' && !this.getIsManual()
      ? wantedNetPayLimits
      : super.limitsOf(name);
  }

  isUIDirty(): boolean {
    return this.isDirty;
  }
  /** Marks the check so that the next save sends it even without changes. */
  markUIDirty(): void {
    this.isMarkedForSaving = true;
    this.afterEdit();
  }
  /**
   * Sets how the pay is distributed over several jobs or labor assignments. Without shares, the
   * last saved distribution applies.
   */
  setDistribution(shares: readonly DistributionShare[] | undefined): void {
    runInAction(() => {
      this.distribution = shares;
      this.afterEdit();
    });
  }
  override discardChanges(): void {
    runInAction(() => {
      this.currentUnansweredSave = undefined;
      this.isMarkedForSaving = false;
      this.distribution = undefined;
      this.messages = [];
      this.conflictingRecord = undefined;
      this.invalidDateError = false;
      this.unfinishedDays = [];
      this.payComponents = this.payComponents.filter(
        (line) => !line.isNewPayComp() || line.isOffered || line.recurring,
      );
      for (const part of this.otherParts) part.discardChanges();
      super.discardChanges();
    });
  }

  /**
   * Updates whether the check has unsaved changes. Its lines and taxes call this after every edit.
   */
  override afterEdit(): void {
    const isDirty =
      this.isMarkedForSaving ||
      this.distribution !== undefined ||
      this.unfinishedDays.length > 0 ||
      this.unansweredSave !== undefined ||
      this.parts.some((part) => part.needsSending);
    if (isDirty === this.isDirty) return;
    runInAction(() => {
      this.isDirty = isDirty;
      if (isDirty) this.dirtyChecks.add(this);
      else {
        this.dirtyChecks.delete(this);
        // Errors are removed, because the entry that caused them was undone.
        this.messages = this.messages.filter((message) => messageStatusOf(message) !== 'ERROR');
      }
    });
  }
  get hasFaultyEntries(): boolean {
    return this.invalidDateError || this.parts.some((part) => part.hasFaults);
  }

  /** Shows an error of the portal, as opposed to one from the service. */
  setError(messageText: string): void {
    this.messages = [this.createMessage(messageText, 'ERROR')];
  }
  private createMessage(messageText: string, messageStatus: MessageStatus): ServerMessage {
    return { messageId: messageText, messageText, messageStatus, entityIdList: [this.id] };
  }

  /**
   * The messages to display: those from the service, or while the user edits, those that the
   * service is likely to send.
   */
  get messagesToShow(): readonly ServerMessage[] {
    const { messages, payee, isDirty } = this;
    if (messages.length > 0) return messages;
    const ownMessages: ServerMessage[] = [];
    const addLine = (text: Key, status: MessageStatus) =>
      ownMessages.push(this.createMessage(text, status));
    if (this.hasHidden && this.payComponents.some((line) => line.isPaidByHiddenAmount)) {
      addLine('payroll.message.hiddenAmount', isDirty ? 'WARNING' : 'INFORMATION');
    }
    if (payee.isTimeCardChanged && this.takesStandardPay)
      addLine('payroll.message.changedTimeCard', 'INFORMATION');
    const hours = isDirty ? Number(this.totalHours) : 0;
    if (hours < 0) addLine('payroll.message.negativeHours', 'WARNING');
    if (hours > payee.mostHours) addLine('payroll.message.manyHours', 'WARNING');
    return ownMessages;
  }
  /**
   * True for the check that gets the standard pay: salary, approved hours or usual hours. The
   * service chooses the regular check that has hours, or else the first.
   */
  get takesStandardPay(): boolean {
    const regular = this.payee.payPeriodChecks.filter((check) => check.hasType('REGULAR'));
    return (regular.find((check) => check.paysTime) ?? regular[0]) === this;
  }

  /** True if the user has to look at the check, because of a message or an invalid entry. */
  get needsAttention(): boolean {
    return (
      (this.isDirty && this.hasFaultyEntries) ||
      this.messagesToShow.some((message) => ['ERROR', 'WARNING'].includes(messageStatusOf(message)))
    );
  }

  /**
   * Adds a line. Without a row, it goes into the first one that doesn't have this pay component.
   */
  addPayComponent(
    component: ClientPayComponent,
    displaySeq = this.rowFor(component),
  ): PayComponent {
    return this.add(this.lineOf(component, displaySeq));
  }

  /**
   * The lines by row and pay component. If a row has the same component twice, the second one moves
   * to the next free row, so that no pay is hidden.
   */
  @cachedGetter get rows(): readonly ReadonlyMap<string, PayComponent>[] {
    const rows: Map<string, PayComponent>[] = [new Map()];
    const lines = this.payComponents.filter((line) => !line.deleted);
    const linesInOrder = sortBy(lines, [
      ({ isUnused }) => isUnused,
      ({ displaySeq }) => displaySeq,
    ]);
    for (const line of linesInOrder) {
      let row = line.displaySeq;
      while (rows[row]?.has(line.clientPayCompId)) row += 1;
      while (rows.length <= row) rows.push(new Map());
      rows[row]!.set(line.clientPayCompId, line);
    }
    return rows;
  }
  /** The number of rows up to the last one with an entry. At least 1. */
  @cachedGetter get rowCount(): number {
    const isUsed = (row: ReadonlyMap<string, PayComponent>) =>
      [...row.values()].some((line) => !line.isUnused);
    return Math.max(0, this.rows.findLastIndex(isUsed)) + 1;
  }
  lineAt(clientPayCompId: string, row: number): PayComponent | undefined {
    return this.rows[row]?.get(clientPayCompId);
  }
  /** Returns the line of a pay component in a row. Adds an empty line if there is none. */
  findOrAddLineAt(component: ClientPayComponent, row: number): PayComponent {
    return (
      this.lineAt(component.clientPayComponentId.entityKey, row) ??
      this.add(this.lineOf(component, row, { isOffered: true }))
    );
  }
  /**
   * Removes a row and moves up those below it. If the first row has recurring lines, it stays,
   * because they are on every check.
   */
  removeRow(row: number): void {
    const { rows } = this;
    const usedLinesIn = (index: number) =>
      [...(rows[index]?.values() ?? [])].filter((line) => !line.isUnused);
    const [recurringLines, removedLines] = partition(usedLinesIn(row), (line) => line.recurring);
    runInAction(() => {
      this.payComponents = this.payComponents.filter((line) => !line.isUnused);
      for (const line of removedLines) this.removePayComponent(line);
      if (recurringLines.length > 0) return;
      for (let index = row + 1; index < rows.length; index += 1)
        for (const line of usedLinesIn(index)) line.displaySeq = index - 1;
    });
  }

  /**
   * Adds an empty line for each missing component. Removes empty lines that were offered before.
   */
  offerLines(components: readonly ClientPayComponent[]): void {
    const filledLines = this.payComponents.filter((line) => !line.isUnused);
    const missing = components.filter(
      ({ clientPayComponentId: { entityKey } }) =>
        !filledLines.some((line) => line.clientPayCompId === entityKey),
    );
    const emptyLines = missing.map((component) => this.lineOf(component, 0, { isOffered: true }));
    this.payComponents = [...filledLines, ...emptyLines];
  }

  removePayComponent(line: PayComponent): void {
    runInAction(() => {
      // The service may already have the line if a save is running or its response was lost. Then
      // it must be deleted there as well.
      if (!line.isNewPayComp() || this._isProcessing || this.unansweredSave) line.deleted = true;
      else this.payComponents = this.payComponents.filter((other) => other !== line);
      this.afterEdit();
    });
  }

  /** Returns an independent copy with the current entries. It never counts as unsaved. */
  copy(): PayrollCheck {
    const copy = new PayrollCheck(this.toCheckRecord(), this.payee, new Set());
    if (this.isDirty) copy.markUIDirty();
    return copy;
  }
  /** Returns the record with all current entries, lines and taxes. */
  toCheckRecord(): CheckRecord {
    const payComponents = this.payComponents.map((line) => line.toRecord());
    const checkWithholdings =
      this.checkWithholdings &&
      mapValues(this.checkWithholdings, (taxes) => taxes.map((tax) => tax.toRecord()));
    return {
      ...this.toRecord(),
      payComponents,
      depositInstructions: this.depositRecords,
      checkWithholdings,
    };
  }

  /**
   * Returns the record for services that calculate a check. They expect the taxes in `postValues`.
   */
  toSentRecord(): CheckRecord & { postValues: Pick<CheckRecord, 'checkWithholdings'> } {
    const record = this.toCheckRecord();
    return { ...record, postValues: { checkWithholdings: record.checkWithholdings } };
  }

  toSentCheck(): SentCheck {
    const { id, checkType, checkParameters, templateId } = this;
    const isNew = this.isNewCheck();
    return {
      body: {
        id,
        changes: {
          ...(isNew && { checkType, checkParameters, templateId }),
          ...this.changedValues,
          // All accounts are sent together, because one of them gets the rest.
          ...(this.hasChangedDeposits && { depositInstructions: this.depositRecords }),
        },
        payComponents: this.payComponents
          .filter((line) => line.needsSending || line.isSentWithCheck)
          .map((line) => line.toChanges()),
        withholdings:
          this.checkWithholdings &&
          this.withholdings.filter((tax) => tax.isChanged).map((tax) => tax.toChanges()),
      },
      sentValues: new Map(this.parts.map((part) => [part, part.changedValues])),
      earlier: this.unansweredSave,
    };
  }

  /**
   * True if nothing has changed since the check was sent. Data that was only loaded since then,
   * such as taxes, doesn't count.
   */
  isAsSent({ sentValues }: SentCheck): boolean {
    return this.parts.every((part) =>
      sentValues.has(part) ? isEqual(sentValues.get(part), part.changedValues) : !part.needsSending,
    );
  }

  /**
   * Takes the latest copy from the service. Changes made after the check was sent are kept, and
   * stay unsaved.
   */
  receive(record: CurrentCheckRecord, sentValues = this.savedValuesIn(record)): void {
    const { payComponents, depositInstructions, checkWithholdings, distribution, ...fields } =
      record;
    runInAction(() => {
      if (distribution) this.knownDistribution.latest = distribution;
      this.currentUnansweredSave = undefined;
      this.isMarkedForSaving = false;
      this.conflictingRecord = undefined;
      const pay = () => `${this.taxAmount} ${this.netPayAmount}`;
      const formerPay = pay();
      // The service marks a check as printed only when its document arrives, which may be later.
      const locallyPrintedIndicator =
        fields.locallyPrintedIndicator || this.locallyPrintedIndicator;
      // The service may send another id each time for a check that isn't saved.
      const id = this.isNewCheck() && !fields.id.entityKey ? this.id : fields.id;
      this.accept({ ...fields, id, locallyPrintedIndicator }, sentValues.get(this));
      const knownAccounts = invertedMap(recordsByAccount(this, depositInstructions));
      this.depositInstructions = (depositInstructions ?? []).map((record) => {
        const account = knownAccounts.get(record);
        account?.accept(record, sentValues.get(account));
        return account ?? new DepositLine(record, this);
      });
      const recordsOfLines = recordsByLine(this, payComponents);
      const knownLines = invertedMap(recordsOfLines);
      const receivedLines = payComponents.map((record) => {
        const line = knownLines.get(record);
        line?.accept({ ...record, correlationId: line.correlationId }, sentValues.get(line));
        return line ?? new PayComponent(record, this);
      });
      const unsavedLines = this.payComponents.filter(
        (line) =>
          !recordsOfLines.has(line) && line.isNewPayComp() && !line.recurring && !line.deleted,
      );
      this.payComponents = [...receivedLines, ...unsavedLines];
      if (checkWithholdings) this.receiveWithholdings(checkWithholdings, sentValues);
      // The known taxes were calculated from other pay.
      else if (pay() !== formerPay && !this.hasChangedTaxes) this.checkWithholdings = undefined;
      this.afterEdit();
    });
  }

  /**
   * Returns the values that a save without a response has stored. Later changes must still be sent,
   * even if they restore the old value.
   */
  private savedValuesIn(record: CheckRecord): SentCheck['sentValues'] {
    const { unansweredSave } = this;
    if (!unansweredSave) return nothingSent;
    return new Map(
      partsWithRecords(this, record).map(({ part, currentPart }) => {
        const sent = unansweredSave.sentValues.get(part) ?? {};
        return [part, currentPart ? part.savedValuesOf(sent, currentPart) : {}];
      }),
    );
  }

  /**
   * True if a save would replace values that another user has saved meanwhile. The user then has to
   * decide first.
   */
  detectConflictsWith(record: CurrentCheckRecord): boolean {
    // Another user has deleted the check, so the service sends an empty one.
    const isGone = !this.isNewCheck() && !record.id.entityKey;
    if (!this.isDirty || isGone || editConflictsIn(this, record).length === 0) return false;
    runInAction(() => {
      this.conflictingRecord = record;
      this.setError('payroll.message.overtaken' satisfies Key);
    });
    return true;
  }
  get conflicts(): readonly EditConflict[] {
    return this.conflictingRecord ? editConflictsIn(this, this.conflictingRecord) : [];
  }
  /**
   * Resolves the conflicts. Either keeps the user's unsaved values, or replaces them with the saved
   * ones.
   */
  resolveConflicts({ keepsOwn }: { keepsOwn: boolean }): void {
    const { conflictingRecord, conflicts } = this;
    if (!conflictingRecord) return;
    runInAction(() => {
      this.receive(conflictingRecord);
      this.messages = [];
      const lines = new Set(
        conflicts.flatMap(({ part }) => (part instanceof PayComponent ? part : [])),
      );
      if (keepsOwn) {
        for (const { part, name, ownValue } of conflicts) {
          const isDeleted = 'deleted' in part && part.deleted;
          if (!isDeleted) Object.assign(part, { [name]: ownValue });
        }
        for (const line of lines)
          if (!this.payComponents.includes(line)) this.add(line.toNewLine());
      } else {
        for (const { part, name } of conflicts) part.restore(name);
        for (const line of lines) line.restore('deleted');
      }
    });
  }
  override restore(name: string): void {
    if (name === 'distribution') this.distribution = undefined;
    super.restore(name);
  }

  receiveWithholdings(
    { federalWithholdings, stateWithholdings, localWithholdings }: CheckWithholdingsRecord,
    sentValues = nothingSent,
  ): void {
    const knownTaxes = new Map(this.withholdings.map((tax) => [tax.id, tax]));
    const taxesOf = <W extends Withholding>(
      Type: new (record: WithholdingRecord, check: PayrollCheck) => W,
      records: readonly WithholdingRecord[],
    ) =>
      records.map((record) => {
        const tax = knownTaxes.get(record.id) as W | undefined;
        tax?.accept(record, sentValues.get(tax));
        return tax ?? new Type(record, this);
      });
    this.checkWithholdings = {
      federalWithholdings: taxesOf(Withholding, federalWithholdings),
      stateWithholdings: taxesOf(StateWithholding, stateWithholdings),
      localWithholdings: taxesOf(LocalWithholding, localWithholdings),
    };
  }

  /** Sets the share of the earnings that each state taxes, in percent. */
  setTaxAllocation(shares: ReadonlyMap<string | null, BigDecimal>): void {
    runInAction(() => {
      for (const tax of this.checkWithholdings?.stateWithholdings ?? [])
        tax.allocation = shares.get(tax.state) ?? tax.allocation;
      const states = [...shares].flatMap(([state, share]) =>
        state && isNonZero(share) ? [state] : [],
      );
      const choice = {
        stateWithholdingStates: states,
        stateWithholdingsOverriddenIndicator: false,
        stateWithholdingsDefaultIndicator: true,
      };
      for (const line of this.addsToPayEarnings)
        if (line.stateWithholdingStates) line.choose(choice);
    });
  }

  get withholdings(): Withholding[] {
    return Object.values(this.checkWithholdings ?? {}).flat();
  }
  /** True if an account was changed. All accounts are sent then. */
  get hasChangedDeposits(): boolean {
    return this.depositInstructions.some((line) => line.isChanged);
  }
  /**
   * True if the taxes may differ from the service's. After a save without a response, this also
   * applies to taxes that were changed back.
   */
  get hasChangedTaxes(): boolean {
    return this.withholdings.some((tax) => this.mayDifferFromSaved(tax));
  }
  /** True if the amounts for the accounts may differ from the service's. */
  get hasChangedAccounts(): boolean {
    return this.depositInstructions.some((line) => this.mayDifferFromSaved(line));
  }
  private mayDifferFromSaved(part: EditedPart): boolean {
    return part.isChanged || !isEmptyObject(this.unansweredSave?.sentValues.get(part) ?? {});
  }
  private get parts(): EditedPart[] {
    return [this, ...this.otherParts];
  }
  private get otherParts(): EditedPart[] {
    return [...this.payComponents, ...this.depositInstructions, ...this.withholdings];
  }
  private get depositRecords() {
    return this.depositInstructions.map((line) => line.toRecord());
  }
  private add(line: PayComponent): PayComponent {
    runInAction(() => {
      this.payComponents = [...this.payComponents, line];
      this.afterEdit();
    });
    return line;
  }
  private rowFor({ clientPayComponentId: { entityKey } }: ClientPayComponent): number {
    const freeRow = this.rows.findIndex((row) => !row.has(entityKey));
    return freeRow < 0 ? this.rows.length : freeRow;
  }
  /**
   * Creates a line. A line that is offered in the first row has the same id on every page. If two
   * users fill it in, they write the same line, and nobody is paid twice. Lines in other rows get a
   * unique id, because rows move. So do lines that replace a deleted one.
   */
  private lineOf(component: ClientPayComponent, displaySeq: number, { isOffered = false } = {}) {
    const sharedId = `${this.id.correlationId}-${component.clientPayComponentId.entityKey}`;
    const canShareId =
      isOffered &&
      displaySeq === 0 &&
      !this.payComponents.some((line) => !line.isUnused && line.correlationId === sharedId);
    const correlationId = canShareId ? sharedId : crypto.randomUUID();
    const recordFor = (worker: WorkerRecord | undefined) =>
      newPayComponent(component, correlationId, worker, displaySeq);
    const { worker } = this.payee;
    const record =
      worker && this.grossAmount === null
        ? deriveRecord(worker, payFigures, recordFor)
        : recordFor(worker);
    return new PayComponent(
      record,
      this,
      isOffered,
      chosenAssignmentsFor(this, displaySeq, component),
    );
  }
  private linesOf(kind: PayComponentKind) {
    return this.payComponents.filter((line) => line.kind === kind && !line.deleted);
  }
  private hasType(type: CheckTypeValue) {
    return this.checkType.value === type;
  }
}
