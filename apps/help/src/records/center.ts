import type { Day } from '@vandrel/core/day';
import type { helpTopics, hrQuestionCategories } from './codes';

export interface HelpCategory {
  /** The topic of its articles. */
  id: HelpTopic;
  name?: string;
  /** The end of an application glyph's name: "payroll" is `quon-g-app-glyph-payroll`. */
  icon?: string;
  /** In their order; those of a guide stand together. */
  articles?: ArticleSummary[];
}
export type HelpTopic = (typeof helpTopics)[number];

export interface ArticleSummary {
  id: string;
  title?: string;
  /** A sentence of plain text. Not every service has one. */
  summary?: string;
  topic?: HelpTopic;
  topicDisplayName?: string;
  /** Whom it is for: modes of the portal. */
  userTypes?: ('admin' | 'employee')[];
  /** Of the guide that it is a part of. */
  guideId?: string;
}
export interface HelpArticle extends ArticleSummary {
  /** Markup of others: headings from h3 down, paragraphs, lists, tables, and links. "#?app=…" in a link is a place in the portal. */
  body?: string;
  /** Not every service says so. */
  changedOn?: Day;
  /** Of a video at the outside video service. */
  mediaId?: string;
}
export interface HelpGuide {
  id: string;
  title?: string;
  /** In the order in which they are read. */
  articles?: HelpArticle[];
}

export interface HrQuestion {
  caid: string;
  category: (typeof hrQuestionCategories)[number];
  /** Of at least `shortestHrQuestion` characters. */
  question: string;
  /** The sender's own id of it: sent again, it comes once. */
  requestId: string;
}
export interface HrQuestionAnswer {
  /** 200: the question has been taken. */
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
  /** The company's `clientId`. */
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
/** Whom to ask about one of the company’s products. */
export interface SupportContact {
  product?: 'RETIREMENT' | 'HEALTH_AND_BENEFITS';
  /** Of a person or a team. */
  name?: string;
  phone?: string;
  email?: string;
}
