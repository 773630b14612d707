import { inject } from '@vandrel/framework/injector';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { EarningLayouts } from '../state/earning-layouts';
import { PayrollState } from '../state/payroll-state';

/** True if the layout and filter that an import has created for a payroll are applied. */
export const isImportedArrangementUsed = () =>
  isSwitchedOn('PAYROLL_ITT_APPLY_CUSTOM_FILTER_AND_LAYOUT');

export function chooseImportedLayout(): void {
  const { overrideLayoutId } = inject(PayrollState);
  if (overrideLayoutId && isImportedArrangementUsed())
    inject(EarningLayouts).setSelectedLayout(overrideLayoutId);
}
