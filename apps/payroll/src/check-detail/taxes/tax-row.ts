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
  private asked: TaxFigureKind;
  /** Addition fields that the user has opened but not filled in yet. */
  private readonly added = { amount: false, percent: false };

  constructor(
    readonly tax: Withholding,
    readonly setting: TaxSetting,
  ) {
    this.asked = tax.amount === undefined && tax.percent !== undefined ? 'percent' : 'amount';
    makeAutoObservable(this, { tax: false, setting: false }, { autoBind: true });
  }

  get choices(): MethodChoice[] {
    return getMethodsForEdit(this.tax, this.setting);
  }
  get selected(): MethodChoice | undefined {
    const { tax, custom } = this;
    return this.choices.find(({ type, method, custom: form }) => {
      if (tax.method !== type) return false;
      return type === 'SUPPLEMENTAL'
        ? `${method.rate}` === `${tax.selectedCalculationMethod!.rate}`
        : form === custom;
    });
  }
  choose(id: string): void {
    const choice = this.choices.find((one) => idOf(one) === id);
    if (!choice) return;
    this.tax.selectedCalculationMethod = choice.method;
    if (choice.custom) this.asked = choice.custom;
    for (const form of taxFigureKinds) if (form !== choice.custom) this.tax[form] = undefined;
  }

  get custom(): TaxFigureKind | undefined {
    const { tax, setting, asked } = this;
    if (isVoidWithAmount(tax, setting)) return 'amount';
    if (tax.method !== 'OVERRIDE' || tax.isWithholdingBlocked()) return undefined;
    return taxFigureKinds.find((form) => tax[form] !== undefined) ?? asked;
  }
  enterCustom(form: TaxFigureKind, text: string): void {
    this.asked = form;
    this.tax.enter(form, text);
  }

  canAdd(form: TaxFigureKind): boolean {
    return canAdd(form, this.tax, this.setting);
  }
  isAdding(form: TaxFigureKind): boolean {
    return this.canAdd(form) && (this.added[form] || hasOwnAddition(form, this.tax));
  }
  add(form: TaxFigureKind): void {
    this.added[form] = true;
    this.tax[additionFieldOf(form)] = undefined;
  }
  /** Removes the addition from this check, even if the worker has a recurring one. */
  removeAddition(form: TaxFigureKind): void {
    this.added[form] = false;
    this.tax[additionFieldOf(form)] = BigDecimal.ZERO;
  }
  enterAddition(form: TaxFigureKind, text: string): void {
    this.added[form] = true;
    this.tax.enter(additionFieldOf(form), text);
  }
  /**
   * Called when the user leaves the field. An empty field becomes zero and stays, to show that
   * nothing is added. A field that already had zero is removed.
   */
  leaveAddition(form: TaxFigureKind): void {
    const name = additionFieldOf(form);
    if (this.tax.faultOf(name) || isNonZero(this.tax[name])) return;
    this.added[form] = this.tax[name] === undefined;
    this.tax[name] = BigDecimal.ZERO;
  }

  /**
   * True if the tax can be split: among several states, or by the share of earnings that a local
   * tax applies to.
   */
  get canShare(): boolean {
    const { card, stateCount } = this.setting;
    return card === 'state'
      ? stateCount > 1
      : card === 'local' && this.tax.percentOfEarningsTaxed !== undefined;
  }
  get hasMenu(): boolean {
    return (
      showFlyout(this.tax, this.setting) &&
      (this.canBlock || this.canShare || taxFigureKinds.some((form) => this.canAdd(form)))
    );
  }

  get canBlock(): boolean {
    return canBlock(this.tax, this.setting);
  }
  toggleBlock(): void {
    this.tax.doNotWithhold = !this.tax.doNotWithhold;
  }
}
