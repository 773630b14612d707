import { type Answer, answers, withoutAnswer } from '@vandrel/framework/answers';
import { del, get, patch, post, restService } from '@vandrel/framework/rest-service';
import type { AnalyticsGroups, NewSet, ReportArtifact, SetContents } from './records';

/** Whoever lists sets, or shows what is in one, follows this. */
export const SETS = 'vandrel.app.reporting.sets.changed';
const change = { tells: SETS };

const entry = 'quon.reporting.remote.url';
const sets = '/reporting-rem/sets';

/** Reports that are read together. */
export const setsService = {
  ...restService(
    entry,
    {
      contents: get<SetContents>()(`${sets}/:id/results?caid=:caids?`, { retryCount: 1 }),
      folders: get<SetContents>()('/reporting-rem/packages/:packageId/results?caid=:caids?', { retryCount: 1 }),
      create: post<ReportArtifact, NewSet>()(`${sets}?requestId=:requestId`, change),
    },
    answers,
  ),
  ...restService(
    entry,
    {
      rename: patch<unknown, { name: string }>()(`${sets}/:id`, change),
      remove: del()(`${sets}/:id`, change),
      add: post<unknown, Omit<NewSet, 'name'>>()(`${sets}/:id/entries?requestId=:requestId`, change),
      takeOut: del()(`${sets}/:id/entries/:entryId`, change),
    },
    withoutAnswer,
  ),
};

export const analyticsService = restService(
  entry,
  {
    groups: post<Answer<AnalyticsGroups[]>, { ceids: string[] }>()('/reporting-rem/analytics/groups'),
  },
  answers,
);
