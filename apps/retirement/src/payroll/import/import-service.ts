import type { Day } from '@vandrel/core/day';
import { DataError, httpStatusOf } from '@vandrel/framework/errors';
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
import type { CurrentSelection } from '../../shared/current-selection';
import type { PlanCompany } from '../../shared/records';
import { ask } from '../../shared/remote';

const { UPLOADED, PROCESSING, VALIDATED, NEEDS_INFORMATION, REJECTED, SUBMITTED } = importStates;
const finalStates: readonly string[] = [VALIDATED, NEEDS_INFORMATION, REJECTED, SUBMITTED];
const runningStates: readonly string[] = [UPLOADED, PROCESSING];
/**
 * True if the service has finished processing. For an unknown state, that is so when it returns
 * employees or findings.
 */
export function isFinal({ importState, employees = [], validations = [] }: ImportStatus): boolean {
  if (finalStates.includes(importState)) return true;
  if (runningStates.includes(importState)) return false;
  return employees.length > 0 || validations.length > 0;
}
/** True if the import can be reviewed or completed. */
export const isUsable = ({ importState, employees = [] }: ImportStatus): boolean =>
  importState !== REJECTED && importState !== SUBMITTED && employees.length > 0;

const planOf = ({ plan, company }: CurrentSelection) => ({
  clientId: company.companyId,
  caseNumber: plan.id,
});

/** Without an id, the status of the import can't be requested. */
async function begin(
  company: PlanCompany,
  call: Parameters<typeof ask.record>[2],
): Promise<StartedImport> {
  const { id } = await ask.saved<StartedImport>(company, rels.import, { ...call, method: 'POST' });
  if (!id) throw new DataError('The service has not begun the import.');
  return { id: `${id}` };
}
const loadStatus = (current: CurrentSelection, importId: string) =>
  ask.record<ImportStatus>(current.company, rels.import, {
    suffix: `/${importId}/status`,
    params: planOf(current),
  });

/** Sends the contributions of a payroll by hand. */
export const payrollImportService = {
  upload(current: CurrentSelection, checkDate: Day, file: File): Promise<StartedImport> {
    const body = new FormData();
    body.set('importFile', file);
    body.set('checkDate', checkDate);
    return begin(current.company, { params: planOf(current), body });
  },
  startFor: (
    { company }: CurrentSelection,
    checkDate: Day,
    employeeNumbers: readonly number[],
  ): Promise<StartedImport> =>
    begin(company, { suffix: '/employees', params: { checkDate }, body: { employeeNumbers } }),
  selectablePeople: ({ company }: CurrentSelection): Promise<SelectableEmployee[]> =>
    ask.rows<SelectableEmployee>(company, rels.import, { suffix: '/employees' }),
  status: loadStatus,
  async change(
    current: CurrentSelection,
    importId: string,
    employeeNumber: number,
    change: EntryChange,
  ): Promise<ImportStatus> {
    const call = {
      suffix: `/${importId}/employees/${employeeNumber}`,
      method: 'PATCH',
      body: change,
    } as const;
    const status = await ask.maybe<ImportStatus>(current.company, rels.import, call);
    return status ?? loadStatus(current, importId);
  },
  /** Returns null if the plan has no bank account to debit. */
  async review({ company }: CurrentSelection, importId: string): Promise<ImportReview | null> {
    try {
      const review = await ask.record<ImportReview>(company, rels.import, {
        suffix: `/review/${importId}`,
      });
      return review.missingBankInfo ? null : review;
    } catch (error) {
      if (httpStatusOf(error) === 422) return null;
      throw error;
    }
  },
  submit: ({ company }: CurrentSelection, importId: string): Promise<SubmittedImport> =>
    ask.saved<SubmittedImport>(company, rels.import, {
      suffix: `/${importId}/submission`,
      method: 'POST',
    }),
};
