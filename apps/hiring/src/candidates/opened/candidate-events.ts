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
  where: at.candidate,
  ...jobFacts(job),
  ...applicantFacts(applicantId),
  inside: drawer,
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
const edit = (step: string, counter: string) => ({ action: `Edit Candidate: ${step}`, '05': tag(counter, '20230306'), where: editing });
const edited = (subject: Subject) => {
  const { 107: _drawer, 198: papers, ...facts } = factsOf(subject);
  return { facts: { ...facts, workflow: 'Edit Personal Details' }, papers: { 198: papers } };
};
const question = () => ({ message: unsaved(), workflow: 'Edit Personal Details' });

/** What is done in the drawer of one candidate, beside notes, ratings and tools. */
export const candidateEvents = hiringEvents({
  close: (subject: Subject, cause: LeaveCause = unknown) => ({
    ...factsOf(subject),
    action: 'Close Candidate Details',
    '05': tag('1948', since),
    control: causeOf(cause),
    leadsTo: at.candidates,
  }),
  turnTo: (subject: Subject, tab: keyof typeof tabs) => {
    const [name, counter, version] = tabs[tab];
    return {
      action: 'Sub Navigation',
      label: `${name} Tab`,
      '05': tag(counter, version),
      where: `${at.candidate}: ${name}`,
      control: 'Tab',
      ...subjectFacts(subject),
      leadsTo: `${at.candidate}: ${name}`,
      inside: tab === 'tools' ? drawer : 'Candidate Details',
      controlText: tab === 'tools' ? 'Tools Tab' : undefined,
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
    leadsTo: addressOnly(address),
  }),

  openStatuses: (subject: Subject) => ({
    ...factsOf(subject),
    action: 'Update Candidate Status: Initiate',
    label: subject.status,
    '05': tag('2112', second),
    control: 'Button',
    controlText: 'Update Status',
  }),
  keepStatus: (subject: Subject) => ({
    ...factsOf(subject),
    ...fromDrawer,
    action: 'Update Candidate Status: Cancel',
    label: subject.status,
    '05': tag('2113', second),
    control: unknown,
    controlText: unknown,
  }),
  changeStatus: (subject: Subject, status: string, isDone: boolean) => ({
    ...factsOf(subject),
    ...fromDrawer,
    action: 'Update Candidate Status: Save',
    label: status,
    '05': tag('2114', second),
    outcome: outcome(isDone),
    control: 'List Item',
    controlText: status,
  }),

  edit: (subject: Subject) => ({
    ...edited(subject).facts,
    ...edited(subject).papers,
    ...edit('Initiate', '2134'),
    where: at.candidate,
    leadsTo: editing,
  }),
  cancelEdit: (subject: Subject) => ({ ...edited(subject).facts, ...edit('Cancel', '2135'), leadsTo: at.candidate }),
  /** `fields`: the names of those that were changed. */
  saveEdit: (subject: Subject, fields: readonly string[], isDone: boolean) => ({
    ...edited(subject).facts,
    ...edited(subject).papers,
    ...edit('Save', '2136'),
    outcome: outcome(isDone),
    leadsTo: at.candidate,
    172: fields.join(', '),
  }),
  askAboutEdit: (cause?: LeaveCause) => ({
    ...edit('Dirty Prompt Displayed', '2137'),
    ...question(),
    label: 'Dirty Prompt Displayed',
    control: controlOf(cause),
    inside: 'Candidate Hire',
    controlText: causeOf(cause),
  }),
  answerAboutEdit: (stays: boolean) => ({
    ...edit('Dirty Prompt Selection', stays ? '2139' : '2138'),
    ...question(),
    ...leaveAnswer(stays),
    control: 'Button',
    leadsTo: stays ? undefined : at.candidate,
  }),
});
