import {
  addressOnly,
  applicantDimensions,
  definitionId,
  hiringAnalytics,
  category as hiringCategory,
  pageNames,
} from '../../analytics/hiring-analytics';
import type { CandidateSubject } from '../opened/subject';

const since = '20220228';
const card = 'Tools Tab';
const factsOf = ({ job, applicantId }: CandidateSubject) => ({
  where: `${pageNames.candidate}: Tools`,
  subject: job.type,
  status: job.status,
  recordId: job.id,
  ...applicantDimensions(applicantId),
});
const vendor = (subject: CandidateSubject, address: string | undefined) => ({
  ...factsOf(subject),
  action: 'Open HireRight Website',
  label: 'HireRight',
  control: 'Link',
  leadsTo: address && addressOnly(address),
});
const explanation = (
  category: string,
  counter: string,
  subject: CandidateSubject,
  title: string,
) => ({
  ...factsOf(subject),
  category,
  action: 'Open HireRight Marketing Page',
  '05': definitionId(counter, '20220801'),
  control: 'Deep Link',
  leadsTo: title,
  inside: card,
  controlText: 'Why Use Background Screening',
  source: 'Candidate Details Tools',
});

export const screeningAnalytics = hiringAnalytics({
  /** A screening was ordered. With `address`, the user has opened the vendor's website instead. */
  request: (subject: CandidateSubject, address?: string) => ({
    ...vendor(subject, address),
    '05': definitionId('0103', since),
    inside: card,
    controlText: 'Request',
    source: 'Candidate Details Tools',
  }),
  toggleDetails: (subject: CandidateSubject, isOpen: boolean, status: string, count: number) => ({
    ...factsOf(subject),
    action: `Screen Detail Request: ${isOpen ? 'Expand' : 'Collapse'}`,
    label: `${status} Request`,
    '05': definitionId('0104', since),
    control: 'Expand / Collapse',
    shown: `${count} Requests`,
    inside: card,
    detail: status,
  }),
  openReport: (subject: CandidateSubject, orderId: string, status: string, address: string) => ({
    ...vendor(subject, address),
    '05': definitionId('0105', since),
    inside: 'Background Details Card',
    detail: status,
    controlText: orderId,
    source: 'Candidate Details Background Request',
  }),
  /** Reported twice, once for hiring and once for help. */
  explain: (subject: CandidateSubject, title: string) => [
    explanation(hiringCategory, '0108', subject, title),
    explanation('Help', '0109', subject, title),
  ],
});
