import {
  done,
  idsAsStrings,
  optionalRecord,
  record,
  storedRecord,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { POSTINGS_CHANGED } from '../client';
import type { PipelineTemplate } from '../records';
import type {
  JobPortal,
  JobPortalDraft,
  PostingStages,
  Questionnaire,
  QuestionnaireDraft,
  TemplateDraft,
} from './records';

export const HIRING_PREFERENCES_CHANGED = 'vandrel.app.candidatemanagement.preferences.changed';
const changes = { tells: HIRING_PREFERENCES_CHANGED };

const company = '/canman-rem/account/:caid';
const template = `${company}/hiringPipelineTemplate` as const;
const questionnaire = `${company}/questionnaire` as const;
const portal = `${company}/jobPortal` as const;

const entry = 'tovlik.candidatemanagement.remote.url';

/**
 * Loads and saves a company's hiring preferences. New records are sent with a `requestId`. A retry
 * sends the same ID, so that the record isn't saved twice. Requests return 422 with messages if the
 * input has errors. Each message has the name of its field in `entityKey`.
 */
export const preferencesService = restService(
  entry,
  {
    addTemplate: storedRecord(
      post<PipelineTemplate, TemplateDraft & { requestId: string }>()(template, changes),
    ),
    saveTemplate: optionalRecord(
      put<PipelineTemplate, TemplateDraft>()(`${template}/:templateId`, changes),
    ),
    /** Postings keep the stages that they have copied from the template. */
    removeTemplate: done(del()(`${template}/:templateId`, changes)),
    /** Returns 422 if candidates are in a stage that was deleted. */
    saveStages: done(
      put<unknown, PostingStages>()(`${company}/jobPosting/:jobPostId/stages`, {
        tells: POSTINGS_CHANGED,
      }),
    ),

    questionnaire: record(get<Questionnaire>()(`${questionnaire}/:questionnaireId`)),
    addQuestionnaire: record(
      post<Questionnaire, QuestionnaireDraft & { requestId: string }>()(questionnaire, changes),
    ),
    saveQuestionnaire: done(
      put<unknown, QuestionnaireDraft>()(`${questionnaire}/:questionnaireId`, changes),
    ),
    /** Postings with this questionnaire ask no questions after this. */
    removeQuestionnaire: done(del()(`${questionnaire}/:questionnaireId`, changes)),

    portal: record(get<JobPortal>()(portal)),
    savePortal: done(put<unknown, JobPortalDraft>()(portal, changes)),
    /**
     * The form has one file, named "file". `imageType` is one of `portalImageTypes`. Applicants see
     * the new image at once.
     */
    addImage: storedRecord(
      post<JobPortal, FormData>()(
        `${portal}/image/:imageType?existingImageId=:existingImageId?`,
        changes,
      ),
    ),
    removeImage: storedRecord(del<JobPortal>()(`${portal}/image/:imageType`, changes)),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
