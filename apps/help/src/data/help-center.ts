import {
  idsAsStrings,
  optionalRecord,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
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
  // These four calls also work for visitors. They then return only articles about signing in.
  categories: rows(get<HelpCategory>()('/categories')),
  /** Returns the best match first. */
  search: rows(get<ArticleSummary>()('/articles?search=:search')),
  /** Answers 401 if the article needs a sign-in. */
  article: record(get<HelpArticle>()('/articles/:id')),
  guide: record(get<HelpGuide>()('/guides/:id')),
  askHr: optionalRecord(post<HrQuestionAnswer, HrQuestion>()('/hrquestions')),
  salesRepresentative: optionalRecord(
    get<SalesRepresentative>()('/salesrepresentative?userguid=:userGuid&warid=:warId'),
  ),
  /**
   * `clientId` is the company's client id on the platform "CA". The help center also sends the
   * `segment`, the help menu the `userGuid`.
   */
  payrollSpecialists: rows(
    get<PayrollSpecialist>()(
      '/payrollspecialist?clientid=:clientId&hcmsgmt=:segment?&userguid=:userGuid?',
    ),
    'payrollSpecialistInfo',
  ),
  supportContacts: rows(get<SupportContact>()('/supportcontacts?caid=:caid&userguid=:userGuid')),
};

export const helpCenter = restService(['vandrel.helpcenter.remote.url', '/helpcenter-rem'], calls, {
  ...textsInUserLanguage,
  ...idsAsStrings,
});

/** Returns the client segment of a company. Some segments have their own specialists. */
export const clientSegmentService = restService('tovlik.landingaux.remote.url', {
  segmentOf: optionalRecord(
    get<string>()('/landingaux-rem/client/:ceid/segment/hcm', {
      headers: { accept: 'application/json' },
      retryCount: 2,
      cache: true,
    }),
    'segment',
  ),
});
