import { Action } from '@vandrel/framework/action';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import type { CheckKind } from '@vandrel/payroll/records';
import { CheckUtility } from '../../services/check-utility';
import { PayrollAnalytics } from '../../services/payroll-analytics';
import { checkDetailAnalytics } from '../check-detail-analytics';
import { type CheckDetailController, checkDetailMessageAreaOf } from '../check-detail-controller';
import { type CheckKindName, checkKinds, isNetPayAmountDisabled } from './pay-rules';

/** The options for an additional check. */
interface NewCheck {
  selectedCheckTemplate?: string;
  kind?: CheckKind;
  replaceCurrent?: boolean;
}

export class AddCheckController {
  private readonly utility = inject(CheckUtility);
  /** As an action, it runs only once at a time, so a double click adds one check. */
  readonly adding = new Action((newCheck: NewCheck) => this.add(newCheck));

  constructor(private readonly details: CheckDetailController) {
    observed(this);
  }

  get canAdd(): boolean {
    const { payee, state } = this.details;
    return state.isOpenForEntry && payee?.worker !== undefined;
  }
  /** The kinds of checks for which the user may enter the net pay. */
  get kinds(): CheckKindName[] {
    const { payrollSecurity } = this.details.state;
    const mayEnterNetPay = ({ checkType }: CheckKind) =>
      !isNetPayAmountDisabled({ getIsManual: () => checkType === 'MANUAL' }, payrollSecurity);
    const names = Object.keys(checkKinds) as CheckKindName[];
    return names.filter((name) => mayEnterNetPay(checkKinds[name]));
  }
  get hasTemplates(): boolean {
    return (this.details.state.clientPayrollData?.checkTemplates.length ?? 0) > 0;
  }

  addRegularCheck(): Promise<void> {
    return this.adding.run({});
  }
  /** Adds a check of this kind. It replaces the payee's only check if that is still untouched. */
  addPreCalcCheck(name: CheckKindName): Promise<void> {
    return this.adding.run({ kind: checkKinds[name], replaceCurrent: this.isUntouched });
  }
  applyCheckTemplate(templateId: string): Promise<void> {
    const replaceCurrent = this.isUntouched;
    checkDetailAnalytics.applyTemplate(!replaceCurrent);
    return this.adding.run({ selectedCheckTemplate: templateId, replaceCurrent });
  }
  openTemplates(): Promise<void> {
    return this.details.drawer.open('vandrel.app.payroll.drawer.checkTemplates', {
      onChoose: (templateId) => void this.applyCheckTemplate(templateId),
    });
  }

  private get isUntouched(): boolean {
    const [first, ...others] = this.details.checks;
    return first !== undefined && others.length === 0 && first.isNewCheck() && !first.isUIDirty();
  }
  private async add(newCheck: NewCheck) {
    const { details, utility } = this;
    const { payee } = details;
    if (!payee) return;
    await details.leaveFor(async () => {
      await details.reloading;
      inject(PayrollAnalytics).addCheck();
      const check = await utility.addCheck({
        workerChecksItem: payee,
        m3HandlerId: checkDetailMessageAreaOf(payee),
        ...newCheck,
      });
      if (!check) return;
      if (details.payee === payee) details.stateManager.selectCheck(check);
      // The user has changed to the next payee meanwhile.
      else await details.removeLeftOvers(payee);
    });
  }
}
