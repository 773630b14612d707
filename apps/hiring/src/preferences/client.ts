import { done, idsAsStrings, inLanguage, optionalRecord, record, storedRecord } from '@vandrel/framework/answers';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { POSTINGS_CHANGED } from '../client';
import type { PipelineTemplate } from '../records';
import type { JobPortal, JobPortalDraft, PostingStages, Questionnaire, QuestionnaireDraft, TemplateDraft } from './records';

/** Whoever shows how the company hires follows this. */
export const HIRING_PREFERENCES_CHANGED = 'vandrel.app.candidatemanagement.preferences.changed';
const changes = { tells: HIRING_PREFERENCES_CHANGED };

const company = '/canman-rem/account/:caid';
const template = `${company}/hiringPipelineTemplate` as const;
const questionnaire = `${company}/questionnaire` as const;
const portal = `${company}/jobPortal` as const;

const entry = 'tovlik.candidatemanagement.remote.url';

/**
 * How a company hires. What is entered anew carries a `requestId`: sent again with the same one, it is there once. Refused with 422 and
 * messages where something is wrong with a field (`entityKey`).
 */
export const preferencesService = restService(
  entry,
  {
    addTemplate: storedRecord(post<PipelineTemplate, TemplateDraft & { requestId: string }>()(template, changes)),
    saveTemplate: optionalRecord(put<PipelineTemplate, TemplateDraft>()(`${template}/:templateId`, changes)),
    /** Postings keep the stages that they have copied. */
    removeTemplate: done(del()(`${template}/:templateId`, changes)),
    /** 422 where candidates stand in a stage that is gone. */
    saveStages: done(put<unknown, PostingStages>()(`${company}/jobPosting/:jobPostId/stages`, { tells: POSTINGS_CHANGED })),

    questionnaire: record(get<Questionnaire>()(`${questionnaire}/:questionnaireId`)),
    addQuestionnaire: record(post<Questionnaire, QuestionnaireDraft & { requestId: string }>()(questionnaire, changes)),
    saveQuestionnaire: done(put<unknown, QuestionnaireDraft>()(`${questionnaire}/:questionnaireId`, changes)),
    /** Postings that use it ask nothing from then on. */
    removeQuestionnaire: done(del()(`${questionnaire}/:questionnaireId`, changes)),

    portal: record(get<JobPortal>()(portal)),
    savePortal: done(put<unknown, JobPortalDraft>()(portal, changes)),
    /** One file, called "file". `imageType`: one of `portalImageTypes`. Applicants see it at once. */
    addImage: storedRecord(post<JobPortal, FormData>()(`${portal}/image/:imageType?existingImageId=:existingImageId?`, changes)),
    removeImage: storedRecord(del<JobPortal>()(`${portal}/image/:imageType`, changes)),
  },
  { ...inLanguage, ...idsAsStrings },
);
