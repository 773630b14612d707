import { addressOnly, applicantFacts, at, category, hiringEvents, tag } from '../../analytics/rule';
import type { Subject } from '../opened/subject';

const since = '20220228';
const card = 'Tools Tab';
const factsOf = ({ job, applicantId }: Subject) => ({
  where: `${at.candidate}: Tools`,
  75: job.type,
  status: job.status,
  152: job.id,
  ...applicantFacts(applicantId),
});
const vendor = (subject: Subject, address: string | undefined) => ({
  ...factsOf(subject),
  action: 'Open HireRight Website',
  label: 'HireRight',
  control: 'Link',
  leadsTo: address && addressOnly(address),
});
const explained = (about: string, counter: string, subject: Subject, title: string) => ({
  ...factsOf(subject),
  category: about,
  action: 'Open HireRight Marketing Page',
  '05': tag(counter, '20220801'),
  control: 'Deep Link',
  leadsTo: title,
  inside: card,
  controlText: 'Why Use Background Screening',
  185: 'Candidate Details Tools',
});

/** What is done with a background screening. */
export const toolEvents = hiringEvents({
  /** One was ordered, or the vendor’s site is opened, at this address. */
  request: (subject: Subject, address?: string) => ({
    ...vendor(subject, address),
    '05': tag('0103', since),
    inside: card,
    controlText: 'Request',
    185: 'Candidate Details Tools',
  }),
  turnDetails: (subject: Subject, isOpen: boolean, status: string, count: number) => ({
    ...factsOf(subject),
    action: `Screen Detail Request: ${isOpen ? 'Expand' : 'Collapse'}`,
    label: `${status} Request`,
    '05': tag('0104', since),
    control: 'Expand / Collapse',
    shown: `${count} Requests`,
    inside: card,
    127: status,
  }),
  openReport: (subject: Subject, orderId: string, status: string, address: string) => ({
    ...vendor(subject, address),
    '05': tag('0105', since),
    inside: 'Background Details Card',
    127: status,
    controlText: orderId,
    185: 'Candidate Details Background Request',
  }),
  /** Hiring counts it, and so does help. */
  explain: (subject: Subject, title: string) => [explained(category, '0108', subject, title), explained('Help', '0109', subject, title)],
});
