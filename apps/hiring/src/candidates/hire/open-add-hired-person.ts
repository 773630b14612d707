import { tellChange } from '@vandrel/framework/eventing';
import {
  ADD_WORKER_DRAWER,
  type AddWorkerDrawerContext,
  type NewWorker,
  newWorkerTypes,
} from '@vandrel/people/adding';
import { payPeriods } from '../../job-board/codes';
import { CANDIDATES_CHANGED } from '../client';
import { hireTypes } from '../codes';
import type { OpenedCandidate } from '../opened/opened-candidate';
import type { CandidateSubject } from '../opened/subject';
import type { Candidate, HireOptions, Offer } from '../records';
import { hireAnalytics } from './hire-analytics';

export interface HiredCandidate {
  /** The candidate's drawer. The next drawers open above it. */
  candidateDrawer: OpenedCandidate['drawer'];
  candidate: Candidate;
  subject: CandidateSubject;
  company: HireOptions['companies'][number];
  hireType?: string;
  offer?: Offer;
}

/**
 * Opens the drawer that adds a hired candidate to the employees of the company that has hired them.
 */
export async function openAddHiredPerson(hired: HiredCandidate): Promise<void> {
  const { candidateDrawer, candidate, subject, company, hireType, offer } = hired;
  const { firstName, lastName, email, phone, address } = candidate.applicant;
  const context: AddWorkerDrawerContext = {
    ssoCaid: company.caid,
    clientId: company.clientId,
    addType: Object.values(newWorkerTypes).find((type) => type === hireType),
    worker: {
      firstName,
      lastName,
      email,
      phone,
      address,
      jobTitle: candidate.jobPostTitle,
      // The job's location only exists in the company that posted it.
      locationId: company.caid === subject.caid ? subject.job.locationId : undefined,
      hireDate: offer?.startDate,
      pay: payOf(hired),
      applicationId: candidate.applicationId,
    },
    // The candidate's drawer reloads, and shows that this is done.
    onAdded: () => tellChange(CANDIDATES_CHANGED),
  };
  hireAnalytics.addPerson(subject);
  await candidateDrawer.open(ADD_WORKER_DRAWER, context);
  hireAnalytics.openPeople(subject);
}

/** The form for new employees accepts only hourly pay for contractors, and no weekly pay. */
function payOf({ offer, hireType }: HiredCandidate): NewWorker['pay'] {
  const { minimumPay: amount, payPeriod: per } = offer?.salary ?? {};
  if (!amount) return undefined;
  const isAccepted =
    per === payPeriods.hour || (per === payPeriods.year && hireType === hireTypes.employee);
  return isAccepted ? { amount, per } : undefined;
}
