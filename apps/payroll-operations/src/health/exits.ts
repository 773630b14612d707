import type { PayrollHealthSourceFlags } from './flow';

type ExitName = 'dashboard' | 'payroll';

/** Returns the buttons for a user who has no issues left. The primary button is last. */
export function exitsFor(
  flags: PayrollHealthSourceFlags,
  isInternal: boolean,
): readonly ExitName[] {
  if (isInternal) return ['dashboard'];
  const sources = [
    flags.isFromIntelligentDashboardView,
    flags.isFromPayrollHealthEmailView,
    flags.isFromPayrollTileView,
  ];
  if (sources.filter(Boolean).length > 1) return [];
  if (flags.isFromIntelligentDashboardView) return ['dashboard', 'payroll'];
  return flags.isFromPayrollTileView ? ['payroll'] : ['dashboard'];
}
