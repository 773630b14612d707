import { tellChange } from '@vandrel/framework/eventing';
import { ADD_WORKER_DRAWER, type AddWorkerDrawerContext, type NewWorker, newWorkerTypes } from '@vandrel/people/adding';
import { payPeriods } from '../../job-board/codes';
import { CANDIDATES } from '../client';
import { hireTypes } from '../codes';
import type { OpenedCandidate } from '../opened/opened-candidate';
import type { CandidateSubject } from '../opened/subject';
import type { Candidate, HireOptions, Offer } from '../records';
import { hireAnalytics } from './hire-analytics';

export interface HiredCandidate {
  /** The candidate’s drawer: those of a hire come over it. */
  candidateDrawer: OpenedCandidate['drawer'];
  candidate: Candidate;
  subject: CandidateSubject;
  company: HireOptions['companies'][number];
  hireType?: string;
  /** What they were offered. */
  offer?: Offer;
}

/** Who is hired stands among nobody's people yet: this leads to where they are added to those of the company that has hired them. */
export async function openAddHiredPerson(hired: HiredCandidate): Promise<void> {
  const { candidateDrawer, candidate, subject, company, hireType, offer } = hired;
  const { firstName, lastName, email, phone, address } = candidate.applicant;
  const context: AddWorkerDrawerContext = {
    ssoCaid: company.caid,
    clientId: company.clientId,
    addType: Object.values(newWorkerTypes).find((one) => one === hireType),
    worker: {
      ...{ firstName, lastName, email, phone, address },
      jobTitle: candidate.jobPostTitle,
      // Other companies have locations of their own.
      locationId: company.caid === subject.caid ? subject.job.locationId : undefined,
      hireDate: offer?.startDate,
      pay: payOf(hired),
      applicationId: candidate.applicationId,
    },
    // The candidate shows that it is done.
    onAdded: () => tellChange(CANDIDATES),
  };
  hireAnalytics.addPerson(subject);
  await candidateDrawer.open(ADD_WORKER_DRAWER, context);
  hireAnalytics.openPeople(subject);
}

/** Where people are added, contractors are paid by the hour, and nobody by the week. */
function payOf({ offer, hireType }: HiredCandidate): NewWorker['pay'] {
  const { minimumPay: amount, payPeriod: per } = offer?.salary ?? {};
  if (!amount) return undefined;
  if (per === payPeriods.hour) return { amount, per };
  return per === payPeriods.year && hireType === hireTypes.employee ? { amount, per } : undefined;
}
