import type { Day } from '@vandrel/core/day';
import { listOf, storedIn } from '@vandrel/framework/answers';
import { statusOf } from '@vandrel/framework/errors';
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
import { askForRecord } from '../../shared/remote';

/** The service is done with it, for now or for good. */
const finalStates: readonly string[] = [
  importStates.VALIDATED,
  importStates.NEEDS_INFORMATION,
  importStates.REJECTED,
  importStates.SUBMITTED,
];
export const isFinal = ({ importState }: ImportStatus): boolean => finalStates.includes(importState);

const planOf = ({ plan, company }: Current) => ({ clientId: company.companyId, caseNumber: plan.id });

/** A payroll’s contributions, sent by hand. */
export const payrollImports = {
  async upload(current: Current, checkDate: Day, file: File): Promise<StartedImport> {
    const body = new FormData();
    body.set('importFile', file);
    body.set('checkDate', checkDate);
    return storedIn(
      await askForRecord<StartedImport>(current.company, rels.import, { method: 'POST', params: planOf(current), body }),
      'id',
    );
  },
  async startFor(current: Current, checkDate: Day, employeeNumbers: readonly number[]): Promise<StartedImport> {
    const call = { suffix: '/employees', method: 'POST', params: { checkDate }, body: { employeeNumbers } } as const;
    return storedIn(await askForRecord<StartedImport>(current.company, rels.import, call), 'id');
  },
  people: async ({ company }: Current): Promise<SelectableEmployee[]> =>
    listOf(await askForRecord<SelectableEmployee[]>(company, rels.import, { suffix: '/employees' })),
  status: (current: Current, importId: string): Promise<ImportStatus> =>
    askForRecord(current.company, rels.import, { suffix: `/${importId}/status`, params: planOf(current) }),
  change: (current: Current, importId: string, employeeNumber: number, change: EntryChange): Promise<ImportStatus> =>
    askForRecord(current.company, rels.import, { suffix: `/${importId}/employees/${employeeNumber}`, method: 'PATCH', body: change }),
  /** Null: the plan has no bank account that it could be taken from. */
  async review({ company }: Current, importId: string): Promise<ImportReview | null> {
    try {
      const review = await askForRecord<ImportReview>(company, rels.import, { suffix: `/review/${importId}` });
      return review.missingBankInfo ? null : review;
    } catch (error) {
      if (statusOf(error) === 422) return null;
      throw error;
    }
  },
  /** However often it is asked to, the service takes it once. */
  submit: async ({ company }: Current, importId: string): Promise<SubmittedImport> =>
    storedIn(
      await askForRecord<SubmittedImport>(company, rels.import, { suffix: `/${importId}/submission`, method: 'POST' }),
      'confirmationNumber',
    ),
};
