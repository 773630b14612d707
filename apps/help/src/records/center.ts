import type { Day } from '@vandrel/core/day';
import type { helpTopics, hrQuestionCategories } from './codes';

// The help center. All addresses begin with /helpcenter-rem. Those of articles answer before the sign-in, too, with what helps there.
// Its texts come in the language of the header `accept-language`.

/** GET /helpcenter-rem/categories answers these, in their order. */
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

/** GET /helpcenter-rem/articles?search=:search answers these, the best first. Where nothing fits, the list is empty. */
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
/** GET /helpcenter-rem/articles/:id; 404 where there is none, and 401 where it takes a session. */
export interface HelpArticle extends ArticleSummary {
  /** Markup of others: headings from h3 down, paragraphs, lists, tables, and links. "#?app=…" in a link is a place in the portal. */
  body?: string;
  /** Not every service says so. */
  changedOn?: Day;
  /** Of a video at the outside video service. */
  mediaId?: string;
}
/** GET /helpcenter-rem/guides/:id, with its articles in the order in which they are read. */
export interface HelpGuide {
  id: string;
  title?: string;
  articles?: HelpArticle[];
}

/** POST /helpcenter-rem/hrquestions answers an `HrQuestionAnswer`. */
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

/** GET /helpcenter-rem/salesrepresentative?userguid=:userGuid&warid=:warId, or an empty record. */
export interface SalesRepresentative {
  firstName: string;
  lastName: string;
  phoneNbr: string;
  phoneExt?: string;
  email: string;
}
/**
 * GET /helpcenter-rem/payrollspecialist?clientid=:clientId, with the company's `clientId` on the platform CA. The help center adds `hcmsgmt`, the market
 * segment that GET /landingaux-rem/client/:ceid/segment/hcm answers, as a text or as `segment`; the contacts beside the page add `userguid`.
 */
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
/** GET /helpcenter-rem/supportcontacts?caid=:caid&userguid=:userGuid, for what the company has: retirement, health and benefits. */
export interface SupportContact {
  product?: 'RETIREMENT' | 'HEALTH_AND_BENEFITS';
  /** Of a person or a team. */
  name?: string;
  phone?: string;
  email?: string;
}
