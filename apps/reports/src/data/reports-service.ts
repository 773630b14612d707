import { newFile } from '@vandrel/core/browser-file';
import { dayOf } from '@vandrel/core/day';
import { done, idsAsStrings, inLanguage, mapAnswer, rows } from '@vandrel/framework/answers';
import { fileIn } from '@vandrel/framework/file-answer';
import { dates } from '@vandrel/framework/kit/dates';
import { serviceBase } from '@vandrel/framework/page';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { saveFrom } from '@vandrel/framework/save-file';
import { compact, isEmptyObject, orderBy } from 'es-toolkit';
import { caidsOfRun, checkTotalsHidden, filterReadable } from './readable';
import type { QuickAnswer, QuickAnswerName, ReportArtifact, ReportResult, ReportTransaction, WantedFiles } from './records';
import { isRunning } from './status';

const entry = 'quon.reporting.remote.url';
const files = '/reporting-rem/results/files';

/** Not every service gives runs an id. */
export type SentRun = Partial<ReportResult>;
/** Some services put them into a record, others send the only one alone. */
interface SentRuns {
  reportResults?: SentRun[];
}
/** Some are known by their type alone. */
type SentReport = Pick<ReportArtifact, 'artifactType'> & Partial<ReportArtifact>;

const remote = restService(
  entry,
  {
    reports: rows(get<SentReport>()('/reporting-rem/reports?caid=:caids?', { retryCount: 1 })),
    // Of the user, whatever the company. `id`: the `reportTypeID`, or else the `id`. They also leave with the page.
    addFavorite: done(put()('/reporting-rem/favorites/:id?isSet=:isSet', { keepalive: true })),
    deleteFavorite: done(del()('/reporting-rem/favorites/:id?isSet=:isSet', { keepalive: true })),

    runs: mapAnswer(
      rows(get<SentRun & SentRuns>()('/reporting-rem/reports/:report/results?caid=:caids?', { retryCount: 1 })),
      (found): SentRun[] => found.flatMap((one) => one.reportResults ?? (isEmptyObject(one) ? [] : one)),
    ),
    transactions: rows(get<ReportTransaction>()('/reporting-rem/results/:id/transactions', { retryCount: 1 })),
    /** All or none: only those of custom reports can be deleted. One that is gone already does no harm. */
    deleteRuns: done(del()('/reporting-rem/results?id=:ids?')),
  },
  { ...inLanguage, ...idsAsStrings },
);
const download = restService(
  entry,
  // One run’s file, or a ZIP of several. With `merge` their PDFs become one; what is no PDF lies beside it in the ZIP. Where one of them
  // cannot be had, there is none, and `messages` say why, each with a `RefusalId`. Phones open the same address. It is never long enough for
  // the ids of 500 runs.
  { files: post<{ name: string | undefined; blob: Blob }, WantedFiles>()(files, { responseType: 'blob' }) },
  { ...inLanguage, read: fileIn },
);

/** All that the user may read. */
export async function loadReports(caids: readonly string[]): Promise<ReportArtifact[]> {
  const found = (await remote.reports({ caids })).map((report) => {
    const { reportTypeID = '', id = reportTypeID, name, renditionIds = [] } = report;
    return { ...report, id, name: name || reportTypeID || id, renditionIds };
  });
  return filterReadable(caids, found);
}

const amount = { dataTypeCode: 'CURR' } as const;
const usualTypes: Partial<Record<QuickAnswerName, Pick<QuickAnswer, 'dataTypeCode'>>> = {
  CHECK_DATE: { dataTypeCode: 'DATE' },
  TOTAL_GROSS: amount,
  TOTAL_TAXES: amount,
  TOTAL_DEDUCTIONS: amount,
  TOTAL_NET: amount,
};
/** An amount is one, and hidden as one, also where the service doesn’t say so. */
const typed = <Figure extends Pick<QuickAnswer, 'screenLabelName'>>(figure: Figure): Figure => ({
  ...usualTypes[figure.screenLabelName],
  ...figure,
});

export const asReportResult = ({ childReports = [], quickAnswers, ...run }: SentRun): ReportResult => ({
  ...run,
  ...(quickAnswers && { quickAnswers: quickAnswers.map(typed) }),
  id: run.id ?? compact([run.reportId, run.runDate, ...(run.clientIds ?? []), run.fileFormat]).join(' '),
  ...(run.type === 'REPORT_GROUP' && { childReports: childReports.map(asReportResult) }),
});

/** Without amounts, and without the way to those that they are made up of. */
function withoutTotals({ quickAnswers, childReports, ...run }: ReportResult): ReportResult {
  const hasTotals = quickAnswers?.some(({ dataTypeCode }) => dataTypeCode === 'CURR');
  const isSeen = ({ dataTypeCode, typeCode }: QuickAnswer) => dataTypeCode !== 'CURR' && typeCode !== 'DETL';
  return {
    ...run,
    ...(quickAnswers && { quickAnswers: hasTotals ? quickAnswers.filter(isSeen) : quickAnswers }),
    ...(childReports && { childReports: childReports.map(withoutTotals) }),
  };
}

/** As much of a run as the user may see without opening it. */
export const withoutHiddenTotals = async (run: ReportResult, caids: readonly string[]): Promise<ReportResult> =>
  (await checkTotalsHidden(caidsOfRun(run, caids))) ? withoutTotals(run) : run;

/** The latest first, and before them what is about to run. */
export async function loadRuns(
  { type, childReports = [], reportTypeID, id, name: reportName }: ReportArtifact,
  caids: readonly string[],
): Promise<ReportResult[]> {
  const runs =
    type === 'REPORT_GROUP'
      ? childReports
      : (await remote.runs({ report: reportTypeID ?? id, caids })).map((run) => ({ reportName, ...run }));
  const seen = runs.map(asReportResult).map(async (run) => {
    const [own] = await filterReadable(caidsOfRun(run, caids), [run]);
    return own && withoutHiddenTotals(own, caids);
  });
  return orderBy(compact(await Promise.all(seen)), [(run) => run.runDate ?? (isRunning(run) ? '~' : '')], ['desc']);
}
export const loadTransactions = async ({ id }: ReportResult): Promise<ReportTransaction[]> =>
  (await remote.transactions({ id })).map(({ quickAnswerFields = [], ...one }) => ({
    ...one,
    quickAnswerFields: quickAnswerFields.map(typed),
  }));

export const saveFavorite = (id: string, isFavorite: boolean, isSet: boolean): Promise<unknown> =>
  (isFavorite ? remote.addFavorite : remote.deleteFavorite)({ id, isSet });
export const deleteRuns = (ids: readonly string[]): Promise<unknown> => remote.deleteRuns({ ids });

/** What a run is called: users name some of them. */
export const nameOf = ({ customInfo, reportName, id }: ReportResult): string => customInfo?.name || reportName || id;
/** The same with its day, where several of one name may be meant. */
export const datedNameOf = (run: ReportResult): string =>
  compact([nameOf(run), run.runDate && `(${dates.day(dayOf(run.runDate), 'short')})`]).join(' ');

/** One file as it is; several as one PDF, or in an archive. */
export async function downloadRuns(runs: readonly ReportResult[], isMerged: boolean): Promise<void> {
  const ids = runs.map(({ id }) => id);
  const [first] = runs;
  // What is not to be merged may come in an archive, also when it is alone.
  const merge = isMerged || (runs.length === 1 && first!.fileFormat === 'PDF');
  const format = merge || runs.length === 1 ? first!.fileFormat?.toLowerCase() : 'zip';
  const usualName = compact([nameOf(first!), format]).join('.');
  const query = new URLSearchParams([...ids.map((id) => ['id', id]), ['merge', String(merge)]]);
  await saveFrom(usualName, `${serviceBase(entry)}${files}?${query}`, async () => {
    const { name = usualName, blob } = await download.files({}, { ids, merge });
    return newFile([blob], name, { type: blob.type });
  });
}
