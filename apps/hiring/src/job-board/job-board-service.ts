import { done, ensureDeleted, idsAsStrings, inLanguage, mapAnswer, optionalRecord, record } from '@vandrel/framework/answers';
import { DataError, httpStatusOf, type RemoteOperationError } from '@vandrel/framework/errors';
import { broadcast } from '@vandrel/framework/eventing';
import { del, get, head, post, put, restService } from '@vandrel/framework/rest-service';
import type {
  ActiveJobs,
  BudgetInput,
  CandidatesAnswer,
  JobAnswer,
  JobBoardAccess,
  JobBoardCandidate,
  JobInput,
  PostedJob,
  PostedJobsAnswer,
  SubmittedJob,
} from './records';

const entry = 'quon.humanresources.remote.url';
const jobsOf = '/rest_hiring/jobs/account/:caid';
const token = '/rest_hiring/security/account/:caid/token';

/** Jobs have been posted, or the company’s connection to the job board has been made or taken away. */
export const JOBS_CHANGED = 'vandrel.app.humanresources.jobs.changed';
const change = { tells: JOBS_CHANGED };

/** These answers carry a status of their own: one that has failed there has nothing else to read. */
function unfailed<Answer extends JobAnswer>(answer: Answer): Answer {
  if (answer.httpStatusCode !== 200) throw new DataError('The job board has not answered.');
  return answer;
}
const remote = restService(
  entry,
  {
    // 401: the job board doesn’t take the connection, or has none, and it has to be made anew. 403: it has locked the account, or the user
    // may not post jobs.
    count: mapAnswer(record(get<ActiveJobs>()(`${jobsOf}/count`)), unfailed),
    list: mapAnswer(record(get<PostedJobsAnswer>()(jobsOf)), unfailed),
    candidates: mapAnswer(record(get<CandidatesAnswer>()('/rest_hiring/candidates/account/:caid?jobId=:jobid')), unfailed),
    access: optionalRecord(get<JobBoardAccess>()('/rest_hiring/security/account/:caid/jobs/tile')),
    /** The same as a text. No screen asks it: `access` tells more. */
    verifyAccess: get<string>()('/rest_hiring/account/:caid/jobPosting/access', {
      responseType: 'text',
      headers: { Accept: 'text/plain' },
    }),
    /** What is wrong with it comes as a 422 with messages, about a field by its `entityKey`. */
    submit: record(post<SubmittedJob, JobInput>()(jobsOf, change)),
    /** What the job board doesn’t take, such as less than $5.00 a day, is a 422 with messages: the job stands there all the same. */
    sponsor: optionalRecord(put<JobAnswer, BudgetInput>()(`${jobsOf}/budget/:jobid`, change)),
    /** Also succeeds where the connection has run out; 404 where there is none. */
    hasToken: done(head()(token)),
    disconnect: done(del()(token)),
  },
  { ...inLanguage, ...idsAsStrings },
);

export const messagesIn = (error: unknown) => (error as RemoteOperationError).messageGroup?.messages ?? [];

/** The job board doesn’t take the connection. That the user isn’t signed in any more is a 401, too, and says so. */
export const isNotConnected = (error: unknown): boolean =>
  httpStatusOf(error) === 401 && messagesIn(error).every(({ messageId }) => messageId !== 'notSignedIn');

/** The last moment that a `Date` can hold. Whatever lies beyond it was counted from the year 1, in ten-thousandths of a millisecond. */
const lastMoment = 8.64e15;
export const inMilliseconds = (ticks: number): number => (ticks > lastMoment ? Math.round(ticks / 10_000) - 62_135_596_800_000 : ticks);

const tell = () => broadcast(JOBS_CHANGED);

/** What a company posts on the job board. */
export const jobBoardService = {
  canPost: async (caid: string): Promise<boolean> => (await remote.access({ caid }))?.httpStatusCode === 200,

  /** Also where the connection has run out. */
  async isConnected(caid: string): Promise<boolean> {
    try {
      await remote.hasToken({ caid });
      return true;
    } catch (error) {
      if (httpStatusOf(error) === 404) return false;
      throw error;
    }
  },
  async disconnect(caid: string): Promise<void> {
    await ensureDeleted(remote.disconnect({ caid }), () => jobBoardService.isConnected(caid));
    tell();
  },
  tellConnected: tell,

  countActive: async (caid: string): Promise<number | undefined> => (await remote.count({ caid })).activeJobCount,
  async list(caid: string): Promise<PostedJob[]> {
    const { jobs: found = [] } = await remote.list({ caid });
    return found.map((job) => ({ ...job, dateTicks: job.dateTicks && inMilliseconds(job.dateTicks) }));
  },
  candidates: async (caid: string, jobid: string): Promise<JobBoardCandidate[]> =>
    (await remote.candidates({ caid, jobid })).candidates ?? [],

  async post(caid: string, job: JobInput): Promise<string> {
    const { id, httpStatusCode = 200 } = await remote.submit({ caid }, job);
    if (!id || httpStatusCode >= 300) throw new DataError('The job board has not said that the job is posted.');
    return id;
  },
  async sponsor(caid: string, jobid: string, budget: BudgetInput): Promise<void> {
    const { httpStatusCode = 200 } = (await remote.sponsor({ caid, jobid }, budget)) ?? {};
    if (httpStatusCode >= 300) throw new DataError('The job board has not said that the job is sponsored.');
  },
};
