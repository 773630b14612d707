import {
  type AnswerPage,
  done,
  idsAsStrings,
  inLanguage,
  mapAnswer,
  optionalRecord,
  page,
  record,
  recordWithEnvelope,
  rows,
  storedRecord,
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

/** Whoever shows applications follows this. */
export const CANDIDATES = 'vandrel.app.candidatemanagement.candidates.changed';
const changes = { tells: CANDIDATES };
/** Whoever shows the notes on somebody follows this. */
export const CANDIDATE_NOTES_CHANGED = 'vandrel.app.candidatemanagement.notes.changed';
const notes = { tells: CANDIDATE_NOTES_CHANGED };

const company = '/canman-rem/account/:caid';
const applicant = `${company}/applicant/:applicantId` as const;
const application = `${company}/application/:applicationId` as const;
const applied = `${company}/jobPosting/:jobPostId/applicant/:applicantId` as const;
const offer = `${application}/offer` as const;
const asFile = { responseType: 'blob' } as const;
/** The search and the schedule want to read this of calls without a body, too. */
const asJson = { headers: { 'Content-Type': 'application/json' } };

const entry = 'tovlik.candidatemanagement.remote.url';

/** What is entered anew carries a `requestId`: sent again with the same one, it is there once. */
export const candidateService = restService(
  entry,
  {
    candidate: record(get<Candidate>()(applied)),
    /** A field that is left out stays as it is, or was empty. */
    correct: done(put<unknown, Partial<PersonalInfo>>()(`${applicant}/personalInfo`, changes)),
    /** `status`: the name of a stage of the posting. Whoever is turned down, here or by `hireActions`, can’t accept an offer any more. */
    changeStatus: storedRecord(put<JobApplication, { status: string; jobPostId: string }>()(`${applicant}/status`, changes)),
    /** The application alone. Who is hired is added to that company's people by the people service, under the same `applicationId`. */
    hire: storedRecord(post<unknown, { worker: HireRequest }>()(`${application}/hire`, changes)),
    hireOptions: recordWithEnvelope(get<HireOptions>()(`${application}/hireOptions`)),
    hireActions: done(post<unknown, { actions: string[] }>()(`${application}/hireActions`, changes)),

    resume: get<Blob>()(`${applied}/resume`, asFile),
    coverLetter: get<Blob>()(`${applied}/coverLetter`, asFile),
    document: get<Blob>()(`${applicant}/document/:documentId`, asFile),
    /** One file, called "file". One that carries a virus is refused as everywhere. */
    addDocument: storedRecord(post<unknown, FormData>()(`${applicant}/document?requestId=:requestId`, changes)),

    /** Services leave out lists of nobody and nothing. */
    notes: mapAnswer(rows(get<Partial<Note>>()(`${applicant}/note`)), (all) =>
      all.map((one) => ({ visibleTo: [], replies: [], ...one }) as Note),
    ),
    addNote: storedRecord(post<Note, NoteDraft & { requestId: string }>()(`${applicant}/note`, notes)),
    saveNote: optionalRecord(put<Note, NoteDraft>()(`${applicant}/note/:noteId`, notes)),
    removeNote: done(del()(`${applicant}/note/:noteId`, notes)),
    reply: storedRecord(post<unknown, { text: string; requestId: string }>()(`${applicant}/note/:noteId/reply`, notes)),
    /** Who may read a note, or be asked. The next page begins where this one says. */
    individuals: recordWithEnvelope(
      get<{ users: Individual[]; total: number; workerOffset: number; userOffset: number }>()(
        `${applicant}/eligibleUsers?limit=:limit?&search=:search?&workerOffset=:workerOffset?&userOffset=:userOffset?`,
      ),
    ),

    ratings: rows(get<Rating>()(`${applied}/rating`)),
    /** One of each user: a second one takes the place of the first. */
    rate: done(post<unknown, RatingDraft>()(`${applied}/rating`, changes)),
    feedback: rows(get<FeedbackRequest>()(`${applied}/feedbackRequest`)),
    askFeedback: storedRecord(post<unknown, { individuals: string[] }>()(`${applied}/feedbackRequest`, changes)),
    /** What the user is asked for, in any of the company's postings. */
    tasks: rows(get<FeedbackTask>()(`${company}/feedbackTask`)),

    offers: rows(get<Offer>()(offer)),
    /** Goes out at once: the applicant answers on a page of their own. */
    sendOffer: storedRecord(post<Offer, OfferDraft & { requestId: string }>()(offer, changes)),
    withdrawOffer: storedRecord(post<unknown>()(`${offer}/:offerId/withdraw`, changes)),

    screenings: rows(get<ScreeningOrder>()(`${applied}/bgScreen`), 'orders'),
    postBackgroundScreenRequest: storedRecord(
      post<unknown, { requestId: string }>()(`${company}/jobPosting/:jobPostId/application/:applicationId/bgScreen`, changes),
    ),
    getBackgroundOrderReportLink: record(get<{ url: string }>()(`${company}/bgScreen/reportLink/:orderId`)),
    getBackgroundSingleSignOn: record(get<{ url: string }>()(`${company}/bgScreen/sso`)),
    getClientIntegration: recordWithEnvelope(get<ClientIntegrations>()(`${company}/clientIntegrations`)),
  },
  { ...inLanguage, ...idsAsStrings },
);

/** `tooMany`: nothing is shown but the advice to search for something narrower. */
export interface FoundApplications {
  applications: JobApplication[];
  total?: number;
  tooMany?: boolean;
}
type Listed = Partial<FoundApplications> | JobApplication;
/** `{ applications }`, or the list itself. */
const foundIn = ({ rows, envelope }: AnswerPage<Listed>): FoundApplications => ({
  applications: rows.flatMap((one) => ('applicantId' in one ? one : (one.applications ?? []))),
  tooMany: [envelope, ...rows].some((one) => 'tooMany' in one && one.tooMany === true),
});
const base = 'canman-service-remote';
export const searchService = restService(
  base,
  {
    applications: mapAnswer(
      page(
        get<Listed>()(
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
  base,
  {
    getScheduleRequests: rows(get<SchedulingRequest>()(`${applicant}/scheduling`, asJson)),
    postScheduleRequest: storedRecord(post<unknown, Omit<SchedulingRequest, 'created'>>()(`${applicant}/scheduling`)),
    /** What the scheduler's element needs. */
    getSignedJwt: record(post<string, { tenantName: string; expiryHours: number }>()(`${company}/scheduling/jwt`)),
  },
  { ...inLanguage, ...idsAsStrings },
);
