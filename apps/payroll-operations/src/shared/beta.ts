import { inject } from '@vandrel/framework/injector';
import { BetaEligibilitySwitchService } from '@vandrel/framework/switches';

const toggles = {
  PAYROLL_INSIGHTS_BETA_FLAG: 'PAYROLL_INSIGHTS_BETA_FLAG',
  PLATFORM_INTELLIGENT_DASHBOARD_TOGGLE: 'PLATFORM_INTELLIGENT_DASHBOARD_TOGGLE',
  PAYROLL_INSIGHTS_OVERRIDE_BETA_FLAG: 'PAYROLL_INSIGHTS_OVERRIDE_BETA_FLAG',
  PLATFORM_INTELLIGENT_OVERRIDE_DASHBOARD_TOGGLE: 'PLATFORM_INTELLIGENT_OVERRIDE_DASHBOARD_TOGGLE',
} as const;

export interface Beta {
  /** Companies that take part in the beta have this flag. */
  betaFlag: string;
  betaToggle: string;
  /** Once the beta is open to all, companies that don't take part have this flag. */
  betaOverrideFlag: string;
  betaOverrideToggle: string;
}

/** In this beta, companies see the issues of their next payroll. */
export const insightsBeta: Beta = {
  betaFlag: toggles.PAYROLL_INSIGHTS_BETA_FLAG,
  betaToggle: toggles.PLATFORM_INTELLIGENT_DASHBOARD_TOGGLE,
  betaOverrideFlag: toggles.PAYROLL_INSIGHTS_OVERRIDE_BETA_FLAG,
  betaOverrideToggle: toggles.PLATFORM_INTELLIGENT_OVERRIDE_DASHBOARD_TOGGLE,
};

export async function isEligible(
  caid: string,
  { betaFlag, betaToggle, betaOverrideFlag, betaOverrideToggle }: Beta,
): Promise<boolean> {
  const betas = inject(BetaEligibilitySwitchService);
  const isInBeta = await betas.isBetaEligibilityTruthyOnClients(
    [caid],
    betaFlag,
    betaToggle,
    betaOverrideFlag,
    betaOverrideToggle,
  );
  return isInBeta ?? false;
}

/** Returns headers that tell the service in which betas the company takes part. */
export async function getBetaEligibilityHeaders(caid: string): Promise<Record<string, string>> {
  const isInBeta = await isEligible(caid, insightsBeta);
  return isInBeta ? { 'X-vndl-beta-features': 'PAYROLL_INSIGHTS' } : {};
}
