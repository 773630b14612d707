import type { Day } from '@vandrel/core/day';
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

/** Sent when the list of payrolls has changed. Pages that show it load it again. */
export const PAYROLLS_CHANGED = 'vandrel.app.retirement.payrolls.changed';

/** The payroll that a page shows. */
export type SubmissionPageContext = Pick<PayrollSubmission, 'confirmationNumber' | 'checkDate'>;

const below = ({ confirmationNumber, checkDate }: SubmissionPageContext, suffix = '') => ({
  suffix: `/submissions/${encodeURIComponent(confirmationNumber)}${suffix}`,
  params: { checkDate },
});

/** The latest comes first. */
export const historyOf = (company: PlanCompany): Promise<PayrollSubmission[]> =>
  ask.rows<PayrollSubmission>(company, rels.payrolls);

export const detailsOf = (
  company: PlanCompany,
  submission: SubmissionPageContext,
): Promise<PayrollDetails> => ask.record<PayrollDetails>(company, rels.payrolls, below(submission));

export const changedParticipantCountOf = (company: PlanCompany): Promise<ParticipantCountSummary> =>
  ask.record<ParticipantCountSummary>(company, rels.payrolls, { suffix: '/changes' });

/** Returns the pay of each employee in a plan year. */
export const totalsOf = (company: PlanCompany, planYear: number): Promise<YearTotals[]> =>
  ask.rows<YearTotals>(company, rels.payrolls, { suffix: '/totals', params: { planYear } });

export const newPayrollFactsOf = (company: PlanCompany): Promise<NewPayrollFacts> =>
  ask.record<NewPayrollFacts>(company, rels.payrolls, { suffix: '/new' });

/** Saves a file with the name from the service, or with `fallback` if there is none. */
async function save(
  company: PlanCompany,
  call: Parameters<typeof askForFile>[2],
  fallback: string,
  rel: string = rels.payrolls,
) {
  const { name, blob } = await askForFile(company, rel, call);
  await saveFile(name ?? fallback, blob);
}

export const downloadPayrollDetails = (
  company: PlanCompany,
  submission: SubmissionPageContext,
): Promise<void> =>
  save(company, below(submission, '/file'), `payroll-${nameOf(submission.checkDate)}.xlsx`);
export const saveChanges = (company: PlanCompany): Promise<void> =>
  save(company, { suffix: '/changes/report' }, 'summary-of-change.pdf');
export const downloadPayrollTemplate = (company: PlanCompany): Promise<void> =>
  save(company, { suffix: '/template' }, 'payroll-contributions.xlsx', rels.import);

const nameOf = (day: Day | undefined) => day ?? 'contributions';
