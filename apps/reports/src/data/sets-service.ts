import {
  done,
  idsAsStrings,
  mapAnswer,
  optionalRecord,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { oneByOne } from '@vandrel/framework/queue';
import { del, get, patch, post, restService } from '@vandrel/framework/rest-service';
import type {
  AnalyticsGroups,
  NewSet,
  PackageFolder,
  ReportArtifact,
  ReportResult,
  SetContents,
  WantedPackage,
} from './records';

/** Fired after sets have changed. Lists of sets and their contents load again. */
export const SETS_CHANGED = 'vandrel.app.reporting.sets.changed';
const tellSetsChanged = { tells: SETS_CHANGED };

/**
 * Sends changes one after the other. If a report is removed and added again at once, the order
 * matters.
 */
export const changeSetsInTurn = oneByOne();

const entry = 'quon.reporting.remote.url';
const sets = '/reporting-rem/sets';

export const setsService = restService(
  entry,
  {
    contents: mapAnswer(
      optionalRecord(get<SetContents>()(`${sets}/:id/results?caid=:caids?`, { retryCount: 1 })),
      (found = {}): SetContents => found,
    ),
    folders: mapAnswer(
      rows(
        post<ReportResult | PackageFolder, WantedPackage[]>()(
          '/reporting-rem/packages/results?caid=:caids?',
          { retryCount: 1 },
        ),
        'reportResults',
      ),
      (reportResults): SetContents => ({ reportResults }),
    ),
    create: record(post<ReportArtifact, NewSet>()(`${sets}?requestId=:requestId`, tellSetsChanged)),
    rename: done(patch<unknown, { name: string }>()(`${sets}/:id`, tellSetsChanged)),
    /** Deletes the set, but not its reports. */
    remove: done(del()(`${sets}/:id`, tellSetsChanged)),
    addEntries: done(
      post<unknown, Omit<NewSet, 'name'>>()(
        `${sets}/:id/entries?requestId=:requestId`,
        tellSetsChanged,
      ),
    ),
    /**
     * Removes an entry from a set. `entryId` is the id with which the report, preset or view was
     * added.
     */
    removeEntry: done(del()(`${sets}/:id/entries/:entryId`, tellSetsChanged)),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);

export const analyticsService = restService(
  entry,
  {
    groups: optionalRecord(
      post<AnalyticsGroups, { ceids: string[] }>()('/reporting-rem/analytics/groups'),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
