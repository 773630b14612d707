import type { CalendarDate } from '@vandrel/framework/calendar-date';
import { inject } from '@vandrel/framework/injector';
import type { ServerMessage } from '@vandrel/framework/messages';
import { figureText } from '@vandrel/framework/money';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { decimalToMinute, minuteToDecimal } from '@vandrel/payroll/figures';
import type { ClientPayComponent, PayComponentKind } from '@vandrel/payroll/records';
import { sortBy, uniq } from 'es-toolkit';
import { makeObservable, observableRef, runInAction } from 'mobx';
import { addableTo } from '../model/addable';
import type { PayComponent } from '../model/pay-component';
import type { PayrollCheck } from '../model/payroll-check';
import type { PayrollPayee } from '../model/payroll-payee';
import { PayrollTimeFormatterService } from '../services/payroll-time-formatter-service';
import { EarningLayouts } from '../state/earning-layouts';
import { PayrollState } from '../state/payroll-state';
import { columnOf, type EntryColumnName } from './columns';

export interface Cell {
  name: EntryColumnName;
  isField: boolean;
}

/** Returns the start of all automation ids of a payee. */
export const autoIdOf = (payee: PayrollPayee): string =>
  `vandrel.app.payroll.payrollEntry.${payee.agencyInfo?.name ?? payee.getEmploymentId()}`;
/** The names of the fields in automation ids. */
const fieldIds: Readonly<Record<string, string>> = {
  hours: 'hoursUnits',
  units: 'hoursUnits',
  additionalAmountOverride: 'additionalAmount',
  overrideOvertimeFactor: 'otFactor',
};

/** Everything that can be entered on a check. Used by every view that shows its lines. */
export class CheckEntries {
  protected readonly state = inject(PayrollState);
  protected readonly layouts = inject(EarningLayouts);
  private readonly time = inject(PayrollTimeFormatterService);
  /** The line that the user has just added. */
  addedLine: PayComponent | undefined = undefined;

  constructor(readonly check: PayrollCheck) {
    makeObservable(this, { addedLine: observableRef });
  }

  get enableEditState(): boolean {
    return this.state.isEditable(this.check);
  }
  get mayEnterPay(): boolean {
    const { payrollSecurity: security, isPayMasked } = this.state;
    if (!security || isPayMasked || !this.enableEditState) return false;
    return security.isEnabled(security.payRateSalaryAmountsPermissions);
  }

  /** The earnings. Those of the template or the payee's layout come first, in their order. */
  get lines(): PayComponent[] {
    return this.inLayoutOrder(this.check.addsToPayEarnings);
  }
  /**
   * Sorts the lines. Empty lines in further rows are left out, because only the spreadsheet offers
   * them.
   */
  protected inLayoutOrder(lines: readonly PayComponent[]): PayComponent[] {
    const orderedIds = uniq([...this.idsInTemplate, ...this.idsInLayout]);
    const positions = new Map(orderedIds.map((id, index) => [id, index]));
    const shown = lines.filter((line) => line.displaySeq === 0 || !line.isUnused);
    return sortBy(shown, [
      ({ clientPayCompId }) => positions.get(clientPayCompId) ?? positions.size,
    ]);
  }

  /** Returns the cell of a line in a column. Undefined if the line has none. */
  cellOf(
    line: PayComponent,
    column: readonly EntryColumnName[],
    isOpen: boolean,
  ): Cell | undefined {
    const name = column.find((entry) => columnOf(entry).appliesTo(line));
    if (!name) return undefined;
    const { isPay, canEnterCollapsed } = columnOf(name);
    const mayEnter = isPay ? this.mayEnterPay && !line.hasHidden : this.enableEditState;
    const isQuantity = name === 'hours' || name === 'units';
    const isFixed =
      line.grossUpToEarningIndicator ||
      (line.isOnlyAmount && name !== 'overrideAmount') ||
      // The hours aren't paid, so no rate can be entered.
      (line.memoOnly && isPay) ||
      (isQuantity && this.areHoursCalculated(line.clientPayCompId));
    const isNeeded = isOpen || canEnterCollapsed(line) || line.faultOf(name) !== undefined;
    return { name, isField: mayEnter && !isFixed && isNeeded };
  }
  /**
   * True for components that adjust pay to the minimum wage. The service calculates their hours,
   * except on manual checks.
   */
  protected areHoursCalculated(clientPayCompId: string): boolean {
    if (this.check.getIsManual() || !isSwitchedOn('PAYROLL_MINIMUM_WAGE_ADJUSTMENT')) return false;
    return this.layouts.clientPayComponents.some(
      ({ clientPayComponentId, minimumWageAdjustment }) =>
        minimumWageAdjustment && clientPayComponentId.entityKey === clientPayCompId,
    );
  }

  /** Returns the text of a field. Null if the user may not see the value. */
  textOf(line: PayComponent, name: EntryColumnName): string | null {
    const figure = columnOf(name).figureOf(line, this.check);
    if (figure === null) return null;
    if (name === 'hours' && this.time.getMinutesPref())
      return decimalToMinute(figure?.toString() ?? '');
    const text = figureText(figure);
    // Units are mostly whole numbers, so ".00" is left out.
    return name === 'units' ? text.replace(/\.00$/, '') : text;
  }

  protected get autoId(): string {
    return autoIdOf(this.check.payee);
  }
  /** Returns the automation id of a field, or of the indicator next to it. */
  autoIdOf({ name: about }: PayComponent, name: string, part: 'Indicator' | '' = ''): string {
    return `${this.autoId}.${this.check.checkSequenceNumber}.${fieldIds[name] ?? name}${part}.${about}`;
  }

  /**
   * The messages of the check. Hidden while an entry is invalid, because its field shows the error.
   */
  get messages(): readonly ServerMessage[] {
    return this.check.hasFaultyEntries ? [] : this.check.messagesToShow;
  }
  /** Enters a value. This also removes the messages, because they were about the old entries. */
  enter(line: PayComponent, name: EntryColumnName, text: string): void {
    this.change(() => line.enter(name, name === 'hours' ? minuteToDecimal(text) : text));
  }
  /**
   * True if the line shows its date. Only for users who have chosen this, and only for earnings
   * that pay something.
   */
  hasDate(line: PayComponent): boolean {
    const isWanted =
      this.state.payrollPreferences.line_dates && line.kind === 'earning' && !line.recurring;
    return Boolean(isWanted && (line.lineDate || line.hasEntry));
  }
  enterDate(line: PayComponent, lineDate: CalendarDate | null): void {
    this.change(() => {
      line.lineDate = lineDate;
    });
  }
  enterAmount(text: string): void {
    this.change(() => this.check.enter('amount', text));
  }
  add(component: ClientPayComponent): void {
    this.change(() => {
      this.addedLine = this.check.addPayComponent(component);
    });
  }
  remove(line: PayComponent): void {
    this.change(() => this.check.removePayComponent(line));
  }
  protected change(work: () => unknown) {
    runInAction(() => {
      if (this.check.messages.length > 0) this.check.messages = [];
      work();
    });
  }

  addableTo(kind: PayComponentKind): ClientPayComponent[] {
    return addableTo(this.check, kind, this.layouts.clientPayComponents, isSwitchedOn);
  }
  /**
   * True if the line can be removed. On a regular check, the last line of an earning in the layout
   * would come back. The gross-up earning is chosen next to the net pay.
   */
  canRemove(line: PayComponent): boolean {
    const isOffered =
      this.check.checkType.value === 'REGULAR' && this.idsInLayout.includes(line.clientPayCompId);
    const isAlone = !this.lines.some(
      (other) => other !== line && other.clientPayCompId === line.clientPayCompId,
    );
    return (
      this.enableEditState &&
      !line.recurring &&
      !line.grossUpToEarningIndicator &&
      !(isOffered && isAlone)
    );
  }

  private get idsInLayout(): readonly string[] {
    const layout = this.layouts.getSelectedLayout(this.check.payee.workerPayType);
    return layout?.pay_components.map(({ pk }) => pk) ?? [];
  }
  private get idsInTemplate(): readonly string[] {
    const { templateId } = this.check;
    if (!templateId) return [];
    const templates = this.state.clientPayrollData?.checkTemplates ?? [];
    const template = templates.find(({ id }) => id.entityKey === templateId.entityKey);
    return template?.clientPayCompIds ?? [];
  }
}
