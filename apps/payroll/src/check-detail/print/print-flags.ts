import { inject } from '@vandrel/framework/injector';
import { printService } from '@vandrel/payroll/printing';
import type { PayrollCheck } from '../../model/payroll-check';
import { OnsitePrintFlagsService } from '../../services/pay-entry-services';
import { hasOnsiteChecks } from '../../services/products';
import { PayrollState } from '../../state/payroll-state';
import { isDepositStub, remainingPrintKinds } from './print-rules';

/**
 * Updates the payroll's print settings after a check was saved that the company doesn't print. The
 * company then no longer prints all checks of that kind. `closeDrawer` is called before other views
 * load the new settings.
 */
export async function updateOnsiteCheckPrintFlags(
  check: PayrollCheck,
  closeDrawer: () => Promise<void>,
): Promise<void> {
  const { key, selectedPayPeriod: payPeriod } = inject(PayrollState);
  if (!payPeriod || !hasOnsiteChecks() || isDepositStub(check)) return;
  const { clientId } = key;
  const flags = await inject(OnsitePrintFlagsService).getFlagsForPayPeriod(clientId, payPeriod);
  const printKinds = remainingPrintKinds(flags);
  if (!printKinds) return;
  await printService.setOnsitePrintFlags(key, {
    ...printKinds,
    clientId,
    payPeriod,
    flagsOnly: true,
  });
  await closeDrawer();
  PayrollState.EVENTS.CHECK_PRINT_STATUS_CHANGED.onNext({ success: true });
}
