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

/** A figure of a line, and whether it can be written over. */
export interface Cell {
  name: EntryColumnName;
  isField: boolean;
}

/** Where the automation ids of a payee begin. */
export const autoIdOf = (item: PayrollPayee): string =>
  `vandrel.app.payroll.payrollEntry.${item.agencyInfo?.name ?? item.getEmploymentId()}`;
/** By which automation knows the fields of a line. */
const fieldIds: Readonly<Record<string, string>> = {
  hours: 'hoursUnits',
  units: 'hoursUnits',
  additionalAmountOverride: 'additionalAmount',
  overrideOvertimeFactor: 'otFactor',
};

/** What can be entered on a check, wherever its lines are shown. */
export class CheckEntries {
  protected readonly state = inject(PayrollState);
  protected readonly layouts = inject(EarningLayouts);
  private readonly time = inject(PayrollTimeFormatterService);
  /** The line that somebody has just added, and is about to fill in. */
  added: PayComponent | undefined = undefined;

  constructor(readonly check: PayrollCheck) {
    makeObservable(this, { added: observableRef });
  }

  get enableEditState(): boolean {
    return this.state.isEditable(this.check);
  }
  get mayEnterPay(): boolean {
    const { payrollSecurity: security, isPayMasked } = this.state;
    if (!security || isPayMasked || !this.enableEditState) return false;
    return security.isEnabled(security.payRateSalaryAmountsPermissions);
  }

  /** The earnings, those of the template or the payee's layout first, in their order. */
  get lines(): PayComponent[] {
    return this.inOrder(this.check.addsToPayEarnings);
  }
  /** What the spreadsheet offers in further rows stands only there. */
  protected inOrder(lines: readonly PayComponent[]): PayComponent[] {
    const places = new Map(uniq([...this.idsInTemplate, ...this.idsInLayout]).map((id, at) => [id, at]));
    const shown = lines.filter((line) => line.displaySeq === 0 || !line.isUnused);
    return sortBy(shown, [({ clientPayCompId }) => places.get(clientPayCompId) ?? places.size]);
  }

  /** What the line has in a column, which may be nothing. */
  cellOf(line: PayComponent, column: readonly EntryColumnName[], isOpen: boolean): Cell | undefined {
    const name = column.find((entry) => columnOf(entry).isOn(line));
    if (!name) return undefined;
    const { isPay, isAtHand } = columnOf(name);
    const mayEnter = isPay ? this.mayEnterPay && !line.hasHidden : this.enableEditState;
    const isFixed =
      line.grossUpToEarningIndicator ||
      (line.isOnlyAmount && name !== 'overrideAmount') ||
      // Whatever its rate, it pays nothing.
      (line.memoOnly && isPay) ||
      ((name === 'hours' || name === 'units') && this.isWorkedOut(line.clientPayCompId));
    return { name, isField: mayEnter && !isFixed && (isOpen || isAtHand(line) || line.faultOf(name) !== undefined) };
  }
  /** Only who writes a check by hand says for how many hours there is something missing to the minimum wage. */
  protected isWorkedOut(clientPayCompId: string): boolean {
    if (this.check.getIsManual() || !isSwitchedOn('PAYROLL_MINIMUM_WAGE_ADJUSTMENT')) return false;
    return this.layouts.clientPayComponents.some(
      ({ clientPayComponentId, minimumWageAdjustment }) => minimumWageAdjustment && clientPayComponentId.entityKey === clientPayCompId,
    );
  }

  /** What a field shows; null where the user may not see it. */
  textOf(line: PayComponent, name: EntryColumnName): string | null {
    const figure = columnOf(name).figureOf(line, this.check);
    if (figure === null) return null;
    if (name === 'hours' && this.time.getMinutesPref()) return decimalToMinute(figure?.toString() ?? '');
    const text = figureText(figure);
    // Most are whole.
    return name === 'units' ? text.replace(/\.00$/, '') : text;
  }

  /** Where its automation ids begin. */
  protected get autoId(): string {
    return autoIdOf(this.check.payee);
  }
  /** Of a field, or of what stands beside it. */
  autoIdOf({ name: about }: PayComponent, name: string, part: 'Indicator' | '' = ''): string {
    return `${this.autoId}.${this.check.checkSequenceNumber}.${fieldIds[name] ?? name}${part}.${about}`;
  }

  /** Not while an entry is faulty: its field says so itself. */
  get messages(): readonly ServerMessage[] {
    return this.check.hasFaultyEntries ? [] : this.check.findings;
  }
  /** Messages go at the next edit: they were about the former entries. */
  enter(line: PayComponent, name: EntryColumnName, text: string): void {
    this.change(() => line.enter(name, name === 'hours' ? minuteToDecimal(text) : text));
  }
  /** The user wants to say for which day each earning is. One that pays nothing is for none. */
  hasDate(line: PayComponent): boolean {
    const isWanted = this.state.payrollPreferences.line_dates && line.kind === 'earning' && !line.recurring;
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
      this.added = this.check.addPayComponent(component);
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
   * The last line of an earning in the payee's layout stays on a regular check: it would come back. What makes up the gross pay is chosen
   * beside the net pay.
   */
  canRemove(line: PayComponent): boolean {
    const isOffered = this.check.checkType.value === 'REGULAR' && this.idsInLayout.includes(line.clientPayCompId);
    const isAlone = !this.lines.some((other) => other !== line && other.clientPayCompId === line.clientPayCompId);
    return this.enableEditState && !line.recurring && !line.grossUpToEarningIndicator && !(isOffered && isAlone);
  }

  private get idsInLayout(): readonly string[] {
    return this.layouts.getSelectedLayout(this.check.payee.workerPayType)?.pay_components.map(({ pk }) => pk) ?? [];
  }
  private get idsInTemplate(): readonly string[] {
    const { templateId } = this.check;
    if (!templateId) return [];
    return this.state.clientPayrollData?.checkTemplates.find(({ id }) => id.entityKey === templateId.entityKey)?.clientPayCompIds ?? [];
  }
}
