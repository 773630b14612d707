import { inject } from '@vandrel/framework/injector';
import { printService } from '@vandrel/payroll/printing';
import type { PayrollCheck } from '../../model/payroll-check';
import { OnsitePrintFlagsService } from '../../services/pay-entry-services';
import { hasOnsiteChecks } from '../../services/products';
import { PayrollState } from '../../state/payroll-state';
import { isDepositStub, remainingPrintKinds } from './print-rules';

/** A saved check that the company does not print ends that it prints all of its kind. What is shown then gives way to the new standing. */
export async function updateOnsiteCheckPrintFlags(check: PayrollCheck, giveWay: () => Promise<void>): Promise<void> {
  const { key, selectedPayPeriod: payPeriod } = inject(PayrollState);
  if (!payPeriod || !hasOnsiteChecks() || isDepositStub(check)) return;
  const flags = remainingPrintKinds(await inject(OnsitePrintFlagsService).getFlagsForPayPeriod(key.clientId, payPeriod));
  if (!flags) return;
  await printService.setOnsitePrintFlags(key, { ...flags, clientId: key.clientId, payPeriod, flagsOnly: true });
  await giveWay();
  PayrollState.EVENTS.CHECK_PRINT_STATUS_CHANGED.onNext({ success: true });
}
