import type { Day } from '@vandrel/core/day';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { dates } from '@vandrel/framework/kit/dates';
import { isEqual, orderBy } from 'es-toolkit';
import { isOwnSet } from '../data/library';
import { filterReadable } from '../data/readable';
import type { EntryRun, LiveReportInSet, PackageFolder, ReportArtifact, ReportResult } from '../data/records';
import { asReportResult, loadRuns, nameOf, withoutHiddenTotals } from '../data/reports-service';
import { setsService } from '../data/sets-service';
import { hasFile, isRunning } from '../data/status';

export interface SetOf {
  /** The latest of each report, or the firm’s folders. */
  runs: readonly ReportResult[];
  templates: readonly LiveReportInSet[];
}
type Companies = readonly Pick<ClientSelectionItem, 'caid' | 'displayId' | 'displayName'>[];

const isFolder = (one: ReportResult | PackageFolder): one is PackageFolder => 'date' in one;

const two = (part: number) => String(part).padStart(2, '0');
const dayOf = ({ year, month, date }: PackageFolder['date']): Day => `${year}-${two(month || 1)}-${two(date)}`;

/** What was delivered together is one entry, which opens its reports. */
function groupOf({ id, name, date, caids = [], childReports }: PackageFolder, companies: Companies): ReportResult {
  // An odd one is no reason to go without the others.
  const runDate = date && dayOf(date);
  return asReportResult({
    id,
    type: 'REPORT_GROUP',
    childReports,
    runDate,
    // Each is called the same.
    reportName: [name, dates.day(runDate)].filter(Boolean).join(', '),
    // It is for the first of them.
    clientIds: companies.flatMap(({ caid, displayId }) => (caid === caids[0] ? displayId : [])),
  });
}

/** The latest first, and last what has not run yet; of one moment, by company. */
export function latestRunsFirst(runs: readonly (ReportResult | PackageFolder)[], companies: Companies): ReportResult[] {
  const companyOf = ({ clientIds }: ReportResult) => companies.find(({ displayId }) => displayId === clientIds?.[0])?.displayName ?? '';
  const all = runs.map((one) => (isFolder(one) ? groupOf(one, companies) : asReportResult(one)));
  return orderBy(all, [({ runDate }) => runDate ?? '', companyOf], ['desc', 'asc']);
}

/** Where users make no sets in the page, their own come like the firm’s, and without live reports. */
export async function loadSetContents(set: ReportArtifact, companies: Companies, hasOwnSets: boolean): Promise<SetOf> {
  const caids = companies.map(({ caid }) => caid);
  const isOwn = hasOwnSets && isOwnSet(set);
  const { reportResults = [], liveReportTemplates = [] } = await (isOwn
    ? setsService.contents({ id: set.id, caids })
    : setsService.folders({ caids }, [{ packageId: set.packageId ?? set.id, ns: 'com.vandrel.reporting.dto.PackageFolderV2' }]));
  const readableRuns = await filterReadable(caids, reportResults);
  const runs = await Promise.all(latestRunsFirst(readableRuns, companies).map((run) => withoutHiddenTotals(run, caids)));
  return { runs, templates: isOwn ? liveReportTemplates : [] };
}

const isOfSameEntry = (run: ReportResult, other: ReportResult): boolean =>
  run.presetId === other.presetId &&
  (other.presetId !== undefined ||
    (run.reportId === other.reportId && isEqual(run.clientIds, other.clientIds) && nameOf(run) === nameOf(other)));

/** What has failed or found nothing to report doesn’t take the place of the last file. */
export async function withLastFile(run: ReportResult, report: ReportArtifact | undefined, caids: readonly string[]): Promise<EntryRun> {
  if (!report || !run.runDate || run.childReports || isRunning(run) || hasFile(run)) return run;
  // The set is worth showing without it, too.
  const runs = await loadRuns(report, caids).catch(() => []);
  const last = runs.find((one) => hasFile(one) && isOfSameEntry(one, run));
  return last ? { ...last, later: run } : run;
}
