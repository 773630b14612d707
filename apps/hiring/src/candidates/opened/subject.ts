import type { Dimensions } from '@vandrel/framework/analytics';
import { applicantDimensions, codeInWords } from '../../analytics/hiring-analytics';

/**
 * The candidate whom a drawer is about. Drawers that open from the candidate's drawer get this, and
 * analytics does, too.
 */
export interface CandidateSubject {
  caid: string;
  applicantId: string;
  applicationId: string;
  jobPostId: string;
  name: string;
  job: { id: string; title?: string; type?: string; status?: string; locationId?: string };
  /** The name of the candidate's stage. */
  status: string;
  hasResume: boolean;
  hasCoverLetter: boolean;
  isFromTask: boolean;
}

/** What the service needs to find one application. */
export interface ApplicationKey {
  caid: string;
  applicantId: string;
  jobPostId: string;
}
export const applicationKeyOf = ({
  caid,
  applicantId,
  jobPostId,
}: CandidateSubject): ApplicationKey => ({ caid, applicantId, jobPostId });

export const stageDimensions = ({ job, status }: CandidateSubject): Dimensions => ({
  subject: codeInWords(job.type),
  status,
  recordId: job.id,
});
/** What analytics gets about the job and the candidate in records of notes, ratings and tools. */
export const subjectDimensions = ({ job, status, applicantId }: CandidateSubject): Dimensions => ({
  subject: job.type,
  detail: job.title,
  status,
  recordId: job.id,
  ...applicantDimensions(applicantId),
});
