import { companyService } from '@vandrel/company/client';
import type { CompanyJob, CompanyJobs, JobOutcome, JobSegment } from '@vandrel/company/records';
import { DataError } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { groupBy, isEqual, mapValues, pick } from 'es-toolkit';
import {
  dateStatusOf,
  formOf,
  type JobOrAssignmentForm,
  jobOrAssignmentOf,
  withValidTaxState,
} from '../charges/job-or-assignment-form';

const segments: readonly JobSegment[] = ['segmentOne', 'segmentTwo', 'segmentThree'];
export const nameOf = (job: CompanyJob): string =>
  segments.flatMap((segment) => job[segment]?.trim() || []).join(' ');

export type JobForm = JobOrAssignmentForm & Record<JobSegment, string>;
export const jobFormOf = (job: Partial<CompanyJob>, lists: CompanyJobs): JobForm => ({
  segmentOne: job.segmentOne ?? '',
  segmentTwo: job.segmentTwo ?? '',
  segmentThree: job.segmentThree ?? '',
  ...formOf(job, lists),
});
export const jobOf = (form: JobForm, lists: CompanyJobs): CompanyJob => ({
  ...pick(form, segments),
  ...jobOrAssignmentOf(form, lists),
});

/**
 * Returns the jobs to which a company charges its wages, and the values that can be chosen for
 * them.
 */
export async function loadJobs({ caid }: ClientSelectionItem): Promise<CompanyJobs> {
  const { jobs = [], jobSegmentColumns = [], ...lists } = await companyService.jobs({ caid });
  return { ...lists, jobs: jobs.map(withValidTaxState), jobSegmentColumns };
}

/** Returns the job from a list that may be newer, because a colleague may have changed it. */
export const currentJobIn = ({ jobs }: CompanyJobs, job: CompanyJob): CompanyJob =>
  jobs.find(({ primaryId }) => primaryId && primaryId.entityKey === job.primaryId?.entityKey) ??
  job;

/**
 * The members that a list of jobs may leave out, by their fields in the form. They can't be compared
 * then.
 */
const optionalMembers = {
  state: 'taxStates',
  locals: 'taxLocals',
  shift: 'shift',
  classCode: 'workerCompClassCode',
} as const;
const optionalFields = Object.keys(optionalMembers) as (keyof typeof optionalMembers)[];
/** True if the stored job is the same as the one that was sent. */
export function isStoredAsSent(stored: CompanyJob, sent: JobForm, lists: CompanyJobs): boolean {
  const isComparable = (field: keyof typeof optionalMembers) =>
    [stored, ...lists.jobs].some((job) => job[optionalMembers[field]]);
  const comparedFields = [
    ...segments,
    'startDate',
    'endDate',
    ...optionalFields.filter(isComparable),
  ] as const;
  const factsOf = ({ locals, ...form }: JobForm) => {
    const facts = { ...form, locals: locals.map(({ id }) => id).toSorted() };
    return mapValues(pick(facts, comparedFields), (value) =>
      typeof value === 'string' ? value.trim() : value,
    );
  };
  return isEqual(factsOf(jobFormOf(stored, lists)), factsOf(sent));
}

/** Resolves to the job as it is stored now. */
export async function saveJob(company: ClientSelectionItem, job: CompanyJob): Promise<CompanyJob> {
  const answer = await companyService.saveJob({ caid: company.caid }, { job });
  if (answer?.primaryId) return answer;
  // The response may contain no job, or may not come from the service at all.
  const lists = await loadJobs(company);
  const sentForm = jobFormOf(job, lists);
  const current = job.deleted
    ? currentJobIn(lists, job)
    : lists.jobs.findLast((one) => isStoredAsSent(one, sentForm, lists));
  const isSaved = current && (!job.deleted || dateStatusOf(current) === 'ended');
  if (!isSaved) throw new DataError('The company doesn’t have the job that was saved.');
  return current;
}

/** Returns the jobs that aren't stored in this form yet. */
async function missingAmong(
  company: ClientSelectionItem,
  jobs: readonly CompanyJob[],
): Promise<CompanyJob[]> {
  const lists = await loadJobs(company);
  const storedByName = groupBy(lists.jobs, nameOf);
  return jobs.filter((job) => {
    const sentForm = jobFormOf(job, lists);
    const stored = storedByName[nameOf(job)] ?? [];
    return !stored.some((one) => isStoredAsSent(one, sentForm, lists));
  });
}

/**
 * Saves several jobs, and resolves to the errors of each. Jobs that are already stored are skipped,
 * for example after a lost response or if a colleague has imported the same file.
 */
export async function saveJobs(
  company: ClientSelectionItem,
  jobs: readonly CompanyJob[],
): Promise<JobOutcome[]> {
  const missing = await missingAmong(company, jobs);
  if (missing.length === 0) return [];
  const outcomes = await companyService.saveJobs({ caid: company.caid }, { jobs: missing });
  // The service may return nothing but its success.
  if (outcomes.length === 0) {
    const stillMissing = await missingAmong(company, missing);
    if (stillMissing.length > 0)
      throw new DataError('The company doesn’t have the jobs that were saved.');
  }
  return jobs.map((job) => outcomes[missing.indexOf(job)] ?? { job, faults: [] });
}
