import { omit } from 'es-toolkit';
import { rels } from './codes';
import type { PlanCompany, RetirementWorker, RetirementWorkers } from './records';
import { ask } from './remote';

/** Some services send `false` if nothing is missing. */
const withoutInvalidMissingInfo = (worker: RetirementWorker): RetirementWorker =>
  Array.isArray(worker.missingInfo) ? worker : omit(worker, ['missingInfo']);

async function loadWorkers(
  company: PlanCompany,
  params: { missingInfo?: true },
): Promise<Required<RetirementWorkers>> {
  const answer = await ask.maybe<RetirementWorkers>(company, rels.workers, { params });
  const { retirementWorkers = [], totalRetirementWorkers = retirementWorkers.length } =
    answer ?? {};
  return {
    totalRetirementWorkers,
    retirementWorkers: retirementWorkers.map(withoutInvalidMissingInfo),
  };
}

/** Returns the employees of a company's plan. */
export async function workersOf(company: PlanCompany): Promise<Required<RetirementWorkers>> {
  const { retirementWorkers, totalRetirementWorkers } = await loadWorkers(company, {});
  // Some services always return the number of employees with missing data as the total.
  const total = Math.max(totalRetirementWorkers, retirementWorkers.length);
  return { retirementWorkers, totalRetirementWorkers: total };
}

/** Returns only the employees with missing data. */
export const loadIncompleteWorkers = (company: PlanCompany): Promise<Required<RetirementWorkers>> =>
  loadWorkers(company, { missingInfo: true });
