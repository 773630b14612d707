import { logAndSwallow } from '@vandrel/framework/errors';
import { onEvent } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { pageFrame } from '@vandrel/framework/page-frame';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { Tracker } from '@vandrel/framework/tracking';
import { computed, makeObservable, observableRef, reaction, runInAction, untracked } from 'mobx';
import { ClientPreferencesService } from '../../arrange/time-preference';
import { PayrollApplicationConstants } from '../../constants';
import { everybodyFilter, isForVendors } from '../../model/payee-filter';
import type { PayrollCheck } from '../../model/payroll-check';
import type { PayrollPayee, Totals } from '../../model/payroll-payee';
import type { SaveOutcome } from '../../services/check-processing-queue';
import { hasOnsiteChecks } from '../../services/products';
import { PayrollState } from '../../state/payroll-state';
import type { CheckBlockController } from '../check-block-controller';
import type { ListAction } from '../list/list-usage-tracker';
import { PayeePages } from '../list/payee-pages';
import { PayrollListViewComponent } from '../list/payroll-list-view-component';
import type { PayeeRowController } from '../payee-row-controller';
import type { TypeAheadBuffer } from '../type-ahead-buffer';
import { assignmentKindIn, type SheetColumn, SheetColumns } from './sheet-columns';
import { fixedCells, SheetCursor, type SheetRow } from './sheet-cursor';
import { type RestoreCallback, SheetEntries } from './sheet-entries';
import { SheetUsageTracker } from './sheet-usage-tracker';

/**
 * How long the layout waits before it saves, in milliseconds. The user may still be arranging
 * columns.
 */
const SAVE_PAUSE = 1000;

const { GRID_LAYOUT_GRID, ADVANCED_FILTER_TYPES } = PayrollApplicationConstants;

/**
 * The layout in which pay is entered as in a spreadsheet. Each row of a check is a row, and each
 * figure has a column.
 */
export class PayrollPowerGridViewComponent extends PayrollListViewComponent {
  override readonly gridLayout = GRID_LAYOUT_GRID;
  override readonly pages = new PayeePages(true);
  readonly columns = new SheetColumns(() => this.isVendorGrid);
  readonly cursor = new SheetCursor(this);
  override readonly usageTracker = new SheetUsageTracker(this);
  /** The number of rows of checks to which the user added rows. The new ones may be empty. */
  private rowCounts: ReadonlyMap<PayrollCheck, number> = new Map();
  /** Checks that the user has edited since they were last sent. */
  private readonly editedChecks = new Set<PayrollCheck>();
  private readonly entriesOfChecks = new WeakMap<PayrollCheck, SheetEntries>();
  /** Stored here, because another company may be open when the layout closes. */
  private readonly clientId = this.payrollState.key.clientId;
  /** The column from which the row menu was opened. */
  private columnBeforeMenu: string | undefined = undefined;
  /** True if the last list made a change. */
  hasChosen = false;
  /** The running change of the page. Resolves with false if the user chooses to stay. */
  pageTurn: Promise<boolean> | undefined = undefined;
  private formerValue: { visit: number; restoreFormerValue: RestoreCallback } | undefined;

  constructor() {
    super();
    makeObservable<this, 'rowCounts'>(this, {
      rowCounts: observableRef,
      isVendorGrid: computed,
      sheetRows: computed,
      cells: computed,
    });
  }

  override connect(): (() => void)[] {
    inject(ClientPreferencesService)
      .createClientTimePreference()
      .catch(logAndSwallow('The company has no way of its own to write hours yet:'));
    return [
      ...super.connect(),
      // Drops the arrangement of columns when another layout is chosen.
      reaction(() => this.columns.layout?.id, this.columns.dropArrangement),
      // Saves soon after a change, because a browser that is closed doesn't wait for requests.
      reaction(
        () => this.columns.unsavedLayout,
        () => void this.saveLayoutFromGrid(),
        { delay: SAVE_PAUSE },
      ),
      reaction(
        () =>
          this.checkUtility.lastOutcome?.refusedChecks.find(({ messages }) => messages.length > 0),
        (check) => check && this.usageTracker.trackRefusal(check),
      ),
      ...['SAVE', 'EDIT', 'DELETE'].map((change) =>
        onEvent(`${change}_DISABILITY_PAYMENT`, (payload) => this.onDisabilityPayment(payload)),
      ),
      // Printed checks can't be changed any more, so the page is loaded again.
      PayrollState.EVENTS.CHECK_PRINT_STATUS_CHANGED.subscribe(
        ({ success }) => success && void this.reloadPage(),
      ).dispose,
      () => {
        if (pageFrame.fullScreen) this.usageTracker.trackFullScreen(false, false);
        pageFrame.fullScreen = false;
        void this.saveLayoutFromGrid();
      },
    ];
  }
  private async reloadPage() {
    const loaded = this.shownPayees.filter((payee) => payee.checks);
    await this.payEntryStateManager.reloadPayeesChecks(loaded).catch(Tracker.errors.log);
  }
  /** Disability payments are entered in another application, and create checks in this payroll. */
  private async onDisabilityPayment({ payPeriodPK }: { payPeriodPK?: string } = {}) {
    if (payPeriodPK !== this.payrollState.key.payPeriodId) return;
    await this.onSearch('');
    await this.refresh();
  }
  protected override change(action: ListAction, work: () => Promise<void>): Promise<boolean> {
    void this.saveLayoutFromGrid();
    return super.change(action, work);
  }

  get isVendorGrid(): boolean {
    return isForVendors(this.pages.activeFilter);
  }
  override get countedPayees(): readonly PayrollPayee[] {
    return this.isVendorGrid
      ? super.countedPayees.filter((payee) => payee.isVendor)
      : super.countedPayees;
  }
  override get totals(): Totals {
    return this.isVendorGrid
      ? this.payEntryStateManager.totalsOf(this.countedPayees)
      : super.totals;
  }
  protected override get payeesAhead(): readonly PayrollPayee[] {
    return [];
  }

  /** Returns the number of rows of a check, including empty ones. */
  private rowCountOf(check: PayrollCheck): number {
    const usualCount = this.isVendorGrid ? 1 : (this.columns.layout?.default_rows ?? 1);
    return Math.max(check.rowCount, this.rowCounts.get(check) ?? usualCount);
  }
  get sheetRows(): readonly SheetRow[] {
    const rows: SheetRow[] = [];
    for (const payee of this.pages.shownPayees) {
      if (!payee.checks) rows.push({ key: payee.id, payee, row: 0, isFirst: true });
      for (const check of payee.checks ?? []) {
        // The correlation id never changes. If it were observed, every change to the check would
        // rebuild all rows.
        const id = untracked(() => check.id.correlationId);
        const count = this.rowCountOf(check);
        for (let row = 0; row < count; row += 1) {
          rows.push({
            key: `${id} ${row}`,
            payee,
            check,
            row,
            isFirst: check === payee.checks![0] && row === 0,
          });
        }
      }
    }
    return rows;
  }
  get cells(): readonly string[] {
    return [...fixedCells, ...this.columns.shownColumns.map(({ id }) => id)];
  }
  columnOf(id: string): SheetColumn | undefined {
    return this.columns.shownColumns.find((column) => column.id === id);
  }
  entriesOf(check: PayrollCheck): SheetEntries {
    const known = this.entriesOfChecks.get(check) ?? new SheetEntries(check);
    this.entriesOfChecks.set(check, known);
    return known;
  }
  canEnter({ check, row }: SheetRow, id: string): boolean {
    const column = this.columnOf(id);
    return check !== undefined && column !== undefined && this.entriesOf(check).isOpen(column, row);
  }

  enterText(check: PayrollCheck, row: number, column: SheetColumn, text: string): void {
    const entries = this.entriesOf(check);
    const { visitCount } = this.cursor;
    if (this.formerValue?.visit !== visitCount)
      this.formerValue = {
        visit: visitCount,
        restoreFormerValue: entries.restoreCallbackFor(column, row),
      };
    entries.enterIn(column, row, text);
    this.onCheckEdited(check);
  }
  /**
   * Enters the stored figures, and moves from cell to cell with the stored keys. Returns false if
   * nothing is left, or only a figure that may be incomplete.
   */
  enterTypedAhead(ahead: TypeAheadBuffer): boolean {
    const { cursor } = this;
    const { visitCount } = cursor;
    for (let typed = ahead.takeNext(); typed; typed = cursor.row?.check && ahead.takeNext()) {
      const { row, column: id } = cursor;
      const column = this.columnOf(id);
      const canEnter = typed.text !== '' && row?.check && column && this.isInField();
      if (canEnter) this.enterText(row.check, row.row, column, typed.text);
      const isForList = typed.text !== '' && column?.choice !== undefined;
      if (isForList) {
        // The text was meant for a list of choices. The rest would end up in the wrong cells, so it
        // is dropped.
        ahead.forget();
        continue;
      }
      const hasMoved = typed.endKey === 'Tab' ? cursor.advance(1) : cursor.goDown(1);
      if (!hasMoved) ahead.forget();
    }
    return cursor.visitCount !== visitCount;
  }
  onCellChosen(check: PayrollCheck): void {
    this.hasChosen = true;
    this.onCheckEdited(check);
  }
  /**
   * Called after an edit. The check's messages are removed, because they were about the old
   * entries.
   */
  onCheckEdited(check: PayrollCheck): void {
    this.editedChecks.add(check);
    if (check.messages.length > 0) check.messages = [];
  }
  /**
   * Restores the value that the cell had when it got the focus. Returns false if nothing was typed
   * since.
   */
  restore(): boolean {
    const { formerValue, cursor } = this;
    this.formerValue = undefined;
    if (formerValue?.visit !== cursor.visitCount) return false;
    formerValue.restoreFormerValue();
    cursor.stay();
    return true;
  }

  onCheckLeft(check: PayrollCheck): void {
    if (this.editedChecks.delete(check)) this.implicitSave.saveLeftCheck(check);
  }
  override saveChecks(): Promise<SaveOutcome> {
    this.editedChecks.clear();
    // After a save, Escape no longer restores the old value.
    this.formerValue = undefined;
    return super.saveChecks();
  }
  /** Adds a check, and moves to it unless the user has moved elsewhere meanwhile. */
  async addCheck(payee: PayeeRowController): Promise<void> {
    const { visitCount } = this.cursor;
    const added = await payee.addCheck();
    const at = this.sheetRows.findIndex(({ check }) => check !== undefined && check === added);
    if (at >= 0 && this.cursor.visitCount === visitCount) this.cursor.enter(at);
  }
  async deleteCheck(block: CheckBlockController): Promise<void> {
    const { check } = block;
    this.usageTracker.trackCheckDeletion('INITIATE');
    await block.delete();
    this.usageTracker.trackCheckDeletion(check.arrayIndex < 0 ? 'CONFIRM' : 'CANCEL');
  }
  /** Adds a row at the end, with empty lines for the earnings of the layout. */
  addRow(check: PayrollCheck): void {
    const count = this.rowCountOf(check);
    runInAction(() => {
      for (const component of this.columns.earnings) check.findOrAddLineAt(component, count);
      this.rowCounts = new Map([...this.rowCounts, [check, count + 1]]);
    });
    const newRow = this.sheetRows.findIndex((one) => one.check === check && one.row === count);
    const firstFigure = this.cells[fixedCells.length];
    this.cursor.enter(newRow, firstFigure);
  }
  /** False for the only row if it is empty, because it would be added again. */
  canDeleteRow(check: PayrollCheck): boolean {
    return check.isCounted || this.rowCountOf(check) > 1;
  }
  deleteRow({ check, row }: SheetRow): void {
    if (!check) return;
    const count = this.rowCountOf(check);
    runInAction(() => {
      check.removeRow(row);
      this.layouts.addLayoutEarnings(check);
      this.rowCounts = new Map([...this.rowCounts, [check, Math.max(1, count - 1)]]);
    });
    this.usageTracker.trackRowDeletion(row);
    this.onCheckEdited(check);
    if (this.payrollState.isImplicitSave) this.onCheckLeft(check);
    this.cursor.stay();
  }

  isPrintedHere({ checkParameters }: PayrollCheck): boolean {
    return checkParameters.printLocationType?.value.startsWith('COMPANY') ?? false;
  }
  /**
   * Only checks with entries can be marked for printing. Otherwise the mark would turn an empty
   * check into a real one.
   */
  canPrintHere(check: PayrollCheck): boolean {
    return (
      check.isCounted &&
      hasOnsiteChecks() &&
      Boolean(this.payrollState.payrollSecurity?.printChecksOnsitePermissions.visible)
    );
  }
  /** Switches whether the company prints this check on site after the payroll is processed. */
  togglePrintOnSite(check: PayrollCheck): void {
    const isPrintedHere = this.isPrintedHere(check);
    const printLocationType = { value: isPrintedHere ? 'VANDREL' : 'COMPANY_POST_PROCESSING' };
    check.checkParameters = { ...check.checkParameters, printLocationType };
    this.onCheckEdited(check);
    // The check was calculated for printing on site, so the user reviews it again before it is
    // saved.
    if (isPrintedHere && (check.getIsManual() || check.getIsPrecalc()))
      void this.drawers.openCheckPreviewDrawer({ check });
    else void this.implicitSave.save(check);
  }

  isInField(): boolean {
    const { row, column: id } = this.cursor;
    const column = this.columnOf(id);
    return Boolean(row?.check && column && this.entriesOf(row.check).isField(column, row.row));
  }
  /** Opens the list of choices for the cell. Returns false if it has none. */
  openChoices(): boolean {
    const { row, column: id } = this.cursor;
    const column = this.columnOf(id);
    if (!row?.check || !column || !assignmentKindIn(column) || !this.canEnter(row, id))
      return false;
    // Adds empty lines, because a choice needs a line to be stored on.
    const components = column.component ? [column.component] : this.columns.earnings;
    for (const component of components) row.check.findOrAddLineAt(component, row.row);
    this.hasChosen = false;
    this.cursor.choose();
    return true;
  }
  openMenu(at = this.cursor.rowIndex): boolean {
    if (!this.sheetRows[at]?.check) return false;
    this.columnBeforeMenu = this.cursor.column;
    this.cursor.enter(at, 'menu');
    this.usageTracker.trackMenuOpening();
    this.hasChosen = false;
    this.cursor.choose();
    return true;
  }
  /** Closes the row menu, and returns to the previous column. */
  closeMenu(): void {
    this.usageTracker.trackMenuClosing();
    this.cursor.enter(this.cursor.rowIndex, this.columnBeforeMenu);
  }
  /**
   * Moves from the last row of a page to the next page, or with -1 from the first row to the
   * previous one.
   */
  moveToOtherPage(step: 1 | -1): boolean {
    const { row } = this.cursor;
    this.pageTurn = row && this.selectNext(row.payee, step);
    void this.pageTurn?.finally(() => {
      this.pageTurn = undefined;
    });
    return this.pageTurn !== undefined;
  }
  /**
   * Moves to a payee: to their first invalid entry, or else to a check that needs attention, or
   * else to their first row.
   */
  goToPayee(wantedPayee: PayrollPayee): void {
    const { sheetRows } = this;
    const rows = sheetRows.filter(({ payee }) => payee === wantedPayee);
    const faultyColumnOf = ({ check, row }: SheetRow) =>
      check &&
      this.columns.shownColumns.find((column) => this.entriesOf(check).faultIn(column, row));
    const faultyRow = rows.find((row) => faultyColumnOf(row) !== undefined);
    const urgentRow = rows.find(({ check }) => check?.needsAttention);
    const wanted = faultyRow ?? urgentRow ?? rows[0];
    if (!wanted) return;
    const column = faultyColumnOf(wanted)?.id ?? this.cursor.home;
    this.cursor.enter(sheetRows.indexOf(wanted), column);
  }
  moveColumn(id: string, to: number): void {
    const from = this.columns.shownColumns.findIndex((column) => column.id === id);
    const isMoved = this.columns.move(id, to);
    if (isMoved) this.usageTracker.trackColumnMove(id, from > to ? 'Left' : 'Right');
  }

  readonly toggleFullScreen = (): void => {
    pageFrame.fullScreen = !pageFrame.fullScreen;
    this.usageTracker.trackFullScreen(pageFrame.fullScreen);
  };

  /** Vendors are shown separately, so the filter may have to change to show this payee. */
  protected override async bringIntoView(payee: PayrollPayee): Promise<boolean> {
    if (payee.isVendor !== this.isVendorGrid) {
      const filter = payee.isVendor
        ? { type: 'VENDOR', internalType: ADVANCED_FILTER_TYPES.QUICK as 'QUICK' }
        : everybodyFilter;
      await this.onFilterChange(filter);
      if (this.pages.activeFilter !== filter) return false;
    }
    return this.shownPayees.includes(payee) || super.bringIntoView(payee);
  }

  /**
   * Saves the arrangement of columns. If that fails, a message says so, and the next visit shows
   * the old arrangement.
   */
  private async saveLayoutFromGrid(): Promise<void> {
    try {
      await this.columns.saveLayoutFromGrid(this.clientId);
    } catch (reason) {
      inject(ServerMessageService).showFailure(this.M3_HANDLER_ID, reason);
    }
  }
}
