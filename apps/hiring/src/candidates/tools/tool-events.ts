import { addressOnly, applicantFacts, at, category, hiringEvents, tag } from '../../analytics/rule';
import type { Subject } from '../opened/subject';

const since = '20220228';
const card = 'Tools Tab';
const factsOf = ({ job, applicantId }: Subject) => ({
  32: `${at.candidate}: Tools`,
  75: job.type,
  147: job.status,
  152: job.id,
  ...applicantFacts(applicantId),
});
const vendor = (subject: Subject, address: string | undefined) => ({
  ...factsOf(subject),
  action: 'Open HireRight Website',
  label: 'HireRight',
  34: 'Link',
  92: address && addressOnly(address),
});
const explained = (about: string, counter: string, subject: Subject, title: string) => ({
  ...factsOf(subject),
  category: about,
  action: 'Open HireRight Marketing Page',
  '05': tag(counter, '20220801'),
  34: 'Deep Link',
  92: title,
  107: card,
  170: 'Why Use Background Screening',
  185: 'Candidate Details Tools',
});

/** What is done with a background screening. */
export const toolEvents = hiringEvents({
  /** One was ordered, or the vendor’s site is opened, at this address. */
  request: (subject: Subject, address?: string) => ({
    ...vendor(subject, address),
    '05': tag('0103', since),
    107: card,
    170: 'Request',
    185: 'Candidate Details Tools',
  }),
  turnDetails: (subject: Subject, isOpen: boolean, status: string, count: number) => ({
    ...factsOf(subject),
    action: `Screen Detail Request: ${isOpen ? 'Expand' : 'Collapse'}`,
    label: `${status} Request`,
    '05': tag('0104', since),
    34: 'Expand / Collapse',
    93: `${count} Requests`,
    107: card,
    127: status,
  }),
  openReport: (subject: Subject, orderId: string, status: string, address: string) => ({
    ...vendor(subject, address),
    '05': tag('0105', since),
    107: 'Background Details Card',
    127: status,
    170: orderId,
    185: 'Candidate Details Background Request',
  }),
  /** Hiring counts it, and so does help. */
  explain: (subject: Subject, title: string) => [explained(category, '0108', subject, title), explained('Help', '0109', subject, title)],
});
