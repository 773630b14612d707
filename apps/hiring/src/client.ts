import { answers, storedIn } from '@vandrel/framework/answers';
import { DataError } from '@vandrel/framework/errors';
import { del, get, post, put, restService, type ServiceOptions } from '@vandrel/framework/rest-service';
import type {
  Application,
  CandidateCount,
  FindemLink,
  HiringLocation,
  IndeedSettings,
  JobDraft,
  JobPosting,
  JobTargetJob,
  LinkedInSettings,
  Manager,
  PipelineTemplate,
} from './records';

/** Whoever shows job postings follows this. */
export const POSTINGS = 'vandrel.app.candidatemanagement.postings.changed';
const changes = { tells: POSTINGS };

const company = '/canman-rem/account/:caid';
const posting = `${company}/jobPosting/:jobPostId` as const;

const entry = 'tovlik.candidatemanagement.remote.url';

/** For what answers with the record as it is now, by its `key`: an empty answer has stored nothing. */
export const stored = (key: string): ServiceOptions => ({
  ...answers,
  read: (response) => storedIn(answers.read!(response) as Record<string, unknown>, key),
});

/** For what answers with the posting as it is now. Anything else would take the place of what somebody sees, or has typed. */
const aPosting: ServiceOptions = {
  ...answers,
  read(response) {
    const posting = answers.read!(response) as Partial<JobPosting>;
    if (!posting.id) throw new DataError('The service has not answered with a posting.');
    return posting;
  },
};

/** The company’s own hiring. */
export const hiringService = {
  ...restService(
    entry,
    {
      posting: get<JobPosting>()(posting),
      /** A draft: nobody outside sees it yet. Sent again with the same `requestId`, it is the same one. */
      add: post<JobPosting, JobDraft & { requestId: string }>()(`${company}/jobPosting`, changes),
      /** Refused with 409 where somebody else has saved it since that `version`. */
      save: put<JobPosting, JobDraft>()(posting, changes),
      publish: post<JobPosting, { boards: string[] }>()(`${posting}/publish`, changes),
      duplicate: post<JobPosting, { requestId: string }>()(`${posting}/duplicate`, changes),
    },
    aPosting,
  ),
  ...restService(
    entry,
    {
      postings: get<JobPosting[]>()(`${company}/jobPosting`),
      /** One board, after its publication has failed or while the job is published. */
      postToBoard: put<JobPosting, { selected: boolean }>()(`${posting}/boards/:boardId`, changes),
      close: post<JobPosting>()(`${posting}/close`, changes),
      remove: del<unknown>()(posting, changes),
      applications: get<Application[]>()(`${posting}/application`),
      counts: get<Record<string, CandidateCount>>()(`${company}/jobPosting/applicationCounts`),
      boardCounts: get<Record<string, number>>()(`${posting}/boardApplicationCounts`),
      locations: get<(Omit<HiringLocation, 'id'> & { locationId: string })[]>()(`${company}/locations`),
      templates: get<PipelineTemplate[]>()(`${company}/hiringPipelineTemplate`),
      questionnaires: get<{ id: string; title: string }[]>()(`${company}/questionnaire`),
      /** Who may look after a posting; who does stands in it. One that isn’t stored yet is called "new". */
      workflow: get<{ managers: Manager[]; questionnaireId?: string }>()(
        `${posting}/workflow?hiringPipelineTemplateId=:hiringPipelineTemplateId?`,
      ),
      indeed: get<IndeedSettings>()(`${company}/indeedSettings`),
      linkedIn: get<LinkedInSettings>()(`${company}/linkedInSettings`),
      saveLinkedIn: put<LinkedInSettings, { linkedInAccountId: string; linkedInAccountEmail: string }>()(`${company}/linkedInSettings`),
      jobTarget: get<JobTargetJob>()(`${posting}/jobTarget`),
      /** Refused with 409 where the company has no account yet, unless one is to be made. */
      advertise: post<JobTargetJob>()(`${posting}/jobTarget?forceCompanyCreation=:forceCompanyCreation?&isEasyApply=:isEasyApply?`),
      findem: get<FindemLink>()(`${company}/findem`),
      connectFindem: put<FindemLink>()(`${company}/findem?isFindemConnected=:isFindemConnected`),
      /** Refused with 409 where the company isn’t connected, unless that is to be ignored. */
      pushToFindem: post<JobPosting>()(`${posting}/findem?ignoreClientConnectionStatus=:ignoreClientConnectionStatus?`, changes),
    },
    answers,
  ),
};
