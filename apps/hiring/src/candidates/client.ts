import { dayOf } from '@vandrel/core/day';
import {
  type AnswerPage,
  done,
  idsAsStrings,
  mapAnswer,
  optionalRecord,
  page,
  record,
  recordWithEnvelope,
  rows,
  storedRecord,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { userInfo } from '@vandrel/framework/user';
import type { JobApplication } from '../records';
import type {
  Candidate,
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
  ScreeningOrder,
} from './records';

/** The event that applications have changed. */
export const CANDIDATES_CHANGED = 'vandrel.app.candidatemanagement.candidates.changed';
const changesCandidates = { tells: CANDIDATES_CHANGED };
export const CANDIDATE_NOTES_CHANGED = 'vandrel.app.candidatemanagement.notes.changed';
const changesNotes = { tells: CANDIDATE_NOTES_CHANGED };

const company = '/canman-rem/account/:caid';
const applicant = `${company}/applicant/:applicantId` as const;
const application = `${company}/application/:applicationId` as const;
const applicantOfJob = `${company}/jobPosting/:jobPostId/applicant/:applicantId` as const;
const offer = `${application}/offer` as const;
const asFile = { responseType: 'blob' } as const;
/**
 * The services for the search and the scheduler need this header even in requests without a body.
 */
const asJson = { headers: { 'Content-Type': 'application/json' } };

const candidateServiceAddress = 'tovlik.candidatemanagement.remote.url';

/** Some services send amounts as numbers, and days as their midnight in UTC. */
const readOffer = ({ salary, startDate, answerBy, ...offer }: Offer): Offer => ({
  ...offer,
  startDate: dayOf(startDate, 'UTC'),
  ...(answerBy && { answerBy: dayOf(answerBy, 'UTC') }),
  ...(salary?.minimumPay && { salary: { ...salary, minimumPay: `${salary.minimumPay}` } }),
});

/**
 * New records are sent with a `requestId`. A retry sends the same ID, so that the record isn't
 * saved twice.
 */
export const candidateService = restService(
  candidateServiceAddress,
  {
    candidate: record(get<Candidate>()(applicantOfJob)),
    /** Missing fields stay unchanged. */
    correct: done(
      put<unknown, Partial<PersonalInfo>>()(`${applicant}/personalInfo`, changesCandidates),
    ),
    /**
     * `status` is the name of one of the posting's stages. If a candidate is rejected, here or by
     * `hireActions`, they can't accept offers any more.
     */
    changeStatus: storedRecord(
      put<JobApplication, { status: string; jobPostId: string }>()(
        `${applicant}/status`,
        changesCandidates,
      ),
    ),
    /**
     * Marks the application as hired. The people service then adds the employee, and gets the same
     * `applicationId`.
     */
    hire: storedRecord(
      post<unknown, { worker: HireRequest }>()(`${application}/hire`, changesCandidates),
    ),
    hireOptions: recordWithEnvelope(get<HireOptions>()(`${application}/hireOptions`)),
    hireActions: done(
      post<unknown, { actions: string[] }>()(`${application}/hireActions`, changesCandidates),
    ),

    resume: get<Blob>()(`${applicantOfJob}/resume`, asFile),
    coverLetter: get<Blob>()(`${applicantOfJob}/coverLetter`, asFile),
    document: get<Blob>()(`${applicant}/document/:documentId`, asFile),
    /** The form has one file, named "file". Files with a virus are refused. */
    addDocument: storedRecord(
      post<unknown, FormData>()(`${applicant}/document?requestId=:requestId`, changesCandidates),
    ),

    /** Adds empty lists, because services leave them out. */
    notes: mapAnswer(rows(get<Partial<Note>>()(`${applicant}/note`)), (allNotes) =>
      allNotes.map((note) => ({ visibleTo: [], replies: [], ...note }) as Note),
    ),
    addNote: storedRecord(
      post<Note, NoteDraft & { requestId: string }>()(`${applicant}/note`, changesNotes),
    ),
    saveNote: optionalRecord(put<Note, NoteDraft>()(`${applicant}/note/:noteId`, changesNotes)),
    removeNote: done(del()(`${applicant}/note/:noteId`, changesNotes)),
    reply: storedRecord(
      post<unknown, { text: string; requestId: string }>()(
        `${applicant}/note/:noteId/reply`,
        changesNotes,
      ),
    ),
    /**
     * Returns the colleagues who can read a note or give feedback. The offsets in the response are
     * for the request of the next page.
     */
    individuals: recordWithEnvelope(
      get<{ users: Individual[]; total: number; workerOffset: number; userOffset: number }>()(
        `${applicant}/eligibleUsers?limit=:limit?&search=:search?&workerOffset=:workerOffset?&userOffset=:userOffset?`,
      ),
    ),

    ratings: rows(get<Rating>()(`${applicantOfJob}/rating`)),
    /** Each user has one rating. A new one replaces it. */
    rate: done(post<unknown, RatingDraft>()(`${applicantOfJob}/rating`, changesCandidates)),
    feedback: rows(get<FeedbackRequest>()(`${applicantOfJob}/feedbackRequest`)),
    askFeedback: storedRecord(
      post<unknown, { individuals: string[] }>()(
        `${applicantOfJob}/feedbackRequest`,
        changesCandidates,
      ),
    ),
    /** Returns the user's feedback tasks in all postings of the company. */
    tasks: rows(get<FeedbackTask>()(`${company}/feedbackTask`)),

    offers: mapAnswer(rows(get<Offer>()(offer)), (allOffers) => allOffers.map(readOffer)),
    /** Sends the offer at once. The applicant answers on a separate page. */
    sendOffer: storedRecord(
      post<Offer, OfferDraft & { requestId: string }>()(offer, changesCandidates),
    ),
    withdrawOffer: storedRecord(post<unknown>()(`${offer}/:offerId/withdraw`, changesCandidates)),

    screenings: rows(get<ScreeningOrder>()(`${applicantOfJob}/bgScreen`), 'orders'),
    postBackgroundScreenRequest: storedRecord(
      post<unknown, { requestId: string }>()(
        `${company}/jobPosting/:jobPostId/application/:applicationId/bgScreen`,
        changesCandidates,
      ),
    ),
    getBackgroundOrderReportLink: record(
      get<{ url: string }>()(`${company}/bgScreen/reportLink/:orderId`),
    ),
    getBackgroundSingleSignOn: record(get<{ url: string }>()(`${company}/bgScreen/sso`)),
    getClientIntegration: recordWithEnvelope(
      get<ClientIntegrations>()(`${company}/clientIntegrations`),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);

/** With `tooMany`, the list is empty, and users are asked to search for something more specific. */
export interface FoundApplications {
  applications: JobApplication[];
  total?: number;
  tooMany?: boolean;
}
type SearchAnswerRow = Partial<FoundApplications> | JobApplication;
/** Services return either `{ applications }` or only the list. */
const foundIn = ({ rows, envelope }: AnswerPage<SearchAnswerRow>): FoundApplications => ({
  applications: rows.flatMap((row) => ('applicantId' in row ? row : (row.applications ?? []))),
  tooMany: [envelope, ...rows].some((row) => 'tooMany' in row && row.tooMany === true),
});
const searchServiceAddress = 'canman-service-remote';
export const searchService = restService(
  searchServiceAddress,
  {
    applications: mapAnswer(
      page(
        get<SearchAnswerRow>()(
          `${company}/application/search?searchKeywords=:searchKeywords?&limit=:limit?&searchType=:searchType?&searchResumeSubTypes=:searchResumeSubtypes?`,
          asJson,
        ),
      ),
      foundIn,
    ),
  },
  { ...idsAsStrings, headers: () => ({ VNDL_SSO_GUID: userInfo().guid }) },
);

export const schedulingService = restService(
  searchServiceAddress,
  {
    getScheduleRequests: rows(get<SchedulingRequest>()(`${applicant}/scheduling`, asJson)),
    postScheduleRequest: storedRecord(
      post<unknown, Omit<SchedulingRequest, 'created'>>()(`${applicant}/scheduling`),
    ),
    /** Returns the token for the scheduler's element. */
    getSignedJwt: record(
      post<string, { tenantName: string; expiryHours: number }>()(`${company}/scheduling/jwt`),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
