import type { applyMethods, candidateStatuses, jobStatuses, jobTypes, payPeriods, sponsorshipPlans } from './codes';

type OneOf<Codes> = Codes[keyof Codes];

/**
 * What a company posts on the job board. The services answer without a `content`, and their answers carry a status of their own: anything
 * but 200 there, and there is nothing else to read.
 *
 * HEAD /rest_hiring/security/account/:caid/token succeeds where the company is connected, also where the connection has run out, and is a
 * 404 elsewhere. DELETE of the same address takes the connection away; where there is none any more, it is a 404, too.
 * GET /rest_hiring/account/:caid/jobPosting/access answers the text "true". All of them are a 403 for who may not post jobs.
 *
 * Pages of the job board stand in the registry's `urlPrefix.nonCdn`, all of them beginning with `tovlik.hiring.remote.partner.indeed.`:
 * `recent.url`, `sponsor.url`, `sponsoredJobs.info.url`, `terms.url`, and `connect.url`, where one agrees to the connection, or refuses. The
 * last one needs the company: `?caid=…`.
 */
export interface JobAnswer {
  httpStatusCode: number;
}

/** GET /rest_hiring/security/account/:caid/jobs/tile. The status stands in the answer, which itself always succeeds: 200 or 403. */
export interface JobBoardAccess {
  httpStatusCode: number;
}

/** GET /rest_hiring/jobs/account/:caid/count. A 401 where the job board doesn't take the connection, or has none: it has to be made anew. */
export interface ActiveJobs extends JobAnswer {
  activeJobCount?: number;
}

/** GET /rest_hiring/jobs/account/:caid, in no particular order. A 401 as above; a 403 with messages where the job board has locked the account. */
export interface PostedJobs extends JobAnswer {
  jobs: PostedJob[];
}
export interface PostedJob {
  id: string;
  /** Some that were written on the job board itself have none. */
  title?: string;
  status?: OneOf<typeof jobStatuses>;
  /** When it was posted: in milliseconds since 1970, or in ten-thousandths of them since the year 1. */
  dateTicks?: number;
  /** Left out, or empty, where nobody pays for it to be seen more often. */
  budget?: Partial<JobBudget>;
  /** Not every service knows it. */
  requestId?: string;
}
export interface JobBudget {
  plan: OneOf<typeof sponsorshipPlans> | (string & {});
  /** "25.00" */
  amount: string;
  /** A moment, "2027-03-05T12:00:00Z". Empty, or left out, it goes on. */
  endDate?: string;
}

/** GET /rest_hiring/candidates/account/:caid?jobId=… */
export interface Candidates extends JobAnswer {
  candidates: Candidate[];
}
export interface Candidate {
  fullName?: string;
  status?: OneOf<typeof candidateStatuses>;
}

/** POST /rest_hiring/jobs/account/:caid answers a `SubmittedJob`. What is wrong with it comes as a 422 with messages, about a field by its `entityKey`. */
export interface JobInput {
  company: string;
  country: string;
  status: OneOf<typeof jobStatuses>;
  title: string;
  description: string;
  location: string;
  jobType: OneOf<typeof jobTypes>;
  isResumeRequired: boolean;
  applyMethod: { type: OneOf<typeof applyMethods>; value: string };
  /** Amounts without "$" and ",": "15.50". One pay for all has no `maximumPay`. */
  salary?: { payPeriod: OneOf<typeof payPeriods>; minimumPay: string; maximumPay?: string };
  /** Chosen by the page: sent again under the same, it is posted once. Not every service knows it. */
  requestId?: string;
}
export interface SubmittedJob extends JobAnswer {
  id: string;
}

/**
 * PUT /rest_hiring/jobs/account/:caid/budget/:jobid answers a `JobAnswer`. An empty record ends what is paid for the job. What the job
 * board doesn't take, such as less than $5.00 a day, is a 422 with messages: the job stands there all the same.
 */
export interface BudgetInput {
  amount?: string;
  plan?: OneOf<typeof sponsorshipPlans>;
  endDate?: string;
}
