import type { WorkingCompany } from '@vandrel/company/identity';
import { type CompanyTask, onboardingService, type ProductSubscription } from '../client';
import { tasks } from '../codes';

/** The products that a client has bought together. */
const bundle = 'BDL';

/** What the company’s taxes need to know of whoever sets them up, and where that leads back. */
export function handOver(
  { caid, cltAcctNbr }: Pick<WorkingCompany, 'caid' | 'cltAcctNbr'>,
  sourceApp: string,
  companyTasks: readonly CompanyTask[],
  products: readonly ProductSubscription[],
) {
  const taskOf = (wanted: string) => companyTasks.find(({ type }) => type === wanted);
  const { id, status } = taskOf(tasks.stateTaxes) ?? {};
  return {
    appContext: { caid, cltAcctNbr },
    bundleName: products.find(({ productCode }) => productCode?.startsWith(bundle))?.productName,
    stateAndLocalTaxInformationTask: { id, status },
    hasMSABeenSent: 'envelopeId' in (taskOf(tasks.serviceAgreement)?.details?.documentTaskDetails ?? {}),
    sourceApp,
  };
}

export async function readHandOver(company: WorkingCompany, sourceApp: string) {
  const { caid } = company;
  const [companyTasks, products] = await Promise.all([
    onboardingService.companyTasks({ caid, types: [tasks.serviceAgreement, tasks.stateTaxes] }),
    onboardingService.subscriptions({ caid }),
  ]);
  return handOver(company, sourceApp, companyTasks, products);
}
