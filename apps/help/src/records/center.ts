import type { Day } from '@vandrel/core/day';
import type { helpTopics, hrQuestionCategories } from './codes';

export interface HelpCategory {
  id: HelpTopic;
  name?: string;
  /** The last part of the icon's name. "payroll" stands for `quon-g-app-glyph-payroll`. */
  icon?: string;
  /** In display order. The articles of a guide stand together. */
  articles?: ArticleSummary[];
}
export type HelpTopic = (typeof helpTopics)[number];

export interface ArticleSummary {
  id: string;
  title?: string;
  /** One sentence of plain text. Some services don't send it. */
  summary?: string;
  topic?: HelpTopic;
  topicDisplayName?: string;
  /** The users that the article is for, by their mode. Missing if it is for everybody. */
  userTypes?: ('admin' | 'employee')[];
  /** The guide that contains the article. */
  guideId?: string;
}
export interface HelpArticle extends ArticleSummary {
  /**
   * HTML from the service: headings from h3 down, paragraphs, lists, tables and links. A link to
   * "#?app=…" opens a place in the portal.
   */
  body?: string;
  /** Some services don't send it. */
  changedOn?: Day;
  /** The id of a video at the external video service. */
  mediaId?: string;
}
export interface HelpGuide {
  id: string;
  title?: string;
  /** In reading order. */
  articles?: HelpArticle[];
}

export interface HrQuestion {
  caid: string;
  category: (typeof hrQuestionCategories)[number];
  /** At least `shortestHrQuestion` characters long. */
  question: string;
  /** Chosen by the client. A second request with the same id doesn't send the question again. */
  requestId: string;
}
export interface HrQuestionAnswer {
  /** 200 means that the question was accepted. */
  statusCode: number;
}

export interface SalesRepresentative {
  firstName: string;
  lastName: string;
  phoneNbr: string;
  phoneExt?: string;
  email: string;
}
export interface PayrollSpecialists {
  payrollSpecialistInfo?: PayrollSpecialist[];
}
export interface PayrollSpecialist {
  /** The `clientId` of the company. */
  cltAcctNbr: string;
  showPayrollSupportInfo?: boolean;
  title?: string;
  firstName?: string;
  lastName?: string;
  branchNbr?: string;
  phoneAreaCode?: string;
  phoneNbr?: string;
  phoneExt?: string;
  email?: string;
}
/** A person or team that supports one of the company's products. */
export interface SupportContact {
  product?: 'RETIREMENT' | 'HEALTH_AND_BENEFITS';
  name?: string;
  phone?: string;
  email?: string;
}
