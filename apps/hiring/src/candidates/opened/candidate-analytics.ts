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
const attachments = (subject: CandidateSubject) => ({ 198: attachmentsText(subject) });
const factsOf = (subject: CandidateSubject) => ({
  where: pageNames.candidate,
  ...jobDimensions(subject.job),
  ...applicantDimensions(subject.applicantId),
  inside: drawer,
  ...attachments(subject),
});
const since = '20210728';
const second = '20220408';

const tabs = {
  notes: { name: 'Notes', id: definitionId('0037', '20220209') },
  rating: { name: 'Rating', id: definitionId('0067', '20220217') },
  tools: { name: 'Tools', id: definitionId('0102', '20220228') },
} as const;

const editing = `${pageNames.candidate}: Edit Details`;
const editStep = (step: string, counter: string) => ({
  action: `Edit Candidate: ${step}`,
  '05': definitionId(counter, '20230306'),
  where: editing,
});
const editFactsOf = ({ job, applicantId }: CandidateSubject) => ({
  ...jobDimensions(job),
  ...applicantDimensions(applicantId),
  workflow: 'Edit Personal Details',
});
const unsavedQuestion = () => ({
  message: unsavedQuestionText(),
  workflow: 'Edit Personal Details',
});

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
  showTab: (subject: CandidateSubject, tab: keyof typeof tabs) => {
    const { name, id } = tabs[tab];
    return {
      action: 'Sub Navigation',
      label: `${name} Tab`,
      '05': id,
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
  cancelStatus: (subject: CandidateSubject) => ({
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
    ...editFactsOf(subject),
    ...attachments(subject),
    ...editStep('Initiate', '2134'),
    where: pageNames.candidate,
    leadsTo: editing,
  }),
  cancelEdit: (subject: CandidateSubject) => ({
    ...editFactsOf(subject),
    ...editStep('Cancel', '2135'),
    leadsTo: pageNames.candidate,
  }),
  /** `fields` has the names of the changed fields. */
  saveEdit: (subject: CandidateSubject, fields: readonly string[], isDone: boolean) => ({
    ...editFactsOf(subject),
    ...attachments(subject),
    ...editStep('Save', '2136'),
    outcome: outcome(isDone),
    leadsTo: pageNames.candidate,
    option: fields.join(', '),
  }),
  askAboutEdit: (cause?: LeaveCause) => ({
    ...editStep('Dirty Prompt Displayed', '2137'),
    ...unsavedQuestion(),
    label: 'Dirty Prompt Displayed',
    control: leaveControlText(cause),
    inside: 'Candidate Hire',
    controlText: leaveCauseText(cause),
  }),
  answerAboutEdit: (stays: boolean) => ({
    ...editStep('Dirty Prompt Selection', stays ? '2139' : '2138'),
    ...unsavedQuestion(),
    ...leaveAnswerDimensions(stays),
    control: 'Button',
    leadsTo: stays ? undefined : pageNames.candidate,
  }),
});
