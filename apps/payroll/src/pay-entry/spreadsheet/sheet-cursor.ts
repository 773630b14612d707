import { observed } from '@vandrel/framework/observed';
import { clamp } from 'es-toolkit';
import type { PayrollCheck } from '../../model/payroll-check';
import type { PayrollPayee } from '../../model/payroll-payee';

/**
 * A row of the spreadsheet. It shows a row of a check, or the payee until their checks are loaded.
 */
export interface SheetRow {
  readonly key: string;
  readonly payee: PayrollPayee;
  readonly check?: PayrollCheck;
  /** The row's index within its check, starting at 0. */
  readonly row: number;
  /** True for the payee's first row, which shows the name. */
  readonly isFirst: boolean;
}

/** The cells before those of the layout: the row menu and the payee. */
export const fixedCells = ['menu', 'payee'] as const;

interface Sheet {
  readonly sheetRows: readonly SheetRow[];
  /** The ids of all cells from left to right, including the fixed ones. */
  readonly cells: readonly string[];
  canEnter(row: SheetRow, column: string): boolean;
  onCheckLeft(check: PayrollCheck): void;
}

/**
 * The position of the focused cell. It is stored as check and column, because both can move, or be
 * hidden by a search for a while.
 */
export class SheetCursor {
  private place: { row: SheetRow; column: string } | undefined = undefined;
  /** The column in which the user first pressed Tab. */
  private tabbedFrom: string | undefined = undefined;
  /** Increases each time the cell gets the focus again. */
  visitCount = 0;
  hasFocus = false;
  /** True while the list of choices for the cell is open. */
  isChoosing = false;
  /** True if the next Tab key leaves the spreadsheet. */
  isReleased = false;
  /**
   * True if the user typed for another page that didn't load. Typing is then ignored until they
   * react.
   */
  isHeld = false;

  constructor(private readonly sheet: Sheet) {
    observed(this);
  }

  /**
   * The index of the current row. If the row was removed, it is the last row of the same check or
   * payee.
   */
  get rowIndex(): number {
    const { sheetRows } = this.sheet;
    const { key, check, payee } = this.place?.row ?? {};
    const sameRow = sheetRows.findIndex((row) => row.key === key);
    if (sameRow >= 0) return sameRow;
    const lastOfCheck = sheetRows.findLastIndex(
      (row) => row.check !== undefined && row.check === check,
    );
    if (lastOfCheck >= 0) return lastOfCheck;
    const lastOfPayee = sheetRows.findLastIndex((row) => row.payee === payee);
    return Math.max(0, lastOfPayee);
  }
  get row(): SheetRow | undefined {
    return this.sheet.sheetRows[this.rowIndex];
  }
  get column(): string {
    const { cells } = this.sheet;
    const { column } = this.place ?? {};
    if (column && cells.includes(column)) return column;
    const firstFigure = cells[fixedCells.length];
    return firstFigure ?? cells[0]!;
  }
  /**
   * The column to which Enter returns. As in other spreadsheets, a user who moves right with Tab
   * starts the next row in the same column.
   */
  get home(): string {
    return this.tabbedFrom ?? this.column;
  }

  enter(at: number, column = this.column) {
    const row = this.sheet.sheetRows[at];
    if (!row) return;
    const former = this.place?.row.check;
    this.place = { row, column };
    this.tabbedFrom = undefined;
    this.visitCount += 1;
    this.hasFocus = true;
    this.isChoosing = false;
    this.isReleased = false;
    this.isHeld = false;
    if (former && former !== row.check) this.sheet.onCheckLeft(former);
  }
  /** Returns to the cell after a list or menu has closed. */
  stay() {
    const { tabbedFrom } = this;
    this.enter(this.rowIndex);
    this.tabbedFrom = tabbedFrom;
  }
  choose() {
    this.isChoosing = true;
  }
  hold() {
    this.isHeld = true;
  }
  release() {
    this.isReleased = true;
  }
  /** Called when another part of the page gets the focus. */
  leave() {
    this.hasFocus = false;
    this.isReleased = false;
    this.isHeld = false;
    const { check } = this.place?.row ?? {};
    if (check) this.sheet.onCheckLeft(check);
  }

  /** Moves by rows and columns. Returns false at the edge. */
  step(rows: number, columns = 0): boolean {
    const { cells, sheetRows } = this.sheet;
    const at = this.rowIndex + rows;
    const column = cells.indexOf(this.column) + columns;
    if (!sheetRows[at] || !cells[column]) return false;
    this.enter(at, cells[column]);
    return true;
  }
  /** Moves down like Enter, or with -1 up like Shift+Enter. */
  goDown(step: 1 | -1): boolean {
    const { sheetRows } = this.sheet;
    const here = this.row?.check;
    let at = this.rowIndex + step;
    // Skips additional checks such as a bonus, so that the next payee's hours don't end up there.
    while (step > 0 && sheetRows[at]?.check !== here && sheetRows[at]?.check?.isExtraCheck) at += 1;
    if (!sheetRows[at]) return false;
    this.enter(at, this.home);
    return true;
  }
  /**
   * Moves to the next cell that can be edited, or with -1 to the previous one. Continues in the
   * next row.
   */
  advance(step: 1 | -1): boolean {
    const { cells, sheetRows } = this.sheet;
    const { home } = this;
    const firstColumn = fixedCells.length;
    const lastColumn = cells.length - 1;
    let column = cells.indexOf(this.column) + step;
    for (let at = this.rowIndex; sheetRows[at]; at += step) {
      for (; column >= firstColumn && column <= lastColumn; column += step) {
        if (!this.sheet.canEnter(sheetRows[at]!, cells[column]!)) continue;
        this.enter(at, cells[column]);
        this.tabbedFrom = home;
        return true;
      }
      column = step > 0 ? firstColumn : lastColumn;
    }
    return false;
  }
  jump(rows: number): boolean {
    this.enter(clamp(this.rowIndex + rows, 0, this.sheet.sheetRows.length - 1));
    return true;
  }
  /** Moves to the first figure of the row, or of the whole sheet. */
  toStart(isOfSheet: boolean): boolean {
    this.enter(isOfSheet ? 0 : this.rowIndex, this.sheet.cells[fixedCells.length]);
    return true;
  }
  /** Moves to the last figure of the row, or of the whole sheet. */
  toEnd(isOfSheet: boolean): boolean {
    const lastRow = this.sheet.sheetRows.length - 1;
    this.enter(isOfSheet ? lastRow : this.rowIndex, this.sheet.cells.at(-1));
    return true;
  }
}
