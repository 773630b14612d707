import { done, mapAnswer, recordWithEnvelope, rows } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';
import type { DataTerms, ExpenseSummary, IntegrationStatus, MarketingItem } from '../records/tiles';

export const engageService = restService('quon.engage.remote.url', {
  status: recordWithEnvelope(
    get<IntegrationStatus>()('/engage-rem/integration-status?displayId=:displayId'),
  ),
  /** `answer` is "agree" or "disagree". */
  answerTerms: done(post<unknown, DataTerms>()('/engage-rem/data-terms/:answer')),
});

/** Some services return all fields on one level, without `data`. */
type Expenses = NonNullable<ExpenseSummary['data']> & Pick<ExpenseSummary, 'linkMap'>;

export const expenseService = restService('quon.expenses.remote.url', {
  summary: mapAnswer(
    recordWithEnvelope(
      get<Expenses & ExpenseSummary>()('/expenses-rem/companies/:caid/user-summary'),
    ),
    ({ data, ...summary }): Partial<Expenses> => ({ ...summary, ...data }),
  ),
});

/** The firm's public site. Requests to it contain no data about the user. */
export const marketingService = restService('tovlik.marketing.tile.url', {
  /** The firm's news for accountants, the newest first. */
  news: rows(
    get<MarketingItem>()('/assets/json/marketing-tile.json', {
      withCredentials: false,
      headers: {
        'X-Requested-With': undefined,
        'X-PLATFORM': undefined,
        'x-vndl-txid': undefined,
        'x-xsrf-token': undefined,
      },
    }),
  ),
});
