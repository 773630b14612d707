import type { Dimensions } from '@vandrel/framework/analytics';
import { textBy } from '@vandrel/framework/locale';
import { applicantFacts, unknown, words } from '../../analytics/rule';

const textOf = textBy();

/** Of whom the drawers over the candidate's are, and what is reported of them. */
export interface Subject {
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

export const keyOf = ({ caid, applicantId, jobPostId }: Subject) => ({ caid, applicantId, jobPostId });

export const stageFacts = ({ job, status }: Subject): Dimensions => ({ 75: words(job.type), 147: status, 152: job.id });
/** In reports of notes, ratings and tools: the job as it is stored, and how far the candidate has got. */
export const subjectFacts = ({ job, status, applicantId }: Subject): Dimensions => ({
  75: job.type,
  127: job.title,
  147: status,
  152: job.id,
  ...applicantFacts(applicantId),
});

const causes: Record<string, string> = { cancel: 'Cancel', closeButton: 'X', back: 'Back Arrow', overlay: 'Negative Space' };
/** How somebody wanted to leave, as it is reported. */
export const causeOf = (cause = ''): string => causes[cause] ?? unknown;
/** By which kind of control. */
export const controlOf = (cause?: string): string => (cause === 'cancel' ? 'Button' : causeOf(cause));
/** The question whether to leave without saving, as somebody reads it. */
export const unsaved = () => textOf('qel.core.unsaved.text');

/** Links that sign somebody on carry that in their query. Nobody is to read it in a report. */
export function addressOnly(address: string): string {
  const { origin, pathname } = new URL(address, location.href);
  return origin + pathname;
}
