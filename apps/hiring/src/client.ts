import { done, idsAsStrings, inLanguage, mapAnswer, optionalRecord, record, recordWithEnvelope, rows } from '@vandrel/framework/answers';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import type {
  CandidateCount,
  FindemConnection,
  HiringLocation,
  HiringManager,
  IndeedSettings,
  JobApplication,
  JobDraft,
  JobPosting,
  JobTargetJob,
  LinkedInSettings,
  PipelineTemplate,
} from './records';

/** Whoever shows job postings follows this. */
export const POSTINGS_CHANGED = 'vandrel.app.candidatemanagement.postings.changed';
const changes = { tells: POSTINGS_CHANGED };

const company = '/canman-rem/account/:caid';
const posting = `${company}/jobPosting/:jobPostId` as const;

const entry = 'tovlik.candidatemanagement.remote.url';

const options = { ...inLanguage, ...idsAsStrings };

const remote = restService(
  entry,
  {
    posting: record(get<JobPosting>()(posting)),
    postings: rows(get<JobPosting>()(`${company}/jobPosting`)),
    /** A draft: nobody outside sees it yet. Sent again with the same `requestId`, it is the same one. */
    add: record(post<JobPosting, JobDraft & { requestId: string }>()(`${company}/jobPosting`, changes)),
    save: optionalRecord(put<JobPosting, JobDraft>()(posting, changes)),
    publish: optionalRecord(post<JobPosting, { boards: string[] }>()(`${posting}/publish`, changes)),
    duplicate: record(post<JobPosting, { requestId: string }>()(`${posting}/duplicate`, changes)),
    /** One board, after its publication has failed or while the job is published. */
    postToBoard: done(put<unknown, { selected: boolean }>()(`${posting}/boards/:boardId`, changes)),
    close: done(post()(`${posting}/close`, changes)),
    remove: done(del()(posting, changes)),
    applications: rows(get<JobApplication>()(`${posting}/application`)),
    counts: mapAnswer(
      optionalRecord(get<Record<string, CandidateCount>>()(`${company}/jobPosting/applicationCounts`)),
      (found = {}) => found,
    ),
    boardCounts: mapAnswer(optionalRecord(get<Record<string, number>>()(`${posting}/boardApplicationCounts`)), (found = {}) => found),
    locations: rows(get<Omit<HiringLocation, 'id'> & { locationId: string }>()(`${company}/locations`)),
    templates: rows(get<PipelineTemplate>()(`${company}/hiringPipelineTemplate`)),
    questionnaires: rows(get<{ id: string; title: string }>()(`${company}/questionnaire`)),
    /** Who may look after a posting; who does stands in it. One that isn’t stored yet is called "new". */
    managers: rows(get<HiringManager>()(`${posting}/workflow?hiringPipelineTemplateId=:hiringPipelineTemplateId?`), 'managers'),
    jobTarget: recordWithEnvelope(get<JobTargetJob>()(`${posting}/jobTarget`)),
    /** Refused with 409 where the company has no account yet, unless one is to be made. */
    advertise: done(post()(`${posting}/jobTarget?forceCompanyCreation=:forceCompanyCreation?&isEasyApply=:isEasyApply?`)),
    findem: recordWithEnvelope(get<FindemConnection>()(`${company}/findem`)),
    connectFindem: done(put()(`${company}/findem?isFindemConnected=:isFindemConnected`)),
    /** Refused with 409 where the company isn’t connected, unless that is to be ignored. */
    pushToFindem: done(post()(`${posting}/findem?ignoreClientConnectionStatus=:ignoreClientConnectionStatus?`, changes)),
  },
  options,
);
/** Here a number is no account. */
const accounts = restService(
  entry,
  {
    indeed: recordWithEnvelope(get<IndeedSettings>()(`${company}/indeedSettings`)),
    linkedIn: recordWithEnvelope(get<LinkedInSettings>()(`${company}/linkedInSettings`)),
    saveLinkedIn: done(put<unknown, { linkedInAccountId: string; linkedInAccountEmail: string }>()(`${company}/linkedInSettings`)),
  },
  inLanguage,
);

interface At {
  caid: string;
  jobPostId: string;
}
/** As it is now: the answer to a change may say no more than that it is done, or its id. */
const whole = async (at: At, answer?: JobPosting): Promise<JobPosting> => (answer?.details ? answer : remote.posting(at));
/** The company’s own hiring. */
export const hiringService = {
  ...remote,
  ...accounts,
  /** Resolves with the posting as it is now. */
  save: async (at: At, draft: JobDraft): Promise<JobPosting> => whole(at, await remote.save(at, draft)),
  publish: async (at: At, boards: { boards: string[] }): Promise<JobPosting> => whole(at, await remote.publish(at, boards)),
};
