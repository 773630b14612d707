import type { CalendarDate } from '@vandrel/framework/calendar-date';
import { dates } from '@vandrel/framework/kit/dates';
import { translator } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { isNil, pick } from 'es-toolkit';
import { runInAction } from 'mobx';
import { assignmentText, hasChoice } from '../../assignments/assignment-text';
import type { FaultyEntry } from '../../model/edited-record';
import type { PayComponent } from '../../model/pay-component';
import { CheckEntries } from '../check-entries';
import { columns, type EntryColumnName } from '../columns';
import {
  disableCellForNonRecurringEarning,
  disableCellForRecurringDeduction,
  disableCellForRecurringEarning,
  type Measure,
  shouldShowOT,
} from './cell-rules';
import {
  type EnteredMeasure,
  figureNameByMeasure,
  isEnteredMeasure,
  lineDateColumnId,
  type SheetColumn,
} from './sheet-columns';
import type { Key } from './texts/en';

const textOf = translator<Key>();

/** True for figures that have a column in all layouts. */
const isEntryColumn = (name: string): name is EntryColumnName => Object.hasOwn(columns, name);
const isQuantity = (measure: Measure) => measure === 'HOURS' || measure === 'UNITS';
const zero = /^-?[0:.,]+$/;

/** Restores a field to its value before the user typed. */
export type RestoreCallback = () => void;

/** The values of a check's rows in the columns of the spreadsheet. */
export class SheetEntries extends CheckEntries {
  /** Returns the earnings in a row that can have their own date. */
  private datedLinesIn(row: number): PayComponent[] {
    const lines = [...(this.check.rows[row]?.values() ?? [])];
    return lines.filter((line) => line.kind === 'earning' && !line.recurring && line.hasEntry);
  }
  dateIn(row: number): CalendarDate | null {
    return this.datedLinesIn(row).find((line) => line.lineDate)?.lineDate ?? null;
  }
  enterDateIn(row: number, date: CalendarDate | null): void {
    runInAction(() => {
      for (const line of this.datedLinesIn(row)) this.enterDate(line, date);
    });
  }

  lineIn({ component }: SheetColumn, row: number): PayComponent | undefined {
    return component && this.check.lineAt(component.clientPayComponentId.entityKey, row);
  }

  /** True if the cell can be edited, or has a list of choices. */
  isOpen(column: SheetColumn, row: number): boolean {
    const { component, measure, choice } = column;
    const { check } = this;
    if (!this.enableEditState) return false;
    if (column.id === lineDateColumnId) return this.datedLinesIn(row).length > 0;
    if (!component || !measure) return !choice || hasChoice(choice, { check, row });
    const line = this.lineIn(column, row);
    // A skipped amount can be included again.
    if (line?.blocked) return measure === 'AMOUNT' && this.mayEnterPay;
    // Recurring lines are added automatically, in the first row only.
    if (line ? line.grossUpToEarningIndicator : component.recurring) return false;
    if (choice === 'shift' && !line) return component.payRateTypeId === 'HOUR';
    if (choice) return hasChoice(choice, { check, row, line });
    if (isQuantity(measure) && this.areHoursCalculated(component.clientPayComponentId.entityKey))
      return false;
    if (!isQuantity(measure) && (!this.mayEnterPay || line?.hasHidden || line?.memoOnly))
      return false;
    // Arrears can only be collected if there are any.
    return measure === 'SHORTFALL' ? Boolean(line?.arrearsBalance) : !this.isReadOnly(column, line);
  }
  /** True if the user can type into the cell. False if they can only choose from a list. */
  isField(column: SheetColumn, row: number): boolean {
    return !column.choice && !this.lineIn(column, row)?.blocked && this.isOpen(column, row);
  }
  /** True if the cell can't be edited because of how the service calculates the pay component. */
  private isReadOnly({ component, measure }: SheetColumn, line: PayComponent | undefined): boolean {
    const { kind, recurring, calcTypeId, payRateTypeId, overtimeFactor } = component!;
    const rules = {
      ...component!,
      calcAdjTypeId: line?.calcAdjTypeId ?? null,
      offeringType: line?.offeringType ?? null,
    };
    // Without an overtime factor, these hours have no rate.
    const isPaidHours = payRateTypeId === 'HOUR' && isNil(overtimeFactor);
    if (measure === 'OT_FACTOR')
      return !shouldShowOT(rules, isPaidHours ? 'PAID_HOURS' : 'RATE', isSwitchedOn);
    if (!recurring) return disableCellForNonRecurringEarning(measure!, calcTypeId, isPaidHours);
    return kind === 'deduction'
      ? disableCellForRecurringDeduction(measure!, rules, isSwitchedOn)
      : disableCellForRecurringEarning(measure!, calcTypeId, rules.calcAdjTypeId, isPaidHours);
  }

  /** Returns the text for the field of a cell. Null if the user may not see the value. */
  entryIn(column: SheetColumn, row: number): string | null {
    if (!column.component) return figureText(this.check.amount);
    const line = this.lineIn(column, row);
    if (!line || !isEnteredMeasure(column.measure)) return '';
    const name = figureNameByMeasure[column.measure];
    if (isEntryColumn(name)) return this.textOf(line, name);
    if (line.hasHidden) return null;
    if (name === 'overrideOvertimeFactor')
      return (line.overrideOvertimeFactor ?? line.overtimeFactor)?.toString() ?? '';
    if (name === 'shortfallCollectionAmount') return figureText(line.shortfallCollectionAmount);
    return figureText(line.additionalAmountOverride ?? line.additionalAmount);
  }
  /**
   * Returns the text of a cell without focus. Empty if the row pays nothing. Null if the user may
   * not see it.
   */
  textIn(column: SheetColumn, row: number): string | null {
    const { check } = this;
    if (column.id === lineDateColumnId) return dates.day(this.dateIn(row));
    if (column.choice) {
      const line = this.lineIn(column, row);
      return column.component && !line ? '' : assignmentText(column.choice, { check, row, line });
    }
    if (this.isSkipped(column, row)) return textOf('payroll.sheet.leftOut');
    if (column.measure === 'RATE' && this.lineIn(column, row)?.memoOnly)
      return textOf('payroll.sheet.memo');
    const text = this.entryIn(column, row);
    if (text === null) return null;
    if (text === '' || zero.test(text)) return '';
    if (column.measure === 'OT_FACTOR') return `×${text}`;
    const isSubtracted =
      column.measure === 'ADDITIONAL_AMOUNT' &&
      this.lineIn(column, row)?.calcAdjTypeId === 'SUBTRACT';
    return isSubtracted ? `-${text}` : text;
  }
  /** True if a recurring line is skipped on this check, or if its arrears aren't collected. */
  private isSkipped(column: SheetColumn, row: number): boolean | undefined {
    const line = this.lineIn(column, row);
    return column.measure === 'SHORTFALL' ? line?.blockArrearsCollectionIndicator : line?.blocked;
  }
  faultIn(column: SheetColumn, row: number): FaultyEntry | undefined {
    if (!column.component) return this.check.faultOf('amount');
    if (!isEnteredMeasure(column.measure)) return undefined;
    const name = figureNameByMeasure[column.measure];
    return this.lineIn(column, row)?.faultOf(name);
  }
  /**
   * True if the figure is the worker's new pay. Only used if their pay changed within the pay
   * period.
   */
  isNewPay(column: SheetColumn, row: number): boolean {
    const line = this.lineIn(column, row);
    if (!line) return false;
    const isPaidRate = column.measure === 'RATE' && !line.memoOnly;
    const isPay = isPaidRate || column.measure === 'AMOUNT';
    return isPay && Boolean(line.isNewPay(this.check.getWorker()));
  }

  /** Enters a value, and adds the line if it is missing. */
  enterIn(column: SheetColumn, row: number, text: string): void {
    if (!column.component) {
      this.enterAmount(text);
      return;
    }
    const date = this.dateIn(row);
    const line = this.check.findOrAddLineAt(column.component, row);
    const name = figureNameByMeasure[column.measure as EnteredMeasure];
    if (isEntryColumn(name)) this.enter(line, name, text);
    else this.change(() => line.enter(name, text));
    if (date && !line.lineDate && !line.recurring) this.enterDate(line, date);
  }
  /** Returns a function that restores the current value of a cell, with its messages. */
  restoreCallbackFor(column: SheetColumn, row: number): RestoreCallback {
    const { check } = this;
    const { messages } = check;
    const fault = this.faultIn(column, row);
    const line = this.lineIn(column, row);
    const name = figureNameByMeasure[column.measure as EnteredMeasure];
    const amount = check.read('amount');
    const formerValues = line
      ? pick(line.toRecord(), [name, 'blockArrearsCollectionIndicator'])
      : { [name]: null };
    return () =>
      this.change(() => {
        const currentLine = this.lineIn(column, row);
        if (fault) this.enterIn(column, row, fault.text);
        else if (!column.component) check.write('amount', amount);
        else if (currentLine) Object.assign(currentLine, formerValues);
        check.messages = messages;
      });
  }
}
