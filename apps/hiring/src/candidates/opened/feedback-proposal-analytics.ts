import { characterTypeOf } from '@vandrel/framework/analytics';
import {
  countText,
  definitionId,
  hiringAnalytics,
  pageNames,
  searchPresenceText,
} from '../../analytics/hiring-analytics';
import { type CandidateSubject, subjectDimensions } from './subject';

const since = '20220408';
const asking = `${pageNames.candidate}: Add Feedback Request`;

const step = (name: string, counter: string) => ({
  action: `Send Feedback Request: ${name}`,
  '05': definitionId(counter, since),
});
const answer = (subject: CandidateSubject, name: string, counter: string) => ({
  ...step(name, counter),
  ...subjectDimensions(subject),
  where: pageNames.candidate,
  inside: 'Candidate Details Drawer',
  status: subject.job.status,
  workflow: 'Add Feedback Request',
});

interface ClosedFeedbackDrawer {
  isSent: boolean;
  chosenCount: number;
  search: string;
}

/**
 * Actions in the question whether to ask colleagues for feedback, which appears after a candidate
 * was moved.
 */
export const feedbackProposalAnalytics = hiringAnalytics({
  ask: ({ job }: CandidateSubject, question: string) => ({
    ...step('Dialog Show', '0083'),
    label: 'Send Feedback Request',
    where: pageNames.candidate,
    subject: job.type,
    noticeText: question,
    option: 'Actionable',
  }),
  skip: (subject: CandidateSubject, isByButton: boolean) => ({
    ...answer(subject, 'Dialog Skip Button', '0085'),
    label: 'Send Feedback Request',
    control: isByButton ? 'Button' : 'X',
    controlText: isByButton ? 'Skip Automation' : 'X',
  }),
  choose: (subject: CandidateSubject) => ({
    ...answer(subject, 'Dialog Select Individual Button', '0086'),
    label: '',
    control: 'Button',
    leadsTo: asking,
    controlText: 'Select Individuals',
  }),
  /** The user has closed the drawer, with or without sending requests. */
  closeDrawer: ({ isSent, chosenCount, search }: ClosedFeedbackDrawer) => ({
    ...step('Add Feedback Request Selections', isSent ? '0091' : '0090'),
    label: `Select Individual: ${isSent ? 'Save' : 'Cancel'}`,
    where: `${asking}: Select Individuals`,
    control: 'Button',
    leadsTo: isSent ? asking : pageNames.candidate,
    inside: 'Add Feedback Request Drawer',
    searchPresence: searchPresenceText(search !== ''),
    detail: countText(chosenCount, 'Individuals'),
    previousFilters: characterTypeOf(search),
    controlText: isSent ? 'Send Feedback Request' : 'Skip Automation',
    workflow: 'Add Feedback Request',
  }),
});
