import type { WorkingCompany } from '@vandrel/company/identity';
import { type CompanyTask, onboardingService, type ProductSubscription } from '../client';
import { bundleCodePrefix, taskNames } from '../codes';

/**
 * Returns what the page for state and local taxes needs to know about the set-up, and the
 * application to which it returns.
 */
export function setupTaxesPageContextOf(
  { caid, cltAcctNbr }: Pick<WorkingCompany, 'caid' | 'cltAcctNbr'>,
  sourceApp: string,
  companyTasks: readonly CompanyTask[],
  products: readonly ProductSubscription[],
) {
  const taskOf = (wanted: string) => companyTasks.find(({ type }) => type === wanted);
  const { id, status } = taskOf(taskNames.stateTaxes) ?? {};
  const agreement = taskOf(taskNames.serviceAgreement)?.details?.documentTaskDetails ?? {};
  const bundle = products.find(({ productCode }) => productCode?.startsWith(bundleCodePrefix));
  return {
    appContext: { caid, cltAcctNbr },
    bundleName: bundle?.productName,
    stateAndLocalTaxInformationTask: { id, status },
    hasMSABeenSent: 'envelopeId' in agreement,
    sourceApp,
  };
}

export async function loadSetupTaxesPageContext(company: WorkingCompany, sourceApp: string) {
  const { caid } = company;
  const [companyTasks, products] = await Promise.all([
    onboardingService.companyTasks({
      caid,
      types: [taskNames.serviceAgreement, taskNames.stateTaxes],
    }),
    onboardingService.subscriptions({ caid }),
  ]);
  return setupTaxesPageContextOf(company, sourceApp, companyTasks, products);
}
