import type { Company, Person } from '@vandrel/sandbox/world';
import type {
  CompletedAssessment,
  RevieweeAssessment,
  RevieweeReview,
} from '../src/data/assessments';
import { namesOf } from './people-events';

const from = '2021-01-01T00:00:00';
const to = '2021-12-31T00:00:00';
const status = 'completed';

export const hasFormerReview = ({ caid }: Company, { weid }: Person) =>
  caid === 'A10071' && ['W1000', 'W1003', 'W1007'].includes(weid);
const idOf = ({ workerId }: Person) => 9000 + Number(workerId);

export const formerReview = (person: Person): RevieweeReview => ({
  reviewId: idOf(person),
  title: 'Review of 2021',
  description: '',
  status: 'complete',
  isImported: false,
  isHroReview: true,
  assessmentCount: 1,
  peerAssessmentCount: 0,
  period: { startDate: from, endDate: to },
  schedules: { scheduleType: 'yearly' },
  results: { manager: 70 },
});

export const formerAssessment = (person: Person): CompletedAssessment => ({
  assessmentId: idOf(person),
  reviewId: idOf(person),
  reviewTitle: 'Review of 2021',
  reviewType: 'manager',
  status,
  reviewee: { weId: person.weid, ...namesOf(person) },
  reviewer: { firstName: 'Greta', lastName: 'Finch' },
  sections: [],
  averageScore: 3.5,
  overallScore: 3.5,
  maximumScore: 5,
  completedDate: '2022-01-14T00:00:00',
  needsAcknowledgment: false,
  finalComment: 'I agree.',
  supervisorComments: `${person.firstName} learned the work quickly. ${'The team asks for help and gets it, and mistakes are reported early. '.repeat(8)}`,
  goals: [
    { goal: 'Take over the early shift', targetDate: '2022-06-30T00:00:00' },
    { goal: 'Train a new hire' },
  ],
  acknowledgements: [
    {
      signatureType: 'Supervisor',
      signerDetails: { name: { familyName: 'Finch', givenName: 'Greta' } },
      dateTimeSigned: '2022-01-14T15:00:00',
    },
    {
      signatureType: 'Employee',
      signerDetails: {
        name: { familyName: person.lastName, givenName: person.firstName },
        photoId: person.photoId,
      },
      dateTimeSigned: '2022-01-17T09:30:00',
    },
  ],
});

export const formerAssessments = (person: Person): RevieweeAssessment[] => [
  {
    assessmentId: idOf(person),
    reviewType: 'manager',
    assessmentStatusId: status,
    startDate: from,
    endDate: to,
    reviewee: { weId: person.weid },
    reviewer: { firstName: 'Greta', lastName: 'Finch' },
    needsAcknowledgment: false,
  },
];
