import { logAndSwallow } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { toast } from '@vandrel/framework/toasts';
import { PayrollState } from '../state/payroll-state';
import { PayrollDialogService } from './payroll-dialog-service';

/** Opens the dialog for a new earning. It can then be added to every check of the company. */
export async function addDisabilityPay(): Promise<void> {
  const state = inject(PayrollState);
  const { clientPayrollData: data, selectedPayPeriod, key } = state;
  const hourlyEarnings =
    data?.clientPayComponents.filter(
      ({ kind, payRateTypeId }) => kind === 'earning' && payRateTypeId === 'HOUR',
    ) ?? [];
  const isPayrollCenter = false;
  const isFromSummary = false;
  const component = await inject(PayrollDialogService)
    .openDisabilityPayItemDialog(
      key.clientId,
      hourlyEarnings,
      isPayrollCenter,
      isFromSummary,
      selectedPayPeriod?.checkDate ?? undefined,
    )
    .catch(logAndSwallow('No pay item was added.'));
  if (!component) return;
  const { clientPayComponents = [] } = state.clientPayrollData ?? {};
  state.receiveClientData(key.clientId, {
    clientPayComponents: [...clientPayComponents, component],
  });
  await toast('payroll.payees.disability.done');
}
