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

/** The request for one payroll. `suffix` is added to its address. */
const submissionCall = ({ confirmationNumber, checkDate }: SubmissionPageContext, suffix = '') => ({
  suffix: `/submissions/${encodeURIComponent(confirmationNumber)}${suffix}`,
  params: { checkDate },
});

/** The latest comes first. */
export const loadHistory = (company: PlanCompany): Promise<PayrollSubmission[]> =>
  ask.rows<PayrollSubmission>(company, rels.payrolls);

export const detailsOf = (
  company: PlanCompany,
  submission: SubmissionPageContext,
): Promise<PayrollDetails> =>
  ask.record<PayrollDetails>(company, rels.payrolls, submissionCall(submission));

export const loadChangedParticipantCount = (
  company: PlanCompany,
): Promise<ParticipantCountSummary> =>
  ask.record<ParticipantCountSummary>(company, rels.payrolls, { suffix: '/changes' });

/** Returns the pay of each employee in a plan year. */
export const loadTotals = (company: PlanCompany, planYear: number): Promise<YearTotals[]> =>
  ask.rows<YearTotals>(company, rels.payrolls, { suffix: '/totals', params: { planYear } });

export const loadNewPayrollFacts = (company: PlanCompany): Promise<NewPayrollFacts> =>
  ask.record<NewPayrollFacts>(company, rels.payrolls, { suffix: '/new' });

/** Saves a file with the name from the service, or with `fallback` if there is none. */
async function download(
  fallback: string,
  ...request: Parameters<typeof askForFile>
): Promise<void> {
  const { name, blob } = await askForFile(...request);
  await saveFile(name ?? fallback, blob);
}

export function downloadPayrollDetails(
  company: PlanCompany,
  submission: SubmissionPageContext,
): Promise<void> {
  const fileName = `payroll-${submission.checkDate ?? 'contributions'}.xlsx`;
  return download(fileName, company, rels.payrolls, submissionCall(submission, '/file'));
}
export const downloadSummaryOfChange = (company: PlanCompany): Promise<void> =>
  download('summary-of-change.pdf', company, rels.payrolls, { suffix: '/changes/report' });
export const downloadPayrollTemplate = (company: PlanCompany): Promise<void> =>
  download('payroll-contributions.xlsx', company, rels.import, { suffix: '/template' });
