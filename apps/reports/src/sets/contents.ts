import type { Day } from '@vandrel/core/day';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { dates } from '@vandrel/framework/kit/dates';
import { isEqual, orderBy } from 'es-toolkit';
import { isOwnSet } from '../data/library';
import { filterReadable } from '../data/readable';
import type {
  EntryRun,
  LiveReportInSet,
  PackageFolder,
  ReportArtifact,
  ReportResult,
} from '../data/records';
import { asReportResult, loadRuns, nameOf, withoutHiddenTotals } from '../data/reports-service';
import { setsService } from '../data/sets-service';
import { hasFile, isRunning } from '../data/status';

export interface LoadedSetContents {
  /** The latest run of each report, or the folders of a set of the firm. */
  runs: readonly ReportResult[];
  templates: readonly LiveReportInSet[];
}
type Companies = readonly Pick<ClientSelectionItem, 'caid' | 'displayId' | 'displayName'>[];

const isFolder = (one: ReportResult | PackageFolder): one is PackageFolder => 'date' in one;

const twoDigits = (part: number) => String(part).padStart(2, '0');
const dayOf = ({ year, month, date }: PackageFolder['date']): Day =>
  `${year}-${twoDigits(month || 1)}-${twoDigits(date)}`;

/** Returns a folder as a single entry. It opens the reports that were delivered together. */
function groupOf(
  { id, name, date, caids = [], childReports }: PackageFolder,
  companies: Companies,
): ReportResult {
  // A folder without a date must not prevent the others from loading.
  const runDate = date && dayOf(date);
  return asReportResult({
    id,
    type: 'REPORT_GROUP',
    childReports,
    runDate,
    // All folders have the same name, so the date is added.
    reportName: [name, dates.day(runDate)].filter(Boolean).join(', '),
    // A folder belongs to its first company.
    clientIds: companies.flatMap(({ caid, displayId }) => (caid === caids[0] ? displayId : [])),
  });
}

/**
 * Sorts runs by date, the latest first. Runs without a date come last. Runs of the same moment are
 * sorted by company.
 */
export function latestRunsFirst(
  runs: readonly (ReportResult | PackageFolder)[],
  companies: Companies,
): ReportResult[] {
  const companyOf = ({ clientIds }: ReportResult) =>
    companies.find(({ displayId }) => displayId === clientIds?.[0])?.displayName ?? '';
  const all = runs.map((one) => (isFolder(one) ? groupOf(one, companies) : asReportResult(one)));
  return orderBy(all, [({ runDate }) => runDate ?? '', companyOf], ['desc', 'asc']);
}

/**
 * Loads the content of a set. If the page doesn't support users' own sets, they are loaded like
 * those of the firm, without live reports.
 */
export async function loadSetContents(
  set: ReportArtifact,
  { companies, hasOwnSets }: { companies: Companies; hasOwnSets: boolean },
): Promise<LoadedSetContents> {
  const caids = companies.map(({ caid }) => caid);
  const isOwn = hasOwnSets && isOwnSet(set);
  const loadOwnSet = () => setsService.contents({ id: set.id, caids });
  const loadPackage = () =>
    setsService.folders({ caids }, [
      { packageId: set.packageId ?? set.id, ns: 'com.vandrel.reporting.dto.PackageFolderV2' },
    ]);
  const { reportResults = [], liveReportTemplates = [] } = await (isOwn
    ? loadOwnSet()
    : loadPackage());
  const readableRuns = await filterReadable(caids, reportResults);
  const runs = await Promise.all(
    latestRunsFirst(readableRuns, companies).map((run) => withoutHiddenTotals(run, caids)),
  );
  return { runs, templates: isOwn ? liveReportTemplates : [] };
}

function isOfSameEntry(run: ReportResult, other: ReportResult): boolean {
  if (run.presetId !== undefined || other.presetId !== undefined)
    return run.presetId === other.presetId;
  return (
    run.reportId === other.reportId &&
    isEqual(run.clientIds, other.clientIds) &&
    nameOf(run) === nameOf(other)
  );
}

/** Returns the last run that has a file, if the latest one failed or is empty. */
export async function withLastFile(
  run: ReportResult,
  report: ReportArtifact | undefined,
  caids: readonly string[],
): Promise<EntryRun> {
  if (!report || !run.runDate || run.childReports || isRunning(run) || hasFile(run)) return run;
  // If this request fails, the set is shown without the former file.
  const runs = await loadRuns(report, caids).catch(() => []);
  const lastWithFile = runs.find((one) => hasFile(one) && isOfSameEntry(one, run));
  return lastWithFile ? { ...lastWithFile, later: run } : run;
}
