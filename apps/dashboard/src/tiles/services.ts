import { withoutNulls } from '@vandrel/framework/answers';
import { get, post, restService, type ServiceOptions } from '@vandrel/framework/rest-service';
import type { DataTerms, ExpenseSummary, IntegrationStatus, MarketingFeed } from '../records/tiles';

/** There may be none, for this user or this company. */
const orNone: ServiceOptions = { read: ({ data }) => withoutNulls(data) };

export const engageService = restService(
  'quon.engage.remote.url',
  {
    status: get<IntegrationStatus | null>()('/engage-rem/integration-status?displayId=:displayId'),
    agree: post<unknown, DataTerms>()('/engage-rem/data-terms/agree'),
    disagree: post<unknown, DataTerms>()('/engage-rem/data-terms/disagree'),
  },
  orNone,
);

export const expenseService = restService(
  'quon.expenses.remote.url',
  { summary: get<ExpenseSummary | null>()('/expenses-rem/companies/:caid/user-summary') },
  orNone,
);

/** On the firm's own site, which is told nothing of the user. */
export const marketingService = restService(
  'tovlik.marketing.tile.url',
  {
    feed: get<MarketingFeed | null>()('/assets/json/marketing-tile.json', {
      withCredentials: false,
      headers: { 'X-Requested-With': undefined, 'X-PLATFORM': undefined, 'x-vndl-txid': undefined, 'x-xsrf-token': undefined },
    }),
  },
  orNone,
);
