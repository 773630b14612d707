import type { Day } from '@vandrel/core/day';
import { DataError, statusOf } from '@vandrel/framework/errors';
import { rels } from '../../shared/codes';
import {
  type EntryChange,
  type ImportReview,
  type ImportStatus,
  importStates,
  type SelectableEmployee,
  type StartedImport,
  type SubmittedImport,
} from '../../shared/contribution-records';
import type { Current } from '../../shared/current';
import type { PlanCompany } from '../../shared/records';
import { ask } from '../../shared/remote';

const { UPLOADED, PROCESSING, VALIDATED, NEEDS_INFORMATION, REJECTED, SUBMITTED } = importStates;
const finalStates: readonly string[] = [VALIDATED, NEEDS_INFORMATION, REJECTED, SUBMITTED];
const runningStates: readonly string[] = [UPLOADED, PROCESSING];
/** The service is done with it, for now or for good. It may call that otherwise: then it tells what it has found. */
export const isFinal = ({ importState, employees = [], validations = [] }: ImportStatus): boolean =>
  finalStates.includes(importState) || (!runningStates.includes(importState) && employees.length + validations.length > 0);
/** It can be reviewed, or completed. */
export const isUsable = ({ importState, employees = [] }: ImportStatus): boolean =>
  importState !== REJECTED && importState !== SUBMITTED && employees.length > 0;

const planOf = ({ plan, company }: Current) => ({ clientId: company.companyId, caseNumber: plan.id });

/** Without an id there is nothing to follow. */
async function begin(company: PlanCompany, call: Parameters<typeof ask.record>[2]): Promise<StartedImport> {
  const { id } = await ask.saved<StartedImport>(company, rels.import, { ...call, method: 'POST' });
  if (!id) throw new DataError('The service has not begun the import.');
  return { id: `${id}` };
}
const statusAt = (current: Current, importId: string) =>
  ask.record<ImportStatus>(current.company, rels.import, { suffix: `/${importId}/status`, params: planOf(current) });

/** A payroll’s contributions, sent by hand. */
export const payrollImports = {
  upload(current: Current, checkDate: Day, file: File): Promise<StartedImport> {
    const body = new FormData();
    body.set('importFile', file);
    body.set('checkDate', checkDate);
    return begin(current.company, { params: planOf(current), body });
  },
  startFor: ({ company }: Current, checkDate: Day, employeeNumbers: readonly number[]): Promise<StartedImport> =>
    begin(company, { suffix: '/employees', params: { checkDate }, body: { employeeNumbers } }),
  people: ({ company }: Current): Promise<SelectableEmployee[]> =>
    ask.rows<SelectableEmployee>(company, rels.import, { suffix: '/employees' }),
  status: statusAt,
  async change(current: Current, importId: string, employeeNumber: number, change: EntryChange): Promise<ImportStatus> {
    const call = { suffix: `/${importId}/employees/${employeeNumber}`, method: 'PATCH', body: change } as const;
    return (await ask.maybe<ImportStatus>(current.company, rels.import, call)) ?? statusAt(current, importId);
  },
  /** Null: the plan has no bank account that it could be taken from. */
  async review({ company }: Current, importId: string): Promise<ImportReview | null> {
    try {
      const review = await ask.record<ImportReview>(company, rels.import, { suffix: `/review/${importId}` });
      return review.missingBankInfo ? null : review;
    } catch (error) {
      if (statusOf(error) === 422) return null;
      throw error;
    }
  },
  submit: ({ company }: Current, importId: string): Promise<SubmittedImport> =>
    ask.saved<SubmittedImport>(company, rels.import, { suffix: `/${importId}/submission`, method: 'POST' }),
};
