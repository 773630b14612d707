import { withoutAnswer } from '@vandrel/framework/answers';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { POSTINGS, stored } from '../client';
import type { JobPosting, PipelineTemplate } from '../records';
import type { JobPortal, JobPortalDraft, PostingStages, Questionnaire, QuestionnaireDraft, TemplateDraft } from './records';

/** Whoever shows how the company hires follows this. */
export const HIRING_PREFERENCES = 'vandrel.app.candidatemanagement.preferences.changed';
const changes = { tells: HIRING_PREFERENCES };

const company = '/canman-rem/account/:caid';
const template = `${company}/hiringPipelineTemplate` as const;
const questionnaire = `${company}/questionnaire` as const;
const portal = `${company}/jobPortal` as const;

const entry = 'tovlik.candidatemanagement.remote.url';

/**
 * How a company hires. What is entered anew carries a `requestId`: sent again with the same one, it is there once. Refused with 409 where
 * somebody else has saved since that `version`, with 422 and messages where something is wrong with a field (`entityKey`).
 */
export const preferencesService = {
  ...restService(
    entry,
    {
      addTemplate: post<PipelineTemplate, TemplateDraft & { requestId: string }>()(template, changes),
      saveTemplate: put<PipelineTemplate, TemplateDraft>()(`${template}/:templateId`, changes),
      /** 422 where candidates stand in a stage that is gone. */
      saveStages: put<JobPosting, PostingStages>()(`${company}/jobPosting/:jobPostId/stages`, { tells: POSTINGS }),

      questionnaire: get<Questionnaire>()(`${questionnaire}/:questionnaireId`),
      addQuestionnaire: post<Questionnaire, QuestionnaireDraft & { requestId: string }>()(questionnaire, changes),
      saveQuestionnaire: put<Questionnaire, QuestionnaireDraft>()(`${questionnaire}/:questionnaireId`, changes),
    },
    stored('id'),
  ),
  ...restService(
    entry,
    {
      portal: get<JobPortal>()(portal),
      savePortal: put<JobPortal, JobPortalDraft>()(portal, changes),
      /** One file, called "file". `type`: one of `portalImages`. Applicants see it at once. */
      addImage: post<JobPortal, FormData>()(`${portal}/image/:type`, changes),
      removeImage: del<JobPortal>()(`${portal}/image/:type`, changes),
    },
    stored('urlName'),
  ),
  ...restService(
    entry,
    {
      /** Postings keep the stages that they have copied. */
      removeTemplate: del<unknown>()(`${template}/:templateId`, changes),
      /** Postings that use it ask nothing from then on. */
      removeQuestionnaire: del<unknown>()(`${questionnaire}/:questionnaireId`, changes),
    },
    withoutAnswer,
  ),
};
