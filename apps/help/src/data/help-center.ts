import { idsAsStrings, inLanguage, optionalRecord, record, rows } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';
import type {
  ArticleSummary,
  HelpArticle,
  HelpCategory,
  HelpGuide,
  HrQuestion,
  HrQuestionAnswer,
  PayrollSpecialist,
  SalesRepresentative,
  SupportContact,
} from '../records/center';

const calls = {
  // These four answer before the sign-in, too, with what helps there.
  categories: rows(get<HelpCategory>()('/categories')),
  /** The best first. */
  search: rows(get<ArticleSummary>()('/articles?search=:search')),
  /** 401 where it takes a session. */
  article: record(get<HelpArticle>()('/articles/:id')),
  guide: record(get<HelpGuide>()('/guides/:id')),
  askHr: optionalRecord(post<HrQuestionAnswer, HrQuestion>()('/hrquestions')),
  salesRepresentative: optionalRecord(get<SalesRepresentative>()('/salesrepresentative?userguid=:userGuid&warid=:warId')),
  /** `clientId`: that of the platform CA. The help center adds the `segment`, the contacts beside the page the `userGuid`. */
  payrollSpecialists: rows(
    get<PayrollSpecialist>()('/payrollspecialist?clientid=:clientId&hcmsgmt=:segment?&userguid=:userGuid?'),
    'payrollSpecialistInfo',
  ),
  supportContacts: rows(get<SupportContact>()('/supportcontacts?caid=:caid&userguid=:userGuid')),
};

/** The help center’s service. */
export const helpCenter = restService(['vandrel.helpcenter.remote.url', '/helpcenter-rem'], calls, {
  ...inLanguage,
  ...idsAsStrings,
});

/** Among which clients the firm counts a company: some have specialists of their own. */
export const clientSegmentService = restService('tovlik.landingaux.remote.url', {
  segmentOf: optionalRecord(
    get<string>()('/landingaux-rem/client/:ceid/segment/hcm', { headers: { accept: 'application/json' }, retryCount: 2, cache: true }),
    'segment',
  ),
});
