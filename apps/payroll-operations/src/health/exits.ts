import type { PayrollHealthSourceFlags } from './flow';

type ExitName = 'dashboard' | 'payroll';

/** Which ways on somebody is offered who has nothing to settle, the primary one last. */
export function exitsFor(flags: PayrollHealthSourceFlags, isInternal: boolean): readonly ExitName[] {
  if (isInternal) return ['dashboard'];
  const sources = [flags.isFromIntelligentDashboardView, flags.isFromPayrollHealthEmailView, flags.isFromPayrollTileView];
  if (sources.filter(Boolean).length > 1) return [];
  if (flags.isFromIntelligentDashboardView) return ['dashboard', 'payroll'];
  return flags.isFromPayrollTileView ? ['payroll'] : ['dashboard'];
}
