import { leaveAnswerDimensions, outcome } from '@vandrel/framework/analytics';
import type { LeaveCause } from '@vandrel/framework/drawer-base';
import {
  applicantDimensions,
  attachmentsText,
  codeInWords,
  definitionId,
  hiringAnalytics,
  jobDimensions,
  pageNames,
  subProducts,
  unsavedQuestionText,
} from '../../analytics/hiring-analytics';
import { hireTypes } from '../codes';
import type { CandidateSubject } from '../opened/subject';
import type { HireOptions } from '../records';

const drawer = `${pageNames.candidate}: Hiring Drawer`;
const candidateDrawer = 'Candidate Details Drawer';
const outside = 'Negative Space';

const factsOf = (subject: CandidateSubject) => ({
  ...jobDimensions(subject.job),
  ...applicantDimensions(subject.applicantId),
  198: attachmentsText(subject),
});

/** What all actions in the candidate's drawer have in common. */
const stepOf = (subject: CandidateSubject, step: string, counter: string) => ({
  ...factsOf(subject),
  action: `Hire Candidate: ${step}`,
  '05': definitionId(counter, '20210728'),
  where: pageNames.candidate,
  inside: candidateDrawer,
});

/** What all actions in the hire drawer have in common. */
const inHireDrawer = (step: string, counter: string) => ({
  action: `Hire Candidate: ${step}`,
  '05': definitionId(counter, '20220408', 'HRC'),
  where: drawer,
  workflow: 'Hire Candidate',
});
const chosen = (subject: CandidateSubject, counter: string, control: string, where: string) => ({
  ...factsOf(subject),
  ...inHireDrawer('Selection', counter),
  control,
  inside: `Hiring Drawer: ${where}`,
  status: subject.job.status,
});
const pressed = (subject: CandidateSubject, step: string, counter: string) => ({
  ...factsOf(subject),
  ...inHireDrawer(step, counter),
  control: 'Button',
  inside: 'Candidate Hire',
  status: subject.job.status,
});

const handOver = ({ applicantId, jobPostId }: CandidateSubject) => ({
  ...applicantDimensions(applicantId),
  area: `${subProducts.hiringAndHr}, People`,
  where: pageNames.candidate,
  leadsTo: 'People: People List: Add Drawer: Personal',
  recordId: jobPostId,
  source: candidateDrawer,
});

export const hireAnalytics = hiringAnalytics({
  begin: (subject: CandidateSubject) => ({
    ...stepOf(subject, 'Initiate', '1955'),
    area: subProducts.hiringAndHr,
  }),
  /** `question` is the one whether to hire. */
  decline: (subject: CandidateSubject, question: string) => ({
    ...stepOf(subject, 'Cancel', '1956'),
    noticeText: question,
    source: candidateDrawer,
  }),
  confirm: (subject: CandidateSubject, question: string, isDone: boolean) => ({
    ...stepOf(subject, 'Confirm', '1957'),
    outcome: outcome(isDone),
    noticeText: question,
    source: candidateDrawer,
  }),

  cancel: (subject: CandidateSubject) => ({
    ...pressed(subject, 'Cancel', '2122'),
    leadsTo: pageNames.candidate,
    controlText: 'Cancel',
  }),
  save: (
    subject: CandidateSubject,
    { clientId, clientType }: HireOptions['companies'][number],
    hireType: string,
    isDone: boolean,
  ) => ({
    ...pressed(subject, 'Save', '2123'),
    outcome: outcome(isDone),
    leadsTo: `${pageNames.candidate}: Hiring Actions Drawer`,
    140: `Client Id: ${clientId}`,
    141: clientType,
    153: '1 Clients',
    controlText: 'Add',
    employmentType:
      hireType === hireTypes.independentContractor
        ? 'Individual Contractor'
        : codeInWords(hireType),
  }),
  chooseCompany: (subject: CandidateSubject) => ({
    ...chosen(subject, '2120', 'Drop Down', 'Company Selector'),
    label: 'Change Company Defaults',
  }),
  chooseType: (subject: CandidateSubject) => ({
    ...chosen(subject, '2119', 'Radio Button', 'Worker Type'),
    label: 'Change Worker Type Defaults',
  }),
  tick: (subject: CandidateSubject, option: string, isTicked: boolean) => ({
    ...chosen(subject, '2116', 'Checkbox', 'Actions'),
    label: `${isTicked ? 'Reselect' : 'Deselect'} Actions`,
    controlText: option,
  }),
  ask: (cause?: LeaveCause) => ({
    ...inHireDrawer('Dirty Prompt Displayed', '2124'),
    label: 'Dirty Prompt Displayed',
    control: cause === 'cancel' ? 'Button' : outside,
    message: unsavedQuestionText(),
    inside: 'Candidate Hire',
    controlText: cause === 'cancel' ? 'Cancel' : outside,
  }),
  answer: (stays: boolean) => ({
    ...inHireDrawer('Dirty Prompt Selection', stays ? '2126' : '2125'),
    ...leaveAnswerDimensions(stays),
    control: 'Button',
    message: unsavedQuestionText(),
    leadsTo: stays ? undefined : pageNames.candidate,
    inside: 'Candidate Hire',
  }),

  addPerson: (subject: CandidateSubject) => ({
    ...handOver(subject),
    action: 'Add Person: Initiate',
    category: 'People',
    '05': definitionId('2267', '20210728', 'PPL'),
  }),
  openPeople: (subject: CandidateSubject) => ({
    ...handOver(subject),
    action: 'Open People From Hiring',
    label: 'Add Worker to People',
    '05': definitionId('1959', '20210728'),
  }),
});
