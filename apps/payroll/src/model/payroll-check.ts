import { BigDecimal } from '@vandrel/framework/big-decimal';
import { KnownRecord } from '@vandrel/framework/known-record';
import { type MessageStatus, messageStatusOf, type ServerMessage } from '@vandrel/framework/messages';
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
import { isEmptyObject, isEqual, mapValues, sortBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import type { Key } from '../texts/en';
import { assignedIn } from './assigned';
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
import { type CheckWithholdings, LocalWithholding, StateWithholding, Withholding } from './withholding';

/** A check on its way to the service, and what stood on the screen when it left. */
export interface SentCheck {
  readonly body: CheckChanges;
  readonly shownValues: ReadonlyMap<EditedPart, object>;
  /** One before it that had no answer either: where this one is refused, that one may still have arrived. */
  readonly earlier: SentCheck | undefined;
}

/** The first or the last of those that it pays, where the payroll's own don't do. */
export type CheckDayField = 'overdStartDate' | 'overdEndDate';

const nothingSent: SentCheck['shownValues'] = new Map();
const wishedNetPay = limits('0.01', '9999999.99', 2);

/**
 * One check of a payee: the only copy there is, for as long as the payroll is open. Whoever shows a check holds this object;
 * the service's answers and the user's edits come together in it.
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
  /** Not there until somebody has opened the check. */
  @observableField checkWithholdings: CheckWithholdings | undefined = undefined;
  /** The service's latest errors, warnings and notes about it. */
  @observableField messages: readonly ServerMessage[] = [];
  /** As somebody else has saved it meanwhile, until the user has decided whose figures stay. */
  @observableField savedElsewhere: CurrentCheckRecord | undefined = undefined;
  /** It is being saved. It can be edited meanwhile. */
  @observableField _isProcessing = false;
  /** How its pay is to be spread, until the service has taken that in, too. */
  @observableField distribution: readonly DistributionShare[] | undefined = undefined;
  /** How the service spreads it; nothing before it has said that. */
  readonly knownDistribution = new KnownRecord<readonly DistributionShare[] | undefined>(undefined);
  /** The company is about to print it. */
  @observableField isPrinting = false;
  /** It would pay from a day that comes after the last one, or one of them is unfinished. */
  @observableField invalidDateError = false;
  /** Those of which only a part has been typed. */
  @observableField unfinishedDays: readonly CheckDayField[] = [];
  private lost: SentCheck | undefined = undefined;
  @observableField private isDirty = false;
  private isMarked = false;

  constructor(
    { payComponents, depositInstructions, checkWithholdings, ...fields }: CheckRecord,
    readonly payee: PayrollPayee,
    private readonly dirtyChecks: Set<PayrollCheck>,
  ) {
    super(fields);
    this.payComponents = payComponents.map((record) => new PayComponent(record, this));
    this.depositInstructions = (depositInstructions ?? []).map((record) => new DepositLine(record, this));
    if (checkWithholdings) this.receiveWithholdings(checkWithholdings);
  }

  /** It has been sent, and may have arrived: there is no answer yet. Until then it is unsaved, also where it stands as before. */
  get unansweredSave(): SentCheck | undefined {
    return this.lost;
  }
  set unansweredSave(sent: SentCheck | undefined) {
    this.lost = sent;
    this.edited();
  }

  getId(): string | undefined {
    return this.id.entityKey;
  }
  /** Its key or, until it is saved, its correlation id. */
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
    return this.isOf('MANUAL');
  }
  getIsPrecalc(): boolean {
    return this.isOf('PRE_CALCD');
  }
  getIsVoid(): boolean {
    return this.isOf('VOID');
  }
  getIsDisability(): boolean {
    return this.isOf('DISABILITY');
  }
  /** A check that this payroll only records: nobody can change its pay here. */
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

  /** It has to stay as it is on paper. */
  get isOnPaper(): boolean {
    return this.locallyPrintedIndicator || this.isPrinting;
  }

  /** From now on it stands as it was printed. */
  markPrinted(): void {
    runInAction(() => {
      this.discardChanges();
      this.locallyPrintedIndicator = true;
      this.accept(this.toRecord());
    });
  }

  /** Nothing has been entered: it pays nobody, and is not counted. Whoever may not see what a saved one pays can't tell. */
  get isEmpty(): boolean {
    if (this.payee.isVendor) return !isNonZero(this.amount);
    if (this.hasHidden && !this.isNewCheck()) return false;
    const isNetEntered = (this.checkParameters.checkEntryMethod === 'NTOG' || this.getIsManual()) && isNonZero(this.netPayAmount);
    return !isNetEntered && !this.payComponents.some((line) => line.kind !== 'deduction' && line.hasEntry);
  }
  /** It has been saved, and all that it paid was taken off it since. What is no figure isn't nothing: somebody has mistyped it. */
  get isEmptied(): boolean {
    if (this.isNewCheck() || !this.isEmpty || this.hasFaultyEntries) return false;
    const { amount, netPayAmount } = this.saved;
    const isStored = [amount, netPayAmount].some((figure) => isNonZero(bigDecimalOf(figure)));
    return isStored || this.payComponents.some((line) => line.kind !== 'deduction' && line.hasStoredEntry);
  }
  /** Whether it is part of the payroll. An entered zero is enough: the check then pays what every check of the payee has. */
  get isCounted(): boolean {
    return !this.isNewCheck() || !this.isEmpty || (this.isDirty && !this.hasFaultyEntries);
  }
  /** A further one that pays something already, such as a bonus. Whoever types from one payee to the next passes over it. */
  get isExtraCheck(): boolean {
    return this.arrayIndex > 0 && !this.isEmpty;
  }
  /** Gross pay as it stands on the screen, exact: the service's own figure, until somebody changes something. Null where it is hidden. */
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
    return sum(this.addsToPayEarnings.filter((line) => !line.memoOnly).map((line) => line.hours ?? BigDecimal.ZERO));
  }

  /** Not only a bonus, or what else comes beside it. */
  private get paysTime(): boolean {
    return this.addsToPayEarnings.some((line) => line.isPayRateTypeHours() && line.hasEntry);
  }

  /** What somebody was paid by hand may be nothing; what they are to get may not. */
  override limitsOf(name: FigureNames<CheckFields>): Limits {
    return name === 'netPayAmount' && !this.getIsManual() ? wishedNetPay : super.limitsOf(name);
  }

  isUIDirty(): boolean {
    return this.isDirty;
  }
  /** Has the next save send it, although nothing on it has changed. */
  markUIDirty(): void {
    this.isMarked = true;
    this.edited();
  }
  /** Over several jobs or labor assignments. Without shares, as was saved last. */
  setDistribution(shares: readonly DistributionShare[] | undefined): void {
    runInAction(() => {
      this.distribution = shares;
      this.edited();
    });
  }
  override discardChanges(): void {
    runInAction(() => {
      this.lost = undefined;
      this.isMarked = false;
      this.distribution = undefined;
      this.messages = [];
      this.savedElsewhere = undefined;
      this.invalidDateError = false;
      this.unfinishedDays = [];
      this.payComponents = this.payComponents.filter((line) => !line.isNewPayComp() || line.isOffered || line.recurring);
      for (const part of this.otherParts) part.discardChanges();
      super.discardChanges();
    });
  }

  /** Finds out anew whether there is something to save. Its lines and taxes call this at each edit. */
  override edited(): void {
    const isMarked = this.isMarked || this.distribution !== undefined || this.unfinishedDays.length > 0 || this.lost !== undefined;
    const isDirty = isMarked || this.parts.some((part) => part.needsSending);
    if (isDirty === this.isDirty) return;
    runInAction(() => {
      this.isDirty = isDirty;
      if (isDirty) this.dirtyChecks.add(this);
      else {
        this.dirtyChecks.delete(this);
        // What kept it from being saved has been put back.
        this.messages = this.messages.filter((message) => messageStatusOf(message) !== 'ERROR');
      }
    });
  }
  /** An entry on it, on one of its lines or taxes, is no figure or out of bounds. */
  get hasFaultyEntries(): boolean {
    return this.invalidDateError || this.parts.some((part) => part.hasFaults);
  }

  /** Why it could not be saved, in words of ours. */
  setError(messageText: string): void {
    this.messages = [this.own(messageText, 'ERROR')];
  }
  private own(messageText: string, messageStatus: MessageStatus): ServerMessage {
    return { messageId: messageText, messageText, messageStatus, entityIdList: [this.id] };
  }

  /** What there is to say about it: what the service has said or, while somebody types, what it is likely to say. */
  get findings(): readonly ServerMessage[] {
    const { messages, payee, isDirty } = this;
    if (messages.length > 0) return messages;
    const found: ServerMessage[] = [];
    const find = (text: Key, status: MessageStatus) => found.push(this.own(text, status));
    if (this.hasHidden && this.payComponents.some((line) => line.isPaidOtherwise)) {
      find('payroll.message.hiddenAmount', isDirty ? 'WARNING' : 'INFORMATION');
    }
    if (payee.isTimeCardChanged && this.takesStandardPay) find('payroll.message.changedTimeCard', 'INFORMATION');
    const hours = isDirty ? Number(this.totalHours) : 0;
    if (hours < 0) find('payroll.message.negativeHours', 'WARNING');
    if (hours > payee.mostHours) find('payroll.message.manyHours', 'WARNING');
    return found;
  }
  /** On one regular check the service puts the salary, the approved hours or the usual ones: on the first, unless another has the hours. */
  get takesStandardPay(): boolean {
    const regular = this.payee.payPeriodChecks.filter((check) => check.isOf('REGULAR'));
    return (regular.find((check) => check.paysTime) ?? regular[0]) === this;
  }

  /** Somebody has to look at it: the service has found something, or an entry is no figure. */
  get needsAttention(): boolean {
    return (
      (this.isDirty && this.hasFaultyEntries) || this.findings.some((message) => ['ERROR', 'WARNING'].includes(messageStatusOf(message)))
    );
  }

  /** Without a row it goes to the first that has none of its kind. */
  addPayComponent(component: ClientPayComponent, displaySeq = this.rowFor(component)): PayComponent {
    return this.add(this.lineOf(component, displaySeq));
  }

  /**
   * Its lines by row and pay component. Where two of a kind stand on the same row, the second is taken for one of the next that has none:
   * no pay is hidden.
   */
  @cachedGetter get rows(): readonly ReadonlyMap<string, PayComponent>[] {
    const rows: Map<string, PayComponent>[] = [new Map()];
    const lines = this.payComponents.filter((line) => !line.deleted);
    for (const line of sortBy(lines, [({ isUnused }) => isUnused, ({ displaySeq }) => displaySeq])) {
      let at = line.displaySeq;
      while (rows[at]?.has(line.clientPayCompId)) at += 1;
      while (rows.length <= at) rows.push(new Map());
      rows[at]!.set(line.clientPayCompId, line);
    }
    return rows;
  }
  /** Up to the last row that has something on it. There is always one. */
  @cachedGetter get rowCount(): number {
    const isUsed = (row: ReadonlyMap<string, PayComponent>) => [...row.values()].some((line) => !line.isUnused);
    return Math.max(0, this.rows.findLastIndex(isUsed)) + 1;
  }
  lineAt(clientPayCompId: string, row: number): PayComponent | undefined {
    return this.rows[row]?.get(clientPayCompId);
  }
  /** The line of a pay component in a row; an empty one to fill in where there is none yet. */
  offerAt(component: ClientPayComponent, row: number): PayComponent {
    return this.lineAt(component.clientPayComponentId.entityKey, row) ?? this.add(this.lineOf(component, row, true));
  }
  /** Removes a row, and has those below it move up. The first stays where it has standing lines: they are on every check. */
  removeRow(row: number): void {
    const { rows } = this;
    const used = (at: number) => [...(rows[at]?.values() ?? [])].filter((line) => !line.isUnused);
    const isKept = used(row).some((line) => line.recurring);
    runInAction(() => {
      this.payComponents = this.payComponents.filter((line) => !line.isUnused);
      for (const line of used(row)) if (!line.recurring) this.removePayComponent(line);
      for (let at = row + 1; at < rows.length && !isKept; at += 1) for (const line of used(at)) line.displaySeq = at - 1;
    });
  }

  /** Adds an empty line for each of these that has none. Empty lines that were offered before go. */
  offerLines(components: readonly ClientPayComponent[]): void {
    const filled = this.payComponents.filter((line) => !line.isUnused);
    const missing = components.filter(
      ({ clientPayComponentId: { entityKey } }) => !filled.some((line) => line.clientPayCompId === entityKey),
    );
    this.payComponents = [...filled, ...missing.map((component) => this.lineOf(component, 0, true))];
  }

  removePayComponent(line: PayComponent): void {
    runInAction(() => {
      // While the check is being saved, or without an answer, the service may already have the line: it has to be deleted there too.
      if (!line.isNewPayComp() || this._isProcessing || this.lost) line.deleted = true;
      else this.payComponents = this.payComponents.filter((other) => other !== line);
      this.edited();
    });
  }

  /** An independent copy as it stands now, which never counts as unsaved work. */
  copy(): PayrollCheck {
    const copy = new PayrollCheck(this.toCheckRecord(), this.payee, new Set());
    if (this.isDirty) copy.markUIDirty();
    return copy;
  }
  /** With its lines and taxes, as they stand on the screen. */
  toCheckRecord(): CheckRecord {
    const payComponents = this.payComponents.map((line) => line.toRecord());
    const checkWithholdings = this.checkWithholdings && mapValues(this.checkWithholdings, (taxes) => taxes.map((tax) => tax.toRecord()));
    return { ...this.toRecord(), payComponents, depositInstructions: this.depositRecords, checkWithholdings };
  }

  /** For a service that works out what it is given. It looks for the taxes among the `postValues`. */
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
          // Together: one account gets what the others leave.
          ...(this.hasChangedDeposits && { depositInstructions: this.depositRecords }),
        },
        payComponents: this.payComponents.filter((line) => line.needsSending || line.goesAlong).map((line) => line.toChanges()),
        withholdings: this.checkWithholdings && this.withholdings.filter((tax) => tax.isChanged).map((tax) => tax.toChanges()),
      },
      shownValues: new Map(this.parts.map((part) => [part, part.changedValues])),
      earlier: this.lost,
    };
  }

  /** What has only come to the screen since, such as its taxes, is no change. */
  isAsSent({ shownValues }: SentCheck): boolean {
    return this.parts.every((part) => (shownValues.has(part) ? isEqual(shownValues.get(part), part.changedValues) : !part.needsSending));
  }

  /** Takes in the service's copy. What was typed after the check was sent, or without sending it, stays on top and unsaved. */
  receive(record: CurrentCheckRecord, screen = this.arrivedIn(record)): void {
    const { payComponents, depositInstructions, checkWithholdings, distribution, ...fields } = record;
    runInAction(() => {
      if (distribution) this.knownDistribution.latest = distribution;
      this.lost = undefined;
      this.isMarked = false;
      this.savedElsewhere = undefined;
      const pay = () => `${this.taxAmount} ${this.netPayAmount}`;
      const formerPay = pay();
      // The service hears of a printed check only when its document arrives, which may be later.
      const locallyPrintedIndicator = fields.locallyPrintedIndicator || this.locallyPrintedIndicator;
      // What nobody has saved yet may be offered under another id each time.
      const id = this.isNewCheck() && !fields.id.entityKey ? this.id : fields.id;
      this.accept({ ...fields, id, locallyPrintedIndicator }, screen.get(this));
      const accounts = new Map([...recordsByAccount(this, depositInstructions)].map(([line, record]) => [record, line]));
      this.depositInstructions = (depositInstructions ?? []).map((record) => {
        const line = accounts.get(record);
        line?.accept(record, screen.get(line));
        return line ?? new DepositLine(record, this);
      });
      const known = recordsByLine(this, payComponents);
      const lines = new Map([...known].map(([line, record]) => [record, line]));
      const received = payComponents.map((record) => {
        const line = lines.get(record);
        line?.accept({ ...record, correlationId: line.correlationId }, screen.get(line));
        return line ?? new PayComponent(record, this);
      });
      const stillToCome = this.payComponents.filter((line) => !known.has(line) && line.isNewPayComp() && !line.recurring && !line.deleted);
      this.payComponents = [...received, ...stillToCome];
      if (checkWithholdings) this.receiveWithholdings(checkWithholdings, screen);
      // Those that are known were taken from other pay.
      else if (pay() !== formerPay && !this.hasChangedTaxes) this.checkWithholdings = undefined;
      this.edited();
    });
  }

  /** Of a save without an answer. What has been changed here since is still to be sent, also where it stands as before. */
  private arrivedIn(record: CheckRecord): SentCheck['shownValues'] {
    const { lost } = this;
    if (!lost) return nothingSent;
    return new Map(
      partsWithRecords(this, record).map(([part, now]) => [part, now ? part.arrivedOf(lost.shownValues.get(part) ?? {}, now) : {}]),
    );
  }

  /** Whether a save would replace figures that somebody else has saved meanwhile. Then the user has to decide first. */
  detectConflictsWith(record: CurrentCheckRecord): boolean {
    // Deleted there, it is empty again: the service says so.
    const isGone = !this.isNewCheck() && !record.id.entityKey;
    if (!this.isDirty || isGone || editConflictsIn(this, record).length === 0) return false;
    runInAction(() => {
      this.savedElsewhere = record;
      this.setError('payroll.message.overtaken' satisfies Key);
    });
    return true;
  }
  get conflicts(): readonly EditConflict[] {
    return this.savedElsewhere ? editConflictsIn(this, this.savedElsewhere) : [];
  }
  /** What the user has entered stays on top of the others', still unsaved, or gives way to it. */
  resolveConflicts(keepsOwn: boolean): void {
    const { savedElsewhere, conflicts } = this;
    if (!savedElsewhere) return;
    runInAction(() => {
      this.receive(savedElsewhere);
      this.messages = [];
      const lines = new Set(conflicts.flatMap(({ part }) => (part instanceof PayComponent ? part : [])));
      if (keepsOwn) {
        for (const { part, name, ownValue } of conflicts)
          if (!('deleted' in part && part.deleted)) Object.assign(part, { [name]: ownValue });
        for (const line of lines) if (!this.payComponents.includes(line)) this.add(line.renewed());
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

  receiveWithholdings(record: CheckWithholdingsRecord, screen = nothingSent): void {
    const known = new Map(this.withholdings.map((tax) => [tax.id, tax]));
    const take = <W extends Withholding>(
      Type: new (record: WithholdingRecord, check: PayrollCheck) => W,
      records: readonly WithholdingRecord[],
    ) =>
      records.map((one) => {
        const tax = known.get(one.id) as W | undefined;
        tax?.accept(one, screen.get(tax));
        return tax ?? new Type(one, this);
      });
    this.checkWithholdings = {
      federalWithholdings: take(Withholding, record.federalWithholdings),
      stateWithholdings: take(StateWithholding, record.stateWithholdings),
      localWithholdings: take(LocalWithholding, record.localWithholdings),
    };
  }

  /** Shares the earnings among the states that tax them, in percent. */
  setTaxAllocation(shares: ReadonlyMap<string | null, BigDecimal>): void {
    runInAction(() => {
      for (const tax of this.checkWithholdings?.stateWithholdings ?? []) tax.allocation = shares.get(tax.state) ?? tax.allocation;
      const states = [...shares].flatMap(([state, share]) => (state && isNonZero(share) ? [state] : []));
      const choice = {
        stateWithholdingStates: states,
        stateWithholdingsOverriddenIndicator: false,
        stateWithholdingsDefaultIndicator: true,
      };
      for (const line of this.addsToPayEarnings) if (line.stateWithholdingStates) line.choose(choice);
    });
  }

  get withholdings(): Withholding[] {
    return Object.values(this.checkWithholdings ?? {}).flat();
  }
  /** Anew: then all accounts are sent. */
  get hasChangedDeposits(): boolean {
    return this.depositInstructions.some((line) => line.isChanged);
  }
  /** Also where they stand as before after a save without an answer, with which others may have arrived. */
  get hasChangedTaxes(): boolean {
    return this.withholdings.some((tax) => this.mayDiffer(tax));
  }
  /** The same of how much each account gets. */
  get hasChangedAccounts(): boolean {
    return this.depositInstructions.some((line) => this.mayDiffer(line));
  }
  private mayDiffer(part: EditedPart): boolean {
    return part.isChanged || !isEmptyObject(this.lost?.shownValues.get(part) ?? {});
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
      this.edited();
    });
    return line;
  }
  private rowFor({ clientPayComponentId: { entityKey } }: ClientPayComponent): number {
    const at = this.rows.findIndex((row) => !row.has(entityKey));
    return at < 0 ? this.rows.length : at;
  }
  /**
   * What is offered in the first row has the same id on every page: two people who fill it in write the same line, and nobody is paid
   * twice. Rows below it move: what is offered there has an id of its own, and so has what takes the place of a deleted line.
   */
  private lineOf(component: ClientPayComponent, displaySeq: number, isOffered = false) {
    const usualId = `${this.id.correlationId}-${component.clientPayComponentId.entityKey}`;
    const isUsual = isOffered && displaySeq === 0 && !this.payComponents.some((line) => !line.isUnused && line.correlationId === usualId);
    const correlationId = isUsual ? usualId : crypto.randomUUID();
    const lineFor = (worker: WorkerRecord | undefined) => newPayComponent(component, correlationId, worker, displaySeq);
    const { worker } = this.payee;
    const record = worker && this.grossAmount === null ? deriveRecord(worker, payFigures, lineFor) : lineFor(worker);
    return new PayComponent(record, this, isOffered, assignedIn(this, displaySeq, component));
  }
  private linesOf(kind: PayComponentKind) {
    return this.payComponents.filter((line) => line.kind === kind && !line.deleted);
  }
  private isOf(type: CheckTypeValue) {
    return this.checkType.value === type;
  }
}
