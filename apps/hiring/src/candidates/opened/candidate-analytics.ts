import { leaveAnswerDimensions, outcome } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import {
  addressOnly,
  applicantDimensions,
  attachmentsText,
  definitionId,
  hiringAnalytics,
  jobDimensions,
  leaveCauseText,
  leaveControlText,
  pageNames,
  unknownText,
  unsavedQuestionText,
} from '../../analytics/hiring-analytics';
import { type CandidateSubject, subjectDimensions } from './subject';

const drawer = 'Candidate Details Drawer';
const fromDrawer = { source: drawer };
const factsOf = ({ job, applicantId, hasResume, hasCoverLetter }: CandidateSubject) => ({
  where: pageNames.candidate,
  ...jobDimensions(job),
  ...applicantDimensions(applicantId),
  inside: drawer,
  198: attachmentsText(hasResume, hasCoverLetter),
});
const since = '20210728';
const second = '20220408';

const tabs = {
  notes: ['Notes', '0037', '20220209'],
  rating: ['Rating', '0067', '20220217'],
  tools: ['Tools', '0102', '20220228'],
} as const;

const editing = `${pageNames.candidate}: Edit Details`;
const edit = (step: string, counter: string) => ({
  action: `Edit Candidate: ${step}`,
  '05': definitionId(counter, '20230306'),
  where: editing,
});
const edited = (subject: CandidateSubject) => {
  const { inside: _drawer, 198: papers, ...facts } = factsOf(subject);
  return { facts: { ...facts, workflow: 'Edit Personal Details' }, papers: { 198: papers } };
};
const question = () => ({ message: unsavedQuestionText(), workflow: 'Edit Personal Details' });

/**
 * Actions in the candidate's drawer. Those for notes, ratings and tools are in files of their own.
 */
export const candidateAnalytics = hiringAnalytics({
  close: (subject: CandidateSubject, cause: LeaveCause = unknownText) => ({
    ...factsOf(subject),
    action: 'Close Candidate Details',
    '05': definitionId('1948', since),
    control: leaveCauseText(cause),
    leadsTo: pageNames.candidates,
  }),
  turnTo: (subject: CandidateSubject, tab: keyof typeof tabs) => {
    const [name, counter, version] = tabs[tab];
    return {
      action: 'Sub Navigation',
      label: `${name} Tab`,
      '05': definitionId(counter, version),
      where: `${pageNames.candidate}: ${name}`,
      control: 'Tab',
      ...subjectDimensions(subject),
      leadsTo: `${pageNames.candidate}: ${name}`,
      inside: tab === 'tools' ? drawer : 'Candidate Details',
      controlText: tab === 'tools' ? 'Tools Tab' : undefined,
    };
  },
  openSite: (subject: CandidateSubject, isLinkedIn: boolean) => ({
    ...factsOf(subject),
    action: isLinkedIn ? 'Open Candidate LinkedIn Profile' : 'Open Candidate Website',
    label: isLinkedIn ? "Open Candidate's LinkedIn Profile" : "Open Candidate's Site",
    '05': definitionId(isLinkedIn ? '1953' : '1952', since),
  }),
  openScheduler: (subject: CandidateSubject, address: string) => ({
    ...factsOf(subject),
    ...fromDrawer,
    action: 'Open Cronofy Website',
    label: 'Human Resources: Open Cronofy Site',
    '05': definitionId('1954', since),
    leadsTo: addressOnly(address),
  }),

  openStatuses: (subject: CandidateSubject) => ({
    ...factsOf(subject),
    action: 'Update Candidate Status: Initiate',
    label: subject.status,
    '05': definitionId('2112', second),
    control: 'Button',
    controlText: 'Update Status',
  }),
  keepStatus: (subject: CandidateSubject) => ({
    ...factsOf(subject),
    ...fromDrawer,
    action: 'Update Candidate Status: Cancel',
    label: subject.status,
    '05': definitionId('2113', second),
    control: unknownText,
    controlText: unknownText,
  }),
  changeStatus: (subject: CandidateSubject, status: string, isDone: boolean) => ({
    ...factsOf(subject),
    ...fromDrawer,
    action: 'Update Candidate Status: Save',
    label: status,
    '05': definitionId('2114', second),
    outcome: outcome(isDone),
    control: 'List Item',
    controlText: status,
  }),

  edit: (subject: CandidateSubject) => ({
    ...edited(subject).facts,
    ...edited(subject).papers,
    ...edit('Initiate', '2134'),
    where: pageNames.candidate,
    leadsTo: editing,
  }),
  cancelEdit: (subject: CandidateSubject) => ({
    ...edited(subject).facts,
    ...edit('Cancel', '2135'),
    leadsTo: pageNames.candidate,
  }),
  /** `fields` has the names of the changed fields. */
  saveEdit: (subject: CandidateSubject, fields: readonly string[], isDone: boolean) => ({
    ...edited(subject).facts,
    ...edited(subject).papers,
    ...edit('Save', '2136'),
    outcome: outcome(isDone),
    leadsTo: pageNames.candidate,
    option: fields.join(', '),
  }),
  askAboutEdit: (cause?: LeaveCause) => ({
    ...edit('Dirty Prompt Displayed', '2137'),
    ...question(),
    label: 'Dirty Prompt Displayed',
    control: leaveControlText(cause),
    inside: 'Candidate Hire',
    controlText: leaveCauseText(cause),
  }),
  answerAboutEdit: (stays: boolean) => ({
    ...edit('Dirty Prompt Selection', stays ? '2139' : '2138'),
    ...question(),
    ...leaveAnswerDimensions(stays),
    control: 'Button',
    leadsTo: stays ? undefined : pageNames.candidate,
  }),
});
