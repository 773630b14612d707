import { answers } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';
import type {
  ArticleSummary,
  HelpArticle,
  HelpCategory,
  HelpGuide,
  HrQuestion,
  HrQuestionAnswer,
  PayrollSpecialists,
  SalesRepresentative,
  SupportContact,
} from '../records/center';

const calls = {
  categories: get<HelpCategory[]>()('/categories'),
  search: get<ArticleSummary[]>()('/articles?search=:search'),
  article: get<HelpArticle>()('/articles/:id'),
  guide: get<HelpGuide>()('/guides/:id'),
  askHr: post<HrQuestionAnswer, HrQuestion>()('/hrquestions'),
  salesRepresentative: get<Partial<SalesRepresentative>>()('/salesrepresentative?userguid=:userGuid&warid=:warId'),
  payrollSpecialist: get<PayrollSpecialists>()('/payrollspecialist?clientid=:clientId'),
  supportContacts: get<SupportContact[]>()('/supportcontacts?caid=:caid&userguid=:userGuid'),
};

/** The help center’s service. Articles on the sign-in are there before it, too. */
export const helpCenter = restService(['vandrel.helpcenter.remote.url', '/helpcenter-rem'], calls, answers);
