import { answers, withoutAnswer } from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { UserInfoHelper } from '@vandrel/framework/user';
import { stored } from '../client';
import type { Application } from '../records';
import type {
  Candidate,
  CandidateDocument,
  ClientIntegrations,
  FeedbackRequest,
  FeedbackTask,
  HireOptions,
  HireRequest,
  Individual,
  Note,
  NoteDraft,
  Offer,
  OfferDraft,
  PersonalInfo,
  Rating,
  RatingDraft,
  SchedulingRequest,
  Screening,
} from './records';

/** Whoever shows applications follows this. */
export const CANDIDATES = 'vandrel.app.candidatemanagement.candidates.changed';
const changes = { tells: CANDIDATES };
/** Whoever shows the notes on somebody follows this. */
export const CANDIDATE_NOTES = 'vandrel.app.candidatemanagement.notes.changed';
const notes = { tells: CANDIDATE_NOTES };

const company = '/canman-rem/account/:caid';
const applicant = `${company}/applicant/:applicantId` as const;
const application = `${company}/application/:applicationId` as const;
const applied = `${company}/jobPosting/:jobPostId/applicant/:applicantId` as const;
const offer = `${application}/offer` as const;
const asFile = { responseType: 'blob' } as const;

const entry = 'tovlik.candidatemanagement.remote.url';

/** What is entered anew carries a `requestId`: sent again with the same one, it is there once. Refused with 409: somebody else was first. */
export const candidateService = {
  ...restService(
    entry,
    {
      candidate: get<Candidate>()(applied),
      /** Only the fields that were changed. */
      correct: put<Candidate, Partial<PersonalInfo>>()(`${applicant}/personalInfo`, changes),
      /** `status`: the name of a stage of the posting. Refused with 409 where somebody else has moved them away from `from`. */
      changeStatus: put<Application, { status: string; jobPostId: string; from?: string }>()(`${applicant}/status`, changes),
      /** The application alone, refused like `changeStatus`. Who is hired is added to that company's people by the people service, under the same `applicationId`. */
      hire: post<Application, { worker: HireRequest; from?: string }>()(`${application}/hire`, changes),
    },
    stored('applicationId'),
  ),
  ...restService(
    entry,
    {
      addNote: post<Note, NoteDraft & { requestId: string }>()(`${applicant}/note`, notes),
      saveNote: put<Note, NoteDraft>()(`${applicant}/note/:noteId`, notes),
      reply: post<Note, { text: string; requestId: string }>()(`${applicant}/note/:noteId/reply`, notes),
      /** One of each user: a second one takes the place of the first. */
      rate: post<Rating, RatingDraft>()(`${applied}/rating`, changes),
      /** Goes out at once: the applicant answers on a page of their own. */
      sendOffer: post<Offer, OfferDraft & { requestId: string }>()(offer, changes),
      /** Only one that nobody has answered yet: else 409. */
      withdrawOffer: post<Offer>()(`${offer}/:offerId/withdraw`, changes),
    },
    stored('id'),
  ),
  ...restService(
    entry,
    {
      /** One file, called "file". One that carries a virus is refused as everywhere. */
      addDocument: post<CandidateDocument, FormData>()(`${applicant}/document?requestId=:requestId`, changes),
    },
    stored('documentId'),
  ),
  ...restService(
    entry,
    {
      resume: get<Blob>()(`${applied}/resume`, asFile),
      coverLetter: get<Blob>()(`${applied}/coverLetter`, asFile),
      document: get<Blob>()(`${applicant}/document/:documentId`, asFile),

      notes: get<Note[]>()(`${applicant}/note`),
      /** Who may read a note, or be asked. The next page begins where this one says. */
      individuals: get<{ users: Individual[]; total?: number; workerOffset?: number; userOffset?: number }>()(
        `${applicant}/eligibleUsers?limit=:limit?&search=:search?&workerOffset=:workerOffset?&userOffset=:userOffset?`,
      ),

      ratings: get<Rating[]>()(`${applied}/rating`),
      feedback: get<FeedbackRequest[]>()(`${applied}/feedbackRequest`),
      askFeedback: post<FeedbackRequest[], { individuals: string[] }>()(`${applied}/feedbackRequest`, changes),
      /** What the user is asked for, in any of the company's postings. */
      tasks: get<FeedbackTask[]>()(`${company}/feedbackTask`),

      hireOptions: get<HireOptions>()(`${application}/hireOptions`),
      offers: get<Offer[]>()(offer),

      screening: get<Screening>()(`${applied}/bgScreen`),
      postBackgroundScreenRequest: post<Screening, { requestId: string }>()(
        `${company}/jobPosting/:jobPostId/application/:applicationId/bgScreen`,
        changes,
      ),
      getBackgroundOrderReportLink: get<{ url: string }>()(`${company}/bgScreen/reportLink/:orderId`),
      getBackgroundSingleSignOn: get<{ url: string }>()(`${company}/bgScreen/sso`),
      getClientIntegration: get<ClientIntegrations>()(`${company}/clientIntegrations`),
    },
    answers,
  ),
  ...restService(
    entry,
    {
      removeNote: del<unknown>()(`${applicant}/note/:noteId`, notes),
      hireActions: post<unknown, { actions: string[] }>()(`${application}/hireActions`, changes),
    },
    withoutAnswer,
  ),
};

/** `tooMany`: nothing is shown but the advice to search for something narrower. */
export interface Found {
  applications: Application[];
  total?: number;
  tooMany?: boolean;
}
const base = 'canman-service-remote';
export const searchService = restService(
  base,
  {
    applications: get<Found>()(
      `${company}/application/search?searchKeywords=:searchKeywords?&limit=:limit?&searchType=:searchType?&searchResumeSubTypes=:searchResumeSubtypes?`,
      { headers: { 'Content-Type': 'application/json' } },
    ),
  },
  { ...answers, headers: () => ({ VNDL_SSO_GUID: UserInfoHelper.helper.getUserInfo().guid }) },
);

export const schedulingService = {
  ...restService(base, { getScheduleRequests: get<SchedulingRequest[]>()(`${applicant}/scheduling`) }, answers),
  ...restService(
    base,
    { postScheduleRequest: post<unknown, Omit<SchedulingRequest, 'created'>>()(`${applicant}/scheduling`) },
    withoutAnswer,
  ),
  ...restService(
    base,
    {
      /** What the scheduler's element needs. */
      getSignedJwt: post<string, { tenantName: string; expiryHours: number }>()(`${company}/scheduling/jwt`),
    },
    { read: ({ data }) => tokenIn(data) },
  ),
};
/** A page to sign in, say, is none. */
function tokenIn(answer: unknown): string {
  if (typeof answer !== 'string' || !/^[^\s<>]+$/.test(answer)) throw new DataError('The service has not answered with a token.');
  return answer;
}
