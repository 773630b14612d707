import { omit } from 'es-toolkit';
import { rels } from './codes';
import type { PlanCompany, RetirementWorker, RetirementWorkers } from './records';
import { ask } from './remote';

/** Where nothing is missing, some services say `false`. */
const read = (worker: RetirementWorker): RetirementWorker => (Array.isArray(worker.missingInfo) ? worker : omit(worker, ['missingInfo']));

/** The people of a plan’s company, or only those of whom something is missing. */
export async function workersOf(company: PlanCompany, isIncomplete = false): Promise<Required<RetirementWorkers>> {
  const call = { params: isIncomplete ? { missingInfo: true } : {} };
  const found = (await ask.maybe<RetirementWorkers>(company, rels.workers, call)) ?? {};
  const { retirementWorkers = [], totalRetirementWorkers: total = retirementWorkers.length } = found;
  // To some services the total is always of those with missing data.
  return {
    totalRetirementWorkers: isIncomplete ? total : Math.max(total, retirementWorkers.length),
    retirementWorkers: retirementWorkers.map(read),
  };
}
