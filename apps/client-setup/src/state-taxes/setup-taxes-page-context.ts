import type { WorkingCompany } from '@vandrel/company/identity';
import { type CompanyTask, onboardingService, type ProductSubscription } from '../client';
import { taskNames } from '../codes';

/** The start of the product code of a bundle, which combines several products. */
const bundle = 'BDL';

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
  return {
    appContext: { caid, cltAcctNbr },
    bundleName: products.find(({ productCode }) => productCode?.startsWith(bundle))?.productName,
    stateAndLocalTaxInformationTask: { id, status },
    hasMSABeenSent:
      'envelopeId' in (taskOf(taskNames.serviceAgreement)?.details?.documentTaskDetails ?? {}),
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
