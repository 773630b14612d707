import { inject } from '@vandrel/framework/injector';
import { FeatureSwitchService } from '@vandrel/framework/switches';
import { EarningLayouts } from '../state/earning-layouts';
import { PayrollState } from '../state/payroll-state';

/** Whether the layout and the filter that an import has made for a payroll are to be used. */
export const usesImported = () => inject(FeatureSwitchService).isActive('PAYROLL_ITT_APPLY_CUSTOM_FILTER_AND_LAYOUT');

export function chooseImportedLayout(): void {
  const { overrideLayoutId } = inject(PayrollState);
  if (overrideLayoutId && usesImported()) inject(EarningLayouts).setSelectedLayout(overrideLayoutId);
}
