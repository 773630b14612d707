import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import type { Place } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import type { LaunchContext } from '@vandrel/payroll/launch';
import { runInAction } from 'mobx';
import { PayrollApplicationConstants } from '../constants';
import { CheckUtility } from '../services/check-utility';
import { mayImport } from '../services/import-offer';
import { PayrollAnalytics } from '../services/payroll-analytics';
import { type PayrollClient, PayrollState } from '../state/payroll-state';
import { SinglePayrollInitializeManager } from '../state/single-payroll-initialize-manager';
import { stepsPlaceOf } from './launch';
import { type ViewId, viewFor, views } from './views';

const { PAYROLL_CENTER, PAYROLL_ITT_VIEW } = PayrollApplicationConstants;

export const clientOf = ({ caid, displayId, displayName }: ClientSelectionItem): PayrollClient => ({
  caid,
  displayId,
  displayName,
});

/** The views of payroll: a step of the open payroll, or the payroll center. */
export class PayrollStage extends Steps<ViewId, LaunchContext> {
  static readonly registeredName = 'PayrollStage';

  constructor(
    private readonly payroll = inject(PayrollState),
    payrolls = inject(SinglePayrollInitializeManager),
    private readonly checks = inject(CheckUtility),
  ) {
    super({
      address: 'payroll',
      views,
      launch: stepsPlaceOf,
      enter: async (requested, { subjectId, company, context }) => {
        if (subjectId && company && payroll.key.payPeriodId !== subjectId)
          await payrolls.open(clientOf(company), subjectId);
        const isAllowed = requested !== PAYROLL_ITT_VIEW || (await mayImport(payroll));
        const allowed = isAllowed ? requested : undefined;
        const { selectedPayPeriod, savedTotals } = payroll;
        const view =
          selectedPayPeriod && viewFor(selectedPayPeriod, savedTotals.checkCount > 0, allowed);
        runInAction(() => {
          payroll.viewManager.currentView = view ?? PAYROLL_CENTER;
          payroll._originOfStartPayrollView = context?.source ?? PAYROLL_CENTER;
        });
        return view;
      },
      mayLeave: checks.navigateCheck,
      end: () => payrolls.close(),
    });
  }

  override connect(place: Place) {
    inject(PayrollAnalytics).reset();
    return [...super.connect(place), this.checks.connect()];
  }

  override statusOf(step: ViewId) {
    if (this.payroll.isOpenForEntry) return super.statusOf(step);
    return step === this.way.at(-1) ? 'active' : 'complete';
  }
}
