import type { PipelineStage, PipelineTemplate } from '../records';

/**
 * A template to save. The page generates the IDs of new stages, so that a retry doesn't add them
 * twice.
 */
export type TemplateDraft = Pick<PipelineTemplate, 'name' | 'stages'>;
/** The stages of one posting, which stay the same when the template changes. */
export interface PostingStages {
  stages: PipelineStage[];
}

export interface Question {
  id: string;
  text: string;
  /** One of `questionTypes`. */
  type: string;
  /** The answers from which applicants choose, if the type needs them. */
  choices?: string[];
  isRequired?: boolean;
}
/** The questions for applicants. Saved answers keep the old text if a question changes. */
export interface Questionnaire {
  id: string;
  title: string;
  questions: Question[];
  /** Some services don't return it. */
  requestId?: string;
}
export type QuestionnaireDraft = Pick<Questionnaire, 'title' | 'questions'>;

/** The public page on which a company shows its jobs. */
export interface JobPortal {
  companyName: string;
  description?: string;
  /** The company's part of the page's address. It is unique. */
  urlName: string;
  /** Formatted like "#0a7d5b". */
  color?: string;
  /** The addresses of the images. Each ends with the image's ID. */
  logo?: string;
  photo?: string;
  url?: string;
}
export type JobPortalDraft = Pick<JobPortal, 'companyName' | 'description' | 'urlName' | 'color'>;
