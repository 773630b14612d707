import { standardFormatName } from '@vandrel/core/person-name';
import { contentOf } from '@vandrel/framework/answers';
import { objection } from '@vandrel/framework/errors';
import { compact } from 'es-toolkit';
import { rels } from '../shared/codes';
import type { PlanLoan } from '../shared/plan-records';
import type { PlanCompany, RetirementWorker, RetirementWorkers } from '../shared/records';
import { ask } from '../shared/remote';
import type { Key } from './texts/en';

/** Rows of the whole plan name people by their number with the employer alone. */
export async function ownerIn(company: PlanCompany, { employee }: Pick<PlanLoan, 'employee'>): Promise<RetirementWorker> {
  const { payrollEmployeeNumber: number, givenName, surname } = employee ?? {};
  const { retirementWorkers = [] } = contentOf(await ask<RetirementWorkers>(company, rels.workers));
  const [found, ...others] = compact(retirementWorkers).filter((one) => number && one.payrollEmployeeNumber === number);
  if (found && others.length === 0) return found;
  throw objection('retirement.loansAndDistributions.ownerUnknown' satisfies Key, standardFormatName(givenName, surname) || '--');
}
