import { inject } from '@vandrel/framework/injector';
import { printService } from '@vandrel/payroll/printing';
import type { PayrollCheck } from '../../model/payroll-check';
import { OnsitePrintFlagsService } from '../../services/pay-entry-services';
import { hasOnsiteChecks } from '../../services/products';
import { PayrollState } from '../../state/payroll-state';
import { isDepositStub, remainingPrintKinds } from './print-rules';

/**
 * Updates the payroll's print settings after a check was saved that the company doesn't print. The
 * company then no longer prints all checks of that kind. `giveWay` closes what is displayed before
 * other views load the new settings.
 */
export async function updateOnsiteCheckPrintFlags(
  check: PayrollCheck,
  giveWay: () => Promise<void>,
): Promise<void> {
  const { key, selectedPayPeriod: payPeriod } = inject(PayrollState);
  if (!payPeriod || !hasOnsiteChecks() || isDepositStub(check)) return;
  const flags = remainingPrintKinds(
    await inject(OnsitePrintFlagsService).getFlagsForPayPeriod(key.clientId, payPeriod),
  );
  if (!flags) return;
  await printService.setOnsitePrintFlags(key, {
    ...flags,
    clientId: key.clientId,
    payPeriod,
    flagsOnly: true,
  });
  await giveWay();
  PayrollState.EVENTS.CHECK_PRINT_STATUS_CHANGED.onNext({ success: true });
}
