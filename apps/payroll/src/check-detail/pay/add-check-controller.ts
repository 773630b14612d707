import { Action } from '@vandrel/framework/action';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import type { CheckKind } from '@vandrel/payroll/records';
import { CheckUtility } from '../../services/check-utility';
import { PayrollAnalytics } from '../../services/payroll-analytics';
import { checkDetailAnalytics } from '../check-detail-analytics';
import { type CheckDetailController, checkDetailMessageAreaOf } from '../check-detail-controller';
import { type CheckKindName, checkKinds, isNetPayAmountDisabled } from './pay-rules';

/** What a further check is made from. */
interface NewCheck {
  selectedCheckTemplate?: string;
  kind?: CheckKind;
  replaceCurrent?: boolean;
}

/** The ways to a further check of the shown payee. */
export class AddCheckController {
  private readonly utility = inject(CheckUtility);
  /** A double click adds only one. */
  readonly adding = new Action((wished: NewCheck) => this.add(wished));

  constructor(private readonly details: CheckDetailController) {
    observed(this);
  }

  get canAdd(): boolean {
    const { payee, state } = this.details;
    return state.isOpenForEntry && payee?.worker !== undefined;
  }
  /** Those whose net pay the user may enter. */
  get kinds(): CheckKindName[] {
    const { payrollSecurity } = this.details.state;
    const isLocked = ({ checkType }: CheckKind) => isNetPayAmountDisabled({ getIsManual: () => checkType === 'MANUAL' }, payrollSecurity);
    return (Object.keys(checkKinds) as CheckKindName[]).filter((name) => !isLocked(checkKinds[name]));
  }
  get hasTemplates(): boolean {
    return (this.details.state.clientPayrollData?.checkTemplates.length ?? 0) > 0;
  }

  addRegularCheck(): Promise<void> {
    return this.adding.run({});
  }
  /** It takes the place of the payee's only check, while nobody has touched that. */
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
  private async add(wished: NewCheck) {
    const { details, utility } = this;
    const { payee } = details;
    if (!payee) return;
    await details.leaveFor(async () => {
      await details.reloading;
      inject(PayrollAnalytics).addCheck();
      const check = await utility.addCheck({ workerChecksItem: payee, m3HandlerId: checkDetailMessageAreaOf(payee), ...wished });
      if (check && details.payee === payee) details.details.selectCheck(check);
      // Somebody has gone on to the next payee meanwhile.
      else if (check) await details.removeLeftOvers(payee);
    });
  }
}
