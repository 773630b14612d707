import { inject } from '@vandrel/framework/injector';
import { BetaEligibilitySwitchService } from '@vandrel/framework/switches';

const toggles = {
  PAYROLL_INSIGHTS_BETA_FLAG: 'PAYROLL_INSIGHTS_BETA_FLAG',
  PLATFORM_INTELLIGENT_DASHBOARD_TOGGLE: 'PLATFORM_INTELLIGENT_DASHBOARD_TOGGLE',
  PAYROLL_INSIGHTS_OVERRIDE_BETA_FLAG: 'PAYROLL_INSIGHTS_OVERRIDE_BETA_FLAG',
  PLATFORM_INTELLIGENT_OVERRIDE_DASHBOARD_TOGGLE: 'PLATFORM_INTELLIGENT_OVERRIDE_DASHBOARD_TOGGLE',
} as const;

export interface Beta {
  /** Carried by the companies that take part. */
  betaFlag: string;
  betaToggle: string;
  /** Carried by those that don't, once the beta is open to all. */
  betaOverrideFlag: string;
  betaOverrideToggle: string;
}

/** Payroll tells what would go wrong with it. */
export const insightsBeta: Beta = {
  betaFlag: toggles.PAYROLL_INSIGHTS_BETA_FLAG,
  betaToggle: toggles.PLATFORM_INTELLIGENT_DASHBOARD_TOGGLE,
  betaOverrideFlag: toggles.PAYROLL_INSIGHTS_OVERRIDE_BETA_FLAG,
  betaOverrideToggle: toggles.PLATFORM_INTELLIGENT_OVERRIDE_DASHBOARD_TOGGLE,
};

export async function isEligible(caid: string, { betaFlag, betaToggle, betaOverrideFlag, betaOverrideToggle }: Beta): Promise<boolean> {
  const betas = inject(BetaEligibilitySwitchService);
  return (await betas.isBetaEligibilityTruthyOnClients([caid], betaFlag, betaToggle, betaOverrideFlag, betaOverrideToggle)) ?? false;
}

/** They tell the service in which betas a company takes part. */
export async function getBetaEligibilityHeaders(caid: string): Promise<Record<string, string>> {
  const takesPart = await isEligible(caid, insightsBeta);
  return takesPart ? { 'X-vndl-beta-features': 'PAYROLL_INSIGHTS' } : {};
}
