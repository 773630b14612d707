import { leaveAnswer, outcome } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import {
  addressOnly,
  applicantFacts,
  at,
  attachments,
  causeOf,
  controlOf,
  hiringEvents,
  jobFacts,
  tag,
  unknown,
  unsaved,
} from '../../analytics/rule';
import { type Subject, subjectFacts } from './subject';

const drawer = 'Candidate Details Drawer';
const fromDrawer = { 185: drawer };
const factsOf = ({ job, applicantId, hasResume, hasCoverLetter }: Subject) => ({
  32: at.candidate,
  ...jobFacts(job),
  ...applicantFacts(applicantId),
  107: drawer,
  198: attachments(hasResume, hasCoverLetter),
});
const since = '20210728';
const second = '20220408';

const tabs = {
  notes: ['Notes', '0037', '20220209'],
  rating: ['Rating', '0067', '20220217'],
  tools: ['Tools', '0102', '20220228'],
} as const;

const editing = `${at.candidate}: Edit Details`;
const edit = (step: string, counter: string) => ({ action: `Edit Candidate: ${step}`, '05': tag(counter, '20230306'), 32: editing });
const edited = (subject: Subject) => {
  const { 107: _drawer, 198: papers, ...facts } = factsOf(subject);
  return { facts: { ...facts, 200: 'Edit Personal Details' }, papers: { 198: papers } };
};
const question = () => ({ 70: unsaved(), 200: 'Edit Personal Details' });

/** What is done in the drawer of one candidate, beside notes, ratings and tools. */
export const candidateEvents = hiringEvents({
  close: (subject: Subject, cause: LeaveCause = unknown) => ({
    ...factsOf(subject),
    action: 'Close Candidate Details',
    '05': tag('1948', since),
    34: causeOf(cause),
    92: at.candidates,
  }),
  turnTo: (subject: Subject, tab: keyof typeof tabs) => {
    const [name, counter, version] = tabs[tab];
    return {
      action: 'Sub Navigation',
      label: `${name} Tab`,
      '05': tag(counter, version),
      32: `${at.candidate}: ${name}`,
      34: 'Tab',
      ...subjectFacts(subject),
      92: `${at.candidate}: ${name}`,
      107: tab === 'tools' ? drawer : 'Candidate Details',
      170: tab === 'tools' ? 'Tools Tab' : undefined,
    };
  },
  openSite: (subject: Subject, isLinkedIn: boolean) => ({
    ...factsOf(subject),
    action: isLinkedIn ? 'Open Candidate LinkedIn Profile' : 'Open Candidate Website',
    label: isLinkedIn ? "Open Candidate's LinkedIn Profile" : "Open Candidate's Site",
    '05': tag(isLinkedIn ? '1953' : '1952', since),
  }),
  openScheduler: (subject: Subject, address: string) => ({
    ...factsOf(subject),
    ...fromDrawer,
    action: 'Open Cronofy Website',
    label: 'Human Resources: Open Cronofy Site',
    '05': tag('1954', since),
    92: addressOnly(address),
  }),

  openStatuses: (subject: Subject) => ({
    ...factsOf(subject),
    action: 'Update Candidate Status: Initiate',
    label: subject.status,
    '05': tag('2112', second),
    34: 'Button',
    170: 'Update Status',
  }),
  keepStatus: (subject: Subject) => ({
    ...factsOf(subject),
    ...fromDrawer,
    action: 'Update Candidate Status: Cancel',
    label: subject.status,
    '05': tag('2113', second),
    34: unknown,
    170: unknown,
  }),
  changeStatus: (subject: Subject, status: string, isDone: boolean) => ({
    ...factsOf(subject),
    ...fromDrawer,
    action: 'Update Candidate Status: Save',
    label: status,
    '05': tag('2114', second),
    33: outcome(isDone),
    34: 'List Item',
    170: status,
  }),

  edit: (subject: Subject) => ({
    ...edited(subject).facts,
    ...edited(subject).papers,
    ...edit('Initiate', '2134'),
    32: at.candidate,
    92: editing,
  }),
  cancelEdit: (subject: Subject) => ({ ...edited(subject).facts, ...edit('Cancel', '2135'), 92: at.candidate }),
  /** `fields`: the names of those that were changed. */
  saveEdit: (subject: Subject, fields: readonly string[], isDone: boolean) => ({
    ...edited(subject).facts,
    ...edited(subject).papers,
    ...edit('Save', '2136'),
    33: outcome(isDone),
    92: at.candidate,
    172: fields.join(', '),
  }),
  askAboutEdit: (cause?: LeaveCause) => ({
    ...edit('Dirty Prompt Displayed', '2137'),
    ...question(),
    label: 'Dirty Prompt Displayed',
    34: controlOf(cause),
    107: 'Candidate Hire',
    170: causeOf(cause),
  }),
  answerAboutEdit: (stays: boolean) => ({
    ...edit('Dirty Prompt Selection', stays ? '2139' : '2138'),
    ...question(),
    ...leaveAnswer(stays),
    34: 'Button',
    92: stays ? undefined : at.candidate,
  }),
});
