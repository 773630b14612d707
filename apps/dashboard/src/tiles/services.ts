import { done, mapAnswer, recordWithEnvelope, rows } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';
import type { DataTerms, ExpenseSummary, IntegrationStatus, MarketingItem } from '../records/tiles';

export const engageService = restService('quon.engage.remote.url', {
  status: recordWithEnvelope(get<IntegrationStatus>()('/engage-rem/integration-status?displayId=:displayId')),
  /** `answer`: "agree" or "disagree". */
  answerTerms: done(post<unknown, DataTerms>()('/engage-rem/data-terms/:answer')),
});

/** Some have all of it side by side. */
type Expenses = NonNullable<ExpenseSummary['data']> & Pick<ExpenseSummary, 'linkMap'>;

export const expenseService = restService('quon.expenses.remote.url', {
  summary: mapAnswer(
    recordWithEnvelope(get<Expenses & ExpenseSummary>()('/expenses-rem/companies/:caid/user-summary')),
    ({ data, ...summary }): Partial<Expenses> => ({ ...summary, ...data }),
  ),
});

/** On the firm's own site, which is told nothing of the user. */
export const marketingService = restService('tovlik.marketing.tile.url', {
  /** What the firm tells accountants, the latest first. */
  news: rows(
    get<MarketingItem>()('/assets/json/marketing-tile.json', {
      withCredentials: false,
      headers: { 'X-Requested-With': undefined, 'X-PLATFORM': undefined, 'x-vndl-txid': undefined, 'x-xsrf-token': undefined },
    }),
  ),
});
