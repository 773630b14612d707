import type { OneOf } from '@vandrel/core/one-of';
import type { applyMethods, candidateStatuses, jobStatuses, jobTypes, payPeriods, sponsorshipPlans } from './codes';

/** Answers of the job board carry a status of their own: anything but 200 there, and there is nothing else to read. */
export interface JobAnswer {
  httpStatusCode: number;
}

/** The answer itself always succeeds: it is 200 or 403 in here. */
export interface JobBoardAccess {
  httpStatusCode: number;
}

export interface ActiveJobs extends JobAnswer {
  activeJobCount?: number;
}

export interface PostedJobsAnswer extends JobAnswer {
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

export interface CandidatesAnswer extends JobAnswer {
  candidates: JobBoardCandidate[];
}
export interface JobBoardCandidate {
  fullName?: string;
  status?: OneOf<typeof candidateStatuses>;
}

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

/** An empty one ends what is paid for the job. */
export interface BudgetInput {
  amount?: string;
  plan?: OneOf<typeof sponsorshipPlans>;
  endDate?: string;
}
