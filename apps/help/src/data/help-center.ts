import { inLanguage, maybe, record, rows, textIds } from '@vandrel/framework/answers';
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
  categories: rows(get<HelpCategory>()('/categories')),
  search: rows(get<ArticleSummary>()('/articles?search=:search')),
  article: record(get<HelpArticle>()('/articles/:id')),
  guide: record(get<HelpGuide>()('/guides/:id')),
  askHr: maybe(post<HrQuestionAnswer, HrQuestion>()('/hrquestions')),
  salesRepresentative: maybe(get<SalesRepresentative>()('/salesrepresentative?userguid=:userGuid&warid=:warId')),
  payrollSpecialists: rows(
    get<PayrollSpecialist>()('/payrollspecialist?clientid=:clientId&hcmsgmt=:segment?&userguid=:userGuid?'),
    'payrollSpecialistInfo',
  ),
  supportContacts: rows(get<SupportContact>()('/supportcontacts?caid=:caid&userguid=:userGuid')),
};

/** The help center’s service. Articles on the sign-in are there before it, too. */
export const helpCenter = restService(['vandrel.helpcenter.remote.url', '/helpcenter-rem'], calls, {
  ...inLanguage,
  ...textIds,
});

/** Among which clients the firm counts a company: some have specialists of their own. */
export const clientSegments = restService('tovlik.landingaux.remote.url', {
  of: maybe(
    get<string>()('/landingaux-rem/client/:ceid/segment/hcm', { headers: { accept: 'application/json' }, retryCount: 2, cache: true }),
    'segment',
  ),
});
