import type { Dimensions } from '@vandrel/framework/analytics';
import { applicantDimensions, codeInWords } from '../../analytics/hiring-analytics';

/** Of whom the drawers over the candidate's are, and what is reported of them. */
export interface CandidateSubject {
  caid: string;
  applicantId: string;
  applicationId: string;
  jobPostId: string;
  name: string;
  job: { id: string; title?: string; type?: string; status?: string; locationId?: string };
  /** The stage that the candidate has reached. */
  status: string;
  hasResume: boolean;
  hasCoverLetter: boolean;
  isFromTask: boolean;
}

export const keyOf = ({ caid, applicantId, jobPostId }: CandidateSubject) => ({ caid, applicantId, jobPostId });

export const stageDimensions = ({ job, status }: CandidateSubject): Dimensions => ({ 75: codeInWords(job.type), status, 152: job.id });
/** In reports of notes, ratings and tools: the job as it is stored, and how far the candidate has got. */
export const subjectDimensions = ({ job, status, applicantId }: CandidateSubject): Dimensions => ({
  75: job.type,
  127: job.title,
  status,
  152: job.id,
  ...applicantDimensions(applicantId),
});
