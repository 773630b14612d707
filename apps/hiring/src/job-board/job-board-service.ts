import {
  done,
  ensureDeleted,
  idsAsStrings,
  mapAnswer,
  optionalRecord,
  record,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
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
const tokenAddress = '/rest_hiring/security/account/:caid/token';

/** The event that jobs were posted, or that the company was connected or disconnected. */
export const JOBS_CHANGED = 'vandrel.app.humanresources.jobs.changed';
const changesJobs = { tells: JOBS_CHANGED };

/**
 * Throws if the status inside the response isn't 200, because all other fields are missing then.
 */
function checkAnswer<Answer extends JobAnswer>(answer: Answer): Answer {
  if (answer.httpStatusCode !== 200) throw new DataError('The job board has not answered.');
  return answer;
}
const remote = restService(
  entry,
  {
    // These requests return 401 if the company isn't connected or the connection has expired. They
    // return 403 if the job board has locked the account, or if the user may not post jobs.
    count: mapAnswer(record(get<ActiveJobs>()(`${jobsOf}/count`)), checkAnswer),
    list: mapAnswer(record(get<PostedJobsAnswer>()(jobsOf)), checkAnswer),
    candidates: mapAnswer(
      record(get<CandidatesAnswer>()('/rest_hiring/candidates/account/:caid?jobId=:jobid')),
      checkAnswer,
    ),
    access: optionalRecord(get<JobBoardAccess>()('/rest_hiring/security/account/:caid/jobs/tile')),
    /** Returns the same as text. No page uses it, because `access` tells more. */
    verifyAccess: get<string>()('/rest_hiring/account/:caid/jobPosting/access', {
      responseType: 'text',
      headers: { Accept: 'text/plain' },
    }),
    /**
     * Returns 422 with messages if the input has errors. Each message has the name of its field in
     * `entityKey`.
     */
    submit: record(post<SubmittedJob, JobInput>()(jobsOf, changesJobs)),
    /**
     * Returns 422 with messages if the job board refuses the budget, such as less than $5.00 a day.
     * The job stays posted.
     */
    sponsor: optionalRecord(put<JobAnswer, BudgetInput>()(`${jobsOf}/budget/:jobid`, changesJobs)),
    /** Also succeeds if the connection has expired. Returns 404 if there is none. */
    hasToken: done(head()(tokenAddress)),
    disconnect: done(del()(tokenAddress)),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);

export const messagesIn = (error: unknown) =>
  (error as RemoteOperationError).messageGroup?.messages ?? [];

/**
 * True if the job board doesn't accept the connection. A 401 can also mean that the user is signed
 * out, but then it has the message "notSignedIn".
 */
export const isNotConnected = (error: unknown): boolean =>
  httpStatusOf(error) === 401 &&
  messagesIn(error).every(({ messageId }) => messageId !== 'notSignedIn');

/**
 * The highest time that a `Date` can have, in milliseconds. Higher numbers are counted from the
 * year 1, in ten-thousandths of a millisecond.
 */
const lastMoment = 8.64e15;
export const inMilliseconds = (ticks: number): number =>
  ticks > lastMoment ? Math.round(ticks / 10_000) - 62_135_596_800_000 : ticks;

const tellChange = () => broadcast(JOBS_CHANGED);

export const jobBoardService = {
  async canPost(caid: string): Promise<boolean> {
    const access = await remote.access({ caid });
    return access?.httpStatusCode === 200;
  },

  /** Also true if the connection has expired. */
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
    tellChange();
  },
  tellConnected: tellChange,

  async countActive(caid: string): Promise<number | undefined> {
    const { activeJobCount } = await remote.count({ caid });
    return activeJobCount;
  },
  async list(caid: string): Promise<PostedJob[]> {
    const { jobs = [] } = await remote.list({ caid });
    return jobs.map((job) => ({
      ...job,
      dateTicks: job.dateTicks && inMilliseconds(job.dateTicks),
    }));
  },
  async candidates(caid: string, jobid: string): Promise<JobBoardCandidate[]> {
    const { candidates } = await remote.candidates({ caid, jobid });
    return candidates ?? [];
  },

  async post(caid: string, job: JobInput): Promise<string> {
    const { id, httpStatusCode = 200 } = await remote.submit({ caid }, job);
    if (!id || httpStatusCode >= 300)
      throw new DataError('The job board has not said that the job is posted.');
    return id;
  },
  async sponsor(caid: string, jobid: string, budget: BudgetInput): Promise<void> {
    const answer = await remote.sponsor({ caid, jobid }, budget);
    const { httpStatusCode = 200 } = answer ?? {};
    if (httpStatusCode >= 300)
      throw new DataError('The job board has not said that the job is sponsored.');
  },
};
