import type { PipelineStage, PipelineTemplate } from '../records';

/** What a template is made of. The page names new stages itself, so that one sent twice is there once. */
export type TemplateDraft = Pick<PipelineTemplate, 'name' | 'stages'>;
/** The stages of one posting, which keeps them when its template changes. */
export interface PostingStages {
  stages: PipelineStage[];
}

export interface Question {
  id: string;
  text: string;
  /** One of `questionTypes`. */
  type: string;
  /** To choose from, where the type asks for that. */
  choices?: string[];
  isRequired?: boolean;
}
/** What applicants are asked. Answers keep the words of their question when it changes. */
export interface Questionnaire {
  id: string;
  title: string;
  questions: Question[];
  /** Not every service knows it. */
  requestId?: string;
}
export type QuestionnaireDraft = Pick<Questionnaire, 'title' | 'questions'>;

/** The page on which a company shows its jobs. */
export interface JobPortal {
  companyName: string;
  description?: string;
  /** Its part of the page’s address, which no other company has. */
  urlName: string;
  /** "#0a7d5b". */
  color?: string;
  /** Addresses of the pictures, which end with their ids. */
  logo?: string;
  photo?: string;
  url?: string;
}
export type JobPortalDraft = Pick<JobPortal, 'companyName' | 'description' | 'urlName' | 'color'>;
