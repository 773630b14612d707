import { BigDecimal } from '@vandrel/framework/big-decimal';
import { isNonZero } from '@vandrel/payroll/figures';
import { makeAutoObservable } from 'mobx';
import type { Withholding } from '../../model/withholding';
import {
  additionFieldOf,
  canAdd,
  canBlock,
  getMethodsForEdit,
  hasOwnAddition,
  isVoidWithAmount,
  type MethodChoice,
  showFlyout,
  type TaxFigureKind,
  type TaxSetting,
  taxFigureKinds,
} from './tax-rules';

/** Returns the value of a choice as text, because a select only has text values. */
export const idOf = ({ type, method: { rate }, custom }: MethodChoice) =>
  [type, custom ?? rate].filter(Boolean).join(' ');

/** Decides which fields a tax shows, and runs the commands of its menu. */
export class TaxRow {
  /** Whether a custom tax is an amount or a percentage. Kept while its field is empty. */
  private customKind: TaxFigureKind;
  /** Addition fields that the user has opened but not filled in yet. */
  private readonly isAdditionOpen = { amount: false, percent: false };

  constructor(
    readonly tax: Withholding,
    readonly setting: TaxSetting,
  ) {
    const hasOnlyPercent = tax.amount === undefined && tax.percent !== undefined;
    this.customKind = hasOnlyPercent ? 'percent' : 'amount';
    makeAutoObservable(this, { tax: false, setting: false }, { autoBind: true });
  }

  get choices(): MethodChoice[] {
    return getMethodsForEdit(this.tax, this.setting);
  }
  get selected(): MethodChoice | undefined {
    const { tax } = this;
    return this.choices.find((choice) => {
      if (tax.method !== choice.type) return false;
      return choice.type === 'SUPPLEMENTAL'
        ? `${choice.method.rate}` === `${tax.selectedCalculationMethod!.rate}`
        : choice.custom === this.custom;
    });
  }
  choose(id: string): void {
    const choice = this.choices.find((one) => idOf(one) === id);
    if (!choice) return;
    this.tax.selectedCalculationMethod = choice.method;
    if (choice.custom) this.customKind = choice.custom;
    for (const figureKind of taxFigureKinds)
      if (figureKind !== choice.custom) this.tax[figureKind] = undefined;
  }

  /** Whether the tax is entered here as an amount or a percentage. Undefined if it is calculated. */
  get custom(): TaxFigureKind | undefined {
    const { tax, setting, customKind } = this;
    if (isVoidWithAmount(tax, setting)) return 'amount';
    if (tax.method !== 'OVERRIDE' || tax.isWithholdingBlocked()) return undefined;
    return taxFigureKinds.find((figureKind) => tax[figureKind] !== undefined) ?? customKind;
  }
  enterCustom(figureKind: TaxFigureKind, text: string): void {
    this.customKind = figureKind;
    this.tax.enter(figureKind, text);
  }

  canAdd(figureKind: TaxFigureKind): boolean {
    return canAdd(figureKind, this.tax, this.setting);
  }
  isAdding(figureKind: TaxFigureKind): boolean {
    const isShown = this.isAdditionOpen[figureKind] || hasOwnAddition(figureKind, this.tax);
    return this.canAdd(figureKind) && isShown;
  }
  add(figureKind: TaxFigureKind): void {
    this.isAdditionOpen[figureKind] = true;
    this.tax[additionFieldOf(figureKind)] = undefined;
  }
  /** Removes the addition from this check, even if the worker has a recurring one. */
  removeAddition(figureKind: TaxFigureKind): void {
    this.isAdditionOpen[figureKind] = false;
    this.tax[additionFieldOf(figureKind)] = BigDecimal.ZERO;
  }
  enterAddition(figureKind: TaxFigureKind, text: string): void {
    this.isAdditionOpen[figureKind] = true;
    this.tax.enter(additionFieldOf(figureKind), text);
  }
  /**
   * Called when the user leaves the field. An empty field becomes zero and stays, to show that
   * nothing is added. A field that already had zero is removed.
   */
  leaveAddition(figureKind: TaxFigureKind): void {
    const name = additionFieldOf(figureKind);
    if (this.tax.faultOf(name) || isNonZero(this.tax[name])) return;
    this.isAdditionOpen[figureKind] = this.tax[name] === undefined;
    this.tax[name] = BigDecimal.ZERO;
  }

  /**
   * True if the tax can be split: among several states, or by the share of earnings that a local
   * tax applies to.
   */
  get canShare(): boolean {
    const { card, stateCount } = this.setting;
    if (card === 'state') return stateCount > 1;
    return card === 'local' && this.tax.percentOfEarningsTaxed !== undefined;
  }
  get hasMenu(): boolean {
    return (
      showFlyout(this.tax, this.setting) &&
      (this.canBlock ||
        this.canShare ||
        taxFigureKinds.some((figureKind) => this.canAdd(figureKind)))
    );
  }

  get canBlock(): boolean {
    return canBlock(this.tax, this.setting);
  }
  toggleBlock(): void {
    this.tax.doNotWithhold = !this.tax.doNotWithhold;
  }
}
