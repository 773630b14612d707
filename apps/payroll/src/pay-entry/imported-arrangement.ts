import { inject } from '@vandrel/framework/injector';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { EarningLayouts } from '../state/earning-layouts';
import { PayrollState } from '../state/payroll-state';

/** Whether the layout and the filter that an import has made for a payroll are to be used. */
export const isImportedArrangementUsed = () => isSwitchedOn('PAYROLL_ITT_APPLY_CUSTOM_FILTER_AND_LAYOUT');

export function chooseImportedLayout(): void {
  const { overrideLayoutId } = inject(PayrollState);
  if (overrideLayoutId && isImportedArrangementUsed()) inject(EarningLayouts).setSelectedLayout(overrideLayoutId);
}
