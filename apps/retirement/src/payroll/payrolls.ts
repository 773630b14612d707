import type { Day } from '@vandrel/core/day';
import { contentOf, rowsOf } from '@vandrel/framework/answers';
import { saveFile } from '@vandrel/framework/save-file';
import { rels } from '../shared/codes';
import type {
  NewPayrollFacts,
  ParticipantCountSummary,
  PayrollDetails,
  PayrollSubmission,
  YearTotals,
} from '../shared/contribution-records';
import type { PlanCompany } from '../shared/records';
import { ask, askForFile } from '../shared/remote';

/** Whoever lists what payrolls have brought follows this. */
export const PAYROLLS_CHANGED = 'vandrel.app.retirement.payrolls.changed';

/** Which one of them a page is about. */
export type SubmissionContext = Pick<PayrollSubmission, 'confirmationNumber' | 'checkDate'>;

const below = ({ confirmationNumber, checkDate }: SubmissionContext, suffix = '') => ({
  suffix: `/submissions/${encodeURIComponent(confirmationNumber)}${suffix}`,
  params: { checkDate },
});

/** The latest first. */
export const historyOf = async (company: PlanCompany): Promise<PayrollSubmission[]> =>
  rowsOf(await ask<PayrollSubmission[]>(company, rels.payrolls));

export const detailsOf = async (company: PlanCompany, submission: SubmissionContext): Promise<PayrollDetails> =>
  contentOf(await ask<PayrollDetails>(company, rels.payrolls, below(submission)));

export const changesOf = async (company: PlanCompany): Promise<ParticipantCountSummary> =>
  contentOf(await ask<ParticipantCountSummary>(company, rels.payrolls, { suffix: '/changes' }));

/** What each person has earned in a plan year. */
export const totalsOf = async (company: PlanCompany, planYear: number): Promise<YearTotals[]> =>
  rowsOf(await ask<YearTotals[]>(company, rels.payrolls, { suffix: '/totals', params: { planYear } }));

export const newPayrollFactsOf = async (company: PlanCompany): Promise<NewPayrollFacts> =>
  contentOf(await ask<NewPayrollFacts>(company, rels.payrolls, { suffix: '/new' }));

/** Under the name that the service gives it, or else under this one. */
async function save(company: PlanCompany, call: Parameters<typeof askForFile>[2], fallback: string, rel: string = rels.payrolls) {
  const { name, blob } = await askForFile(company, rel, call);
  await saveFile(name ?? fallback, blob);
}

export const saveDetails = (company: PlanCompany, submission: SubmissionContext): Promise<void> =>
  save(company, below(submission, '/file'), `payroll-${nameOf(submission.checkDate)}.xlsx`);
export const saveChanges = (company: PlanCompany): Promise<void> => save(company, { suffix: '/changes/report' }, 'summary-of-change.pdf');
export const saveTemplate = (company: PlanCompany): Promise<void> =>
  save(company, { suffix: '/template' }, 'payroll-contributions.xlsx', rels.import);

const nameOf = (day: Day | undefined) => day ?? 'contributions';
