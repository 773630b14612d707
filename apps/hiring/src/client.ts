import {
  done,
  idsAsStrings,
  mapAnswer,
  optionalRecord,
  record,
  recordWithEnvelope,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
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

export const POSTINGS_CHANGED = 'vandrel.app.candidatemanagement.postings.changed';
const changesPostings = { tells: POSTINGS_CHANGED };

const company = '/canman-rem/account/:caid';
const posting = `${company}/jobPosting/:jobPostId` as const;

const entry = 'tovlik.candidatemanagement.remote.url';

const options = { ...textsInUserLanguage, ...idsAsStrings };

const remote = restService(
  entry,
  {
    posting: record(get<JobPosting>()(posting)),
    postings: rows(get<JobPosting>()(`${company}/jobPosting`)),
    /**
     * Saves a new draft, which isn't public yet. A retry with the same `requestId` doesn't create a
     * second one.
     */
    add: record(
      post<JobPosting, JobDraft & { requestId: string }>()(
        `${company}/jobPosting`,
        changesPostings,
      ),
    ),
    save: optionalRecord(put<JobPosting, JobDraft>()(posting, changesPostings)),
    publish: optionalRecord(
      post<JobPosting, { boards: string[] }>()(`${posting}/publish`, changesPostings),
    ),
    duplicate: record(
      post<JobPosting, { requestId: string }>()(`${posting}/duplicate`, changesPostings),
    ),
    /** Changes a single board: to retry after an error, or while the job is published. */
    postToBoard: done(
      put<unknown, { selected: boolean }>()(`${posting}/boards/:boardId`, changesPostings),
    ),
    close: done(post()(`${posting}/close`, changesPostings)),
    remove: done(del()(posting, changesPostings)),
    applications: rows(get<JobApplication>()(`${posting}/application`)),
    counts: mapAnswer(
      optionalRecord(
        get<Record<string, CandidateCount>>()(`${company}/jobPosting/applicationCounts`),
      ),
      (counts = {}) => counts,
    ),
    boardCounts: mapAnswer(
      optionalRecord(get<Record<string, number>>()(`${posting}/boardApplicationCounts`)),
      (counts = {}) => counts,
    ),
    locations: rows(
      get<Omit<HiringLocation, 'id'> & { locationId: string }>()(`${company}/locations`),
    ),
    templates: rows(get<PipelineTemplate>()(`${company}/hiringPipelineTemplate`)),
    questionnaires: rows(get<{ id: string; title: string }>()(`${company}/questionnaire`)),
    /**
     * Returns everyone who can manage a posting. The current managers are in the posting itself.
     * Use the ID "new" for a posting that isn't saved yet.
     */
    managers: rows(
      get<HiringManager>()(
        `${posting}/workflow?hiringPipelineTemplateId=:hiringPipelineTemplateId?`,
      ),
      'managers',
    ),
    jobTarget: recordWithEnvelope(get<JobTargetJob>()(`${posting}/jobTarget`)),
    /** Returns 409 if the company has no account yet, unless `forceCompanyCreation` is set. */
    advertise: done(
      post()(
        `${posting}/jobTarget?forceCompanyCreation=:forceCompanyCreation?&isEasyApply=:isEasyApply?`,
      ),
    ),
    findem: recordWithEnvelope(get<FindemConnection>()(`${company}/findem`)),
    connectFindem: done(put()(`${company}/findem?isFindemConnected=:isFindemConnected`)),
    /** Returns 409 if the company isn't connected, unless `ignoreClientConnectionStatus` is set. */
    pushToFindem: done(
      post()(
        `${posting}/findem?ignoreClientConnectionStatus=:ignoreClientConnectionStatus?`,
        changesPostings,
      ),
    ),
  },
  options,
);
/** These services don't use `idsAsStrings`, because a number isn't a valid account ID here. */
const accounts = restService(
  entry,
  {
    indeed: recordWithEnvelope(get<IndeedSettings>()(`${company}/indeedSettings`)),
    linkedIn: recordWithEnvelope(get<LinkedInSettings>()(`${company}/linkedInSettings`)),
    saveLinkedIn: done(
      put<unknown, { linkedInAccountId: string; linkedInAccountEmail: string }>()(
        `${company}/linkedInSettings`,
      ),
    ),
  },
  textsInUserLanguage,
);

interface PostingKey {
  caid: string;
  jobPostId: string;
}
/** Returns the current posting. The response to a change may be empty or contain only the ID. */
const completePosting = async (key: PostingKey, answer?: JobPosting): Promise<JobPosting> =>
  answer?.details ? answer : remote.posting(key);

export const hiringService = {
  ...remote,
  ...accounts,
  /** Returns the posting as it is after the change. */
  async save(key: PostingKey, draft: JobDraft): Promise<JobPosting> {
    const answer = await remote.save(key, draft);
    return completePosting(key, answer);
  },
  async publish(key: PostingKey, boards: { boards: string[] }): Promise<JobPosting> {
    const answer = await remote.publish(key, boards);
    return completePosting(key, answer);
  },
};
