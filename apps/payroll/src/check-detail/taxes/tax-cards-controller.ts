import type { DrawerBase } from '@vandrel/framework/drawer-base';
import type { ComponentPermissions } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { additionalFrequencies, regularFrequencies } from '@vandrel/payroll/pay-schedule';
import { uniqBy } from 'es-toolkit';
import { reaction } from 'mobx';
import type { PayrollCheck } from '../../model/payroll-check';
import type { Withholding } from '../../model/withholding';
import { CheckDetailStateManager } from '../../state/check-detail-state-manager';
import { checkDetailAnalytics } from '../check-detail-analytics';
import {
  displayWithholding,
  sortStateTaxes,
  type TaxCardName,
  type TaxFigureKind,
  type TaxSetting,
} from './tax-rules';

export const taxFrequencies = ['DAILY', ...regularFrequencies, ...additionalFrequencies] as const;

/** Loads and edits the taxes of one check. They are loaded when the user opens a card. */
export class TaxCardsController {
  private readonly details = inject(CheckDetailStateManager);
  readonly loading = new Load(() => this.details.getWithholdingsData(this.check));

  constructor(
    readonly check: PayrollCheck,
    private readonly drawer: Pick<DrawerBase, 'open'>,
  ) {
    observed(this);
  }

  connect() {
    const { check, loading } = this;
    const load = () => void loading.clearAndLoad();
    // A pre-calculated check includes its tax amounts, but perhaps not the methods that can be
    // chosen.
    if (check.checkWithholdings && check.getIsPrecalc()) load();
    // The taxes are removed when the pay on the check changes, and must be loaded again.
    const isMissing = () => !check.checkWithholdings;
    return [
      reaction(isMissing, (isTrue) => isTrue && load(), { fireImmediately: true }),
      loading.end,
    ];
  }

  taxesOf(card: TaxCardName): readonly Withholding[] {
    const taxes = this.check.checkWithholdings;
    if (!taxes) return [];
    return {
      federal: taxes.federalWithholdings,
      state: sortStateTaxes(taxes.stateWithholdings.filter(displayWithholding)),
      local: taxes.localWithholdings,
    }[card];
  }

  /** What the user may do with taxes. Undefined until their rights are loaded. */
  private get access(): ComponentPermissions | undefined {
    return this.details.payrollState.payrollSecurity?.getWithholdingPermissions(
      this.check.getIsPrecalc(),
    );
  }
  settingOf(card: TaxCardName): TaxSetting {
    const { check, access, details } = this;
    const { isOpenForEntry, clientHelper } = details.payrollState;
    const mayEdit = access !== undefined && (access.enabled || access.enableFull) && !access.masked;
    const stateTaxes = check.checkWithholdings?.stateWithholdings ?? [];
    return {
      card,
      check,
      isPEO: clientHelper.isPEO(),
      isEditable: isOpenForEntry && mayEdit,
      stateCount: uniqBy(stateTaxes, ({ state }) => state).length,
      isActive: isSwitchedOn,
    };
  }

  /** How often the check is taxed. Undefined if it has no frequency of its own. */
  get frequency(): string | undefined {
    return this.check.checkParameters.taxFrequency;
  }
  chooseFrequency(taxFrequency: string): void {
    checkDetailAnalytics.chooseFrequency(taxFrequency);
    this.check.checkParameters = { ...this.check.checkParameters, taxFrequency };
  }

  openAllocation({ name }: Withholding): void {
    checkDetailAnalytics.openShares(name);
    void this.drawer.open('vandrel.app.payroll.drawer.stateAllocation', {
      check: this.check,
      name,
    });
  }
  openEarningsTaxed({ name }: Withholding): void {
    checkDetailAnalytics.openShares(name);
    void this.drawer.open('vandrel.app.payroll.drawer.localPercentOfEarningsTaxed', {
      check: this.check,
      name,
    });
  }
  trackAddition({ name }: Withholding, figureKind: TaxFigureKind, isAdded: boolean): void {
    checkDetailAnalytics.changeAddition(
      name,
      isAdded,
      figureKind === 'amount' ? 'Amount' : 'Percentage',
    );
  }
  trackCard(card: TaxCardName, isOpen: boolean): void {
    checkDetailAnalytics.toggleTaxes(card, isOpen, this.taxesOf(card).length);
  }
}
