import { omit } from 'es-toolkit';
import { rels } from './codes';
import type { PlanCompany, RetirementWorker, RetirementWorkers } from './records';
import { ask } from './remote';

/** Some services send `false` if nothing is missing. */
const read = (worker: RetirementWorker): RetirementWorker =>
  Array.isArray(worker.missingInfo) ? worker : omit(worker, ['missingInfo']);

/** Returns the employees of a company's plan. With `isIncomplete`, only those with missing data. */
export async function workersOf(
  company: PlanCompany,
  isIncomplete = false,
): Promise<Required<RetirementWorkers>> {
  const call = { params: isIncomplete ? { missingInfo: true } : {} };
  const found = (await ask.maybe<RetirementWorkers>(company, rels.workers, call)) ?? {};
  const { retirementWorkers = [], totalRetirementWorkers: total = retirementWorkers.length } =
    found;
  // Some services always return the number of employees with missing data as the total.
  return {
    totalRetirementWorkers: isIncomplete ? total : Math.max(total, retirementWorkers.length),
    retirementWorkers: retirementWorkers.map(read),
  };
}
