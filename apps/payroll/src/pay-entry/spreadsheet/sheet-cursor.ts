import { observed } from '@vandrel/framework/observed';
import { clamp } from 'es-toolkit';
import type { PayrollCheck } from '../../model/payroll-check';
import type { PayrollPayee } from '../../model/payroll-payee';

/** A row of the spreadsheet: one of a check or, until the checks are loaded, of their payee. */
export interface SheetRow {
  readonly key: string;
  readonly payee: PayrollPayee;
  readonly check?: PayrollCheck;
  /** Within its check, from 0. */
  readonly row: number;
  /** The first of its payee has the name. */
  readonly isFirst: boolean;
}

/** Cells that are in each row before those of the layout: what can be done with it, and who it is. */
export const fixedCells = ['menu', 'payee'] as const;

interface Sheet {
  readonly sheetRows: readonly SheetRow[];
  /** From left to right, with those that stay in place. */
  readonly cells: readonly string[];
  canEnter(row: SheetRow, column: string): boolean;
  /** Another check has the cursor, or none. */
  onCheckLeft(check: PayrollCheck): void;
}

/** The cell that somebody is in. It is known by its check and its column: both may move, or be gone for a while after a search. */
export class SheetCursor {
  private place: { row: SheetRow; column: string } | undefined = undefined;
  /** The column from which somebody has gone on with Tab. */
  private tabbedFrom: string | undefined = undefined;
  /** Grows whenever the cell is to be entered anew. */
  visitCount = 0;
  /** The keys go to the spreadsheet; else the cursor only waits for somebody to come. */
  hasFocus = false;
  /** The list of what can be chosen in the cell is open. */
  isChoosing = false;
  /** Somebody wants to leave: the Tab key leads out of the spreadsheet. */
  isReleased = false;
  /** Somebody typed for another page, which has not come: until they look up, nothing of it goes into the cells of this one. */
  isHeld = false;

  constructor(private readonly sheet: Sheet) {
    observed(this);
  }

  /** Where the row has gone, the last one of its check or its payee. */
  get rowIndex(): number {
    const { sheetRows } = this.sheet;
    const { key, check, payee } = this.place?.row ?? {};
    const found = sheetRows.findIndex((row) => row.key === key);
    if (found >= 0) return found;
    const ofCheck = sheetRows.findLastIndex((row) => row.check !== undefined && row.check === check);
    return Math.max(0, ofCheck, ofCheck < 0 ? sheetRows.findLastIndex((row) => row.payee === payee) : 0);
  }
  get row(): SheetRow | undefined {
    return this.sheet.sheetRows[this.rowIndex];
  }
  get column(): string {
    const { cells } = this.sheet;
    const { column } = this.place ?? {};
    return column && cells.includes(column) ? column : (cells[fixedCells.length] ?? cells[0]!);
  }
  /** Where Enter leads, as in spreadsheets: who types from left to right begins each row in the same column. */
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
  /** Back to the cell, after a list or a menu was open. */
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
  /** The focus has gone elsewhere on the page. */
  leave() {
    this.hasFocus = false;
    this.isReleased = false;
    this.isHeld = false;
    const { check } = this.place?.row ?? {};
    if (check) this.sheet.onCheckLeft(check);
  }

  /** False at the edge. */
  step(rows: number, columns = 0): boolean {
    const { cells, sheetRows } = this.sheet;
    const at = this.rowIndex + rows;
    const column = cells.indexOf(this.column) + columns;
    if (!sheetRows[at] || !cells[column]) return false;
    this.enter(at, cells[column]);
    return true;
  }
  /** As Enter does, or with -1 as it does with Shift. */
  goDown(step: 1 | -1): boolean {
    const { sheetRows } = this.sheet;
    const here = this.row?.check;
    let at = this.rowIndex + step;
    // What is typed for the next payee isn't to end up on a bonus check.
    while (step > 0 && sheetRows[at]?.check !== here && sheetRows[at]?.check?.isExtraCheck) at += 1;
    if (!sheetRows[at]) return false;
    this.enter(at, this.home);
    return true;
  }
  /** To the next cell that takes something, or with -1 to the one before, from row to row. */
  advance(step: 1 | -1): boolean {
    const { cells, sheetRows } = this.sheet;
    const { home } = this;
    let column = cells.indexOf(this.column) + step;
    for (let at = this.rowIndex; sheetRows[at]; at += step) {
      for (; column >= fixedCells.length && cells[column]; column += step)
        if (this.sheet.canEnter(sheetRows[at]!, cells[column]!)) {
          this.enter(at, cells[column]);
          this.tabbedFrom = home;
          return true;
        }
      column = step > 0 ? fixedCells.length : cells.length - 1;
    }
    return false;
  }
  jump(rows: number): boolean {
    this.enter(clamp(this.rowIndex + rows, 0, this.sheet.sheetRows.length - 1));
    return true;
  }
  toEdge(step: 1 | -1, isOfSheet: boolean): boolean {
    const { cells, sheetRows } = this.sheet;
    this.enter(isOfSheet ? (step > 0 ? sheetRows.length - 1 : 0) : this.rowIndex, step > 0 ? cells.at(-1) : cells[fixedCells.length]);
    return true;
  }
}
