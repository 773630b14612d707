import { newFile } from '@vandrel/core/browser-file';
import { answers, inLanguage, listOf, withoutAnswer } from '@vandrel/framework/answers';
import { fileIn } from '@vandrel/framework/file-answer';
import { dates } from '@vandrel/framework/kit/dates';
import { serviceBase } from '@vandrel/framework/page';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { saveFrom } from '@vandrel/framework/save-file';
import { compact, orderBy } from 'es-toolkit';
import type { ReportArtifact, ReportResult, ReportTransaction, WantedFiles } from './records';
import { isRunning } from './status';

const entry = 'quon.reporting.remote.url';
const files = '/reporting-rem/results/files';

type SentReport = Pick<ReportArtifact, 'id' | 'artifactType'> & Partial<ReportArtifact>;

const remote = restService(
  entry,
  {
    reports: get<SentReport[]>()('/reporting-rem/reports?caid=:caids?', { retryCount: 1 }),
    runs: get<ReportResult[]>()('/reporting-rem/reports/:report/results?caid=:caids?', { retryCount: 1 }),
    transactions: get<ReportTransaction[]>()('/reporting-rem/results/:id/transactions', { retryCount: 1 }),
  },
  answers,
);
const changes = restService(
  entry,
  {
    // They also leave with the page.
    addFavorite: put()('/reporting-rem/favorites/:id?isSet=:isSet', { keepalive: true }),
    deleteFavorite: del()('/reporting-rem/favorites/:id?isSet=:isSet', { keepalive: true }),
    deleteRuns: del()('/reporting-rem/results?id=:ids?'),
  },
  withoutAnswer,
);
const download = restService(
  entry,
  // No address is long enough for the ids of 500 runs.
  { files: post<{ name: string | undefined; blob: Blob }, WantedFiles>()(files, { responseType: 'blob' }) },
  { ...inLanguage, read: fileIn },
);

export const reportsOf = async (caids: readonly string[]): Promise<ReportArtifact[]> =>
  listOf(await remote.reports({ caids })).map((report) => ({
    ...report,
    name: report.name ?? report.reportTypeID ?? report.id,
    renditionIds: report.renditionIds ?? [],
  }));
export const completed = ({ childReports, ...run }: ReportResult): ReportResult => ({
  ...run,
  ...(run.type === 'REPORT_GROUP' && { childReports: compact(childReports ?? []).map(completed) }),
});
/** The latest first, and before them what is about to run. */
export const runsOf = async (report: string, caids: readonly string[]): Promise<ReportResult[]> =>
  orderBy(listOf(await remote.runs({ report, caids })).map(completed), [(run) => run.runDate ?? (isRunning(run) ? '~' : '')], ['desc']);
export const transactionsOf = async ({ id }: ReportResult): Promise<ReportTransaction[]> => listOf(await remote.transactions({ id }));

export const saveFavorite = (id: string, isFavorite: boolean, isSet: boolean): Promise<unknown> =>
  (isFavorite ? changes.addFavorite : changes.deleteFavorite)({ id, isSet });
export const deleteRuns = (runs: readonly ReportResult[]): Promise<unknown> => changes.deleteRuns({ ids: runs.map(({ id }) => id) });

/** What a run is called: users name some of them. */
export const nameOf = ({ customInfo, reportName, id }: ReportResult): string => customInfo?.name || reportName || id;
/** The same with its day, where several of one name may be meant. */
export const datedNameOf = (run: ReportResult): string =>
  compact([nameOf(run), run.runDate && `(${dates.day(new Date(run.runDate), 'short')})`]).join(' ');

/** One file as it is; several as one PDF, or in an archive. */
export async function saveRuns(runs: readonly ReportResult[], isMerged: boolean): Promise<void> {
  const ids = runs.map(({ id }) => id);
  const [first] = runs;
  // What is not to be merged may come in an archive, also when it is alone.
  const merge = isMerged || (runs.length === 1 && first!.fileFormat === 'PDF');
  const usualName = compact([nameOf(first!), first!.fileFormat?.toLowerCase()]).join('.');
  const query = new URLSearchParams([...ids.map((id) => ['id', id]), ['merge', String(merge)]]);
  await saveFrom(usualName, `${serviceBase(entry)}${files}?${query}`, async () => {
    const { name = usualName, blob } = await download.files({}, { ids, merge });
    return newFile([blob], name, { type: blob.type });
  });
}
