import { withoutBidiControls } from '@vandrel/core/fill';
import { standardFormatName } from '@vandrel/core/person-name';
import { Action } from '@vandrel/framework/action';
import { DrawerBase } from '@vandrel/framework/drawer-base';
import { DataError, httpStatusOf, logAndSwallow } from '@vandrel/framework/errors';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { Load } from '@vandrel/framework/load';
import { translator } from '@vandrel/framework/locale';
import { criticalTransactionRecord, measured } from '@vandrel/framework/measured';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { loadRights, rightCodes } from '@vandrel/framework/rights';
import { toast } from '@vandrel/framework/toasts';
import { uniq } from 'es-toolkit';
import { createContext, useContext } from 'react';
import { hiringService, POSTINGS_CHANGED } from '../../client';
import { hiringRight } from '../../codes';
import type { JobApplication, JobPosting } from '../../records';
import { CANDIDATES_CHANGED, candidateService } from '../client';
import { searchSource, taskSource } from '../codes';
import { loadOpenOffers, offerKey } from '../offers/offers';
import type { Candidate, CandidateDrawerContext } from '../records';
import type { Key } from '../texts/en';
import { proposeNext } from './after-move';
import { candidateAnalytics } from './candidate-analytics';
import { checkStatusUnchanged } from './check-status-unchanged';
import { messageActionOf } from './message-action';
import { type ApplicationKey, applicationKeyOf, type CandidateSubject } from './subject';

const textOf = translator<Key>();

export type CandidateTab = 'profile' | 'notes' | 'rating' | 'tools';
export type CandidateRights = Required<NonNullable<Candidate['rights']>>;
export interface ReadCandidate extends Candidate {
  rights: CandidateRights;
  canSeeOffers: boolean;
}

/** The area that shows an error if the status couldn't be changed. */
export const statusMessageArea = 'candidate.status';

const loadingJob = 'Loading a Candidate Profile - Get Candidate Job';

/** Loads a candidate and their job. It needs only their IDs. */
export class OpenedCandidate {
  readonly drawer = new DrawerBase<CandidateDrawerContext>({
    onLeave: ({ cause }) => this.load.value && candidateAnalytics.close(this.subject, cause),
  });
  readonly load = new Load(readCandidate, { follows: CANDIDATES_CHANGED });
  /**
   * Null if the job is deleted, or if the user may not see it, such as a colleague who only gives
   * feedback.
   */
  readonly posting = new Load(readPosting, { follows: POSTINGS_CHANGED });
  readonly moving = new Action((status: string) => this.changeStatus(status), statusMessageArea);
  tab: CandidateTab = 'profile';
  private readonly statusRequest = new IdempotentRequest();

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    void this.drawer.register(this, { id, init: this.begin });
    return [this.load.end, this.posting.end];
  }

  get context(): CandidateDrawerContext {
    return this.drawer.context!;
  }
  get candidate(): ReadCandidate {
    return this.load.value!;
  }
  get rights(): CandidateRights {
    return this.candidate.rights;
  }
  get isFromTask(): boolean {
    return this.drawer.context?.source === taskSource;
  }
  /** The data that the drawers above this one and analytics need. */
  get subject(): CandidateSubject {
    const { context, candidate, isFromTask } = this;
    const { details, state } = this.posting.value ?? {};
    const {
      applicantId,
      applicationId,
      jobPostId,
      status,
      hasResume = false,
      hasCoverLetter = false,
    } = candidate;
    return {
      caid: context.qelCaid,
      applicantId,
      applicationId,
      jobPostId,
      name: nameOf(candidate),
      job: {
        id: jobPostId,
        title: candidate.jobPostTitle,
        type: details?.type,
        status: state,
        locationId: details?.locationId,
      },
      status,
      hasResume,
      hasCoverLetter,
      isFromTask,
    };
  }

  /**
   * The stages to which the candidate can be moved, and their current one, which may not be in the
   * posting.
   */
  get statuses(): readonly string[] {
    const stages = (this.posting.value?.stages ?? []).filter(({ isHired }) => !isHired);
    return uniq([...stages.map(({ name }) => name), this.candidate.status]);
  }

  showTab(tab: CandidateTab): void {
    this.tab = tab;
    if (tab !== 'profile') candidateAnalytics.showTab(this.subject, tab);
  }

  openOffer(): Promise<void> {
    const { subject, candidate } = this;
    return this.drawer.open('vandrel.app.candidatemanagement.drawers.candidateOffer', {
      subject,
      firstName: candidate.applicant.firstName,
    });
  }

  private async changeStatus(status: string) {
    const { subject } = this;
    const { firstName } = this.candidate.applicant;
    const stage = this.posting.value?.stages?.find(({ name }) => name === status);
    const isRejection = stage?.isFinal && this.rights.hire;
    try {
      const offersToWithdraw = isRejection ? await loadOpenOffers(subject) : [];
      const changed = await this.sendStatus(subject, status);
      candidateAnalytics.changeStatus(subject, status, true);
      if (offersToWithdraw.length > 0) await withdrawOffers(subject);
      const { value } = this.load;
      // Shows the new status at once. Other changes appear when the candidate is loaded again.
      if (value?.applicationId === subject.applicationId)
        // `hired` is reset, because the response doesn't say that a hire was taken back.
        this.load.value = { ...value, status, hired: undefined, ...changed };
      if (stage && messageActionOf(stage)) void toast(textOf('candidate.moved.told', firstName));
      proposeNext(this, subject.status).catch(
        logAndSwallow('Both can be done without being asked.'),
      );
    } catch (error) {
      candidateAnalytics.changeStatus(subject, status, false);
      throw error;
    }
  }

  /** Returns the changed application, or undefined if the response was lost. */
  private async sendStatus(subject: CandidateSubject, status: string) {
    const { caid, applicantId, jobPostId } = subject;
    let changedApplication: JobApplication | undefined;
    const send = async () => {
      const mustChange = await checkStatusUnchanged(subject, status);
      if (!mustChange) return;
      changedApplication = await candidateService.changeStatus(
        { caid, applicantId },
        { status, jobPostId },
      );
    };
    const isDone = async () => {
      const candidate = await candidateService.candidate(applicationKeyOf(subject));
      return candidate.status === status;
    };
    await this.statusRequest.send(send, isDone);
    return changedApplication;
  }

  private begin() {
    const { qelCaid: caid, applicantId, job, source } = this.context;
    this.tab = this.isFromTask ? 'rating' : 'profile';
    const key = { caid, applicantId, jobPostId: job.id };
    void this.load.clearAndLoad(key);
    const loadJob = () => this.posting.clearAndLoad(key);
    if (source === searchSource)
      void measured(
        loadingJob,
        { criticalTransaction: criticalTransactionRecord(loadingJob) },
        loadJob,
      );
    else void loadJob();
  }
}

export const nameOf = ({ applicant, firstName, lastName }: Partial<Candidate>): string =>
  standardFormatName(applicant?.firstName ?? firstName, applicant?.lastName ?? lastName);

/** Withdraws the offers that are still open after a rejection. Some services don't do that. */
async function withdrawOffers(subject: CandidateSubject): Promise<void> {
  for (const { id } of await loadOpenOffers(subject))
    await candidateService.withdrawOffer({ ...offerKey(subject), offerId: id });
}

async function readCandidate(key: ApplicationKey): Promise<ReadCandidate> {
  const candidate = await candidateService.candidate(key);
  if (!candidate.applicationId || !candidate.applicant)
    throw new DataError('The service has not answered with a candidate.');
  const documents = candidate.documents?.map((document) => ({
    ...document,
    fileName: document.fileName && withoutBidiControls(document.fileName),
  }));
  const rights = await rightsFor(candidate, key.caid);
  const canSeeOffers = rights.change && (await canReadOffers(candidate, rights, key.caid));
  return { ...candidate, documents, rights, canSeeOffers };
}

/**
 * Offers contain the future pay. Users can see them if they can hire, or if they may see pay in the
 * company that hires the candidate.
 */
async function canReadOffers(
  { hired }: Candidate,
  { hire }: CandidateRights,
  caid: string,
): Promise<boolean> {
  const employer = hired?.caid ?? caid;
  if (hire && employer === caid) return true;
  const rights = await loadRights(employer, rightCodes).catch(
    logAndSwallow('What may be hidden isn’t shown.'),
  );
  return rights?.pay.isMasked === false;
}

/** Some services don't send rights for each candidate. In that case, the hiring right decides. */
async function rightsFor({ rights }: Candidate, caid: string): Promise<CandidateRights> {
  if (rights)
    return { change: false, hire: false, note: false, rate: false, tools: false, ...rights };
  const { hiring } = await loadRights(caid, { hiring: hiringRight });
  const { isEnabled, enableFull } = hiring;
  return {
    change: isEnabled,
    note: isEnabled,
    rate: isEnabled,
    tools: isEnabled,
    hire: enableFull,
  };
}

async function readPosting({ caid, jobPostId }: ApplicationKey): Promise<JobPosting | null> {
  try {
    return await hiringService.posting({ caid, jobPostId });
  } catch (error) {
    const status = httpStatusOf(error);
    if (status === 403 || status === 404) return null;
    throw error;
  }
}

export const OpenedCandidateContext = createContext<OpenedCandidate | undefined>(undefined);
export const useOpenedCandidate = (): OpenedCandidate => useContext(OpenedCandidateContext)!;
