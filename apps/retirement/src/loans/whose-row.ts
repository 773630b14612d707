import { standardFormatName } from '@vandrel/core/person-name';
import { objection } from '@vandrel/framework/errors';
import type { PlanLoan } from '../shared/plan-records';
import type { PlanCompany, RetirementWorker } from '../shared/records';
import { workersOf } from '../shared/workers';

/**
 * Returns the employee that a row belongs to. Rows of the whole plan only have the employer's
 * number for them.
 */
export async function loadOwner(
  company: PlanCompany,
  { employee }: Pick<PlanLoan, 'employee'>,
): Promise<RetirementWorker> {
  const { payrollEmployeeNumber, givenName, surname } = employee ?? {};
  const { retirementWorkers } = await workersOf(company);
  const [owner, ...others] = retirementWorkers.filter(
    (worker) => payrollEmployeeNumber && worker.payrollEmployeeNumber === payrollEmployeeNumber,
  );
  if (owner && others.length === 0) return owner;
  throw objection(
    'retirement.loansAndDistributions.ownerUnknown',
    standardFormatName(givenName, surname) || '--',
  );
}
