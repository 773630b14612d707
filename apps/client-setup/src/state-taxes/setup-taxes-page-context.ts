import type { WorkingCompany } from '@vandrel/company/identity';
import { type CompanyTask, onboardingService, type ProductSubscription } from '../client';
import { taskNames } from '../codes';

/** The products that a client has bought together. */
const bundle = 'BDL';

/** What the company’s taxes need to know of whoever sets them up, and where that leads back. */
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
    hasMSABeenSent: 'envelopeId' in (taskOf(taskNames.serviceAgreement)?.details?.documentTaskDetails ?? {}),
    sourceApp,
  };
}

export async function loadSetupTaxesPageContext(company: WorkingCompany, sourceApp: string) {
  const { caid } = company;
  const [companyTasks, products] = await Promise.all([
    onboardingService.companyTasks({ caid, types: [taskNames.serviceAgreement, taskNames.stateTaxes] }),
    onboardingService.subscriptions({ caid }),
  ]);
  return setupTaxesPageContextOf(company, sourceApp, companyTasks, products);
}
