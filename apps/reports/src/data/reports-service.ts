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
import type {
  QuickAnswerName,
  ReportArtifact,
  ReportResult,
  ReportTransaction,
  RunKeyFigure,
  WantedFiles,
} from './records';
import { isRunning } from './status';

const entry = 'quon.reporting.remote.url';
const files = '/reporting-rem/results/files';

/** Some services send runs without an id. */
export type SentRun = Partial<ReportResult>;
/** Some services send the runs within a record. Others send a single run without a list. */
interface SentRuns {
  reportResults?: SentRun[];
}
/** Some reports have only a type and no id. */
type SentReport = Pick<ReportArtifact, 'artifactType'> & Partial<ReportArtifact>;

const remote = restService(
  entry,
  {
    reports: rows(get<SentReport>()('/reporting-rem/reports?caid=:caids?', { retryCount: 1 })),
    // Favorites belong to the user, not to a company. `id` is the `reportTypeID`, or else the `id`.
    // `keepalive` lets the request finish after the user has left the page.
    addFavorite: done(put()('/reporting-rem/favorites/:id?isSet=:isSet', { keepalive: true })),
    deleteFavorite: done(del()('/reporting-rem/favorites/:id?isSet=:isSet', { keepalive: true })),

    runs: mapAnswer(
      rows(
        get<SentRun & SentRuns>()('/reporting-rem/reports/:report/results?caid=:caids?', {
          retryCount: 1,
        }),
      ),
      (found): SentRun[] =>
        found.flatMap((one) => one.reportResults ?? (isEmptyObject(one) ? [] : one)),
    ),
    transactions: rows(
      get<ReportTransaction>()('/reporting-rem/results/:id/transactions', { retryCount: 1 }),
    ),
    /**
     * Deletes all of these runs or none. Only runs of customized reports can be deleted. Runs that
     * no longer exist cause no error.
     */
    deleteRuns: done(del()('/reporting-rem/results?id=:ids?')),
  },
  { ...inLanguage, ...idsAsStrings },
);
const download = restService(
  entry,
  // Returns the file of one run, or a ZIP file of several. With `merge`, the PDF files are merged
  // into one, and other files are added to the ZIP. If one file is missing, the request fails, and
  // each of its `messages` has a `RefusalId`. Phones open the same address. The ids are sent in the
  // body, because 500 of them would make the address too long.
  {
    files: post<{ name: string | undefined; blob: Blob }, WantedFiles>()(files, {
      responseType: 'blob',
    }),
  },
  { ...inLanguage, read: fileIn },
);

export async function loadReports(caids: readonly string[]): Promise<ReportArtifact[]> {
  const reports = await remote.reports({ caids });
  const found = reports.map((report) => {
    const { reportTypeID = '', id = reportTypeID, name, renditionIds = [] } = report;
    return { ...report, id, name: name || reportTypeID || id, renditionIds };
  });
  return filterReadable(caids, found);
}

const amount = { dataTypeCode: 'CURR' } as const;
const usualTypes: Partial<Record<QuickAnswerName, Pick<RunKeyFigure, 'dataTypeCode'>>> = {
  CHECK_DATE: { dataTypeCode: 'DATE' },
  TOTAL_GROSS: amount,
  TOTAL_TAXES: amount,
  TOTAL_DEDUCTIONS: amount,
  TOTAL_NET: amount,
};
/**
 * Adds the type of known figures. Otherwise an amount without a type wouldn't be hidden from users
 * who may not see it.
 */
const typed = <Figure extends Pick<RunKeyFigure, 'screenLabelName'>>(figure: Figure): Figure => ({
  ...usualTypes[figure.screenLabelName],
  ...figure,
});

export const asReportResult = ({
  childReports = [],
  quickAnswers,
  ...run
}: SentRun): ReportResult => ({
  ...run,
  ...(quickAnswers && { quickAnswers: quickAnswers.map(typed) }),
  id:
    run.id ??
    compact([run.reportId, run.runDate, ...(run.clientIds ?? []), run.fileFormat]).join(' '),
  ...(run.type === 'REPORT_GROUP' && { childReports: childReports.map(asReportResult) }),
});

/** Returns the run without its amounts and without the link to its transactions. */
function withoutTotals({ quickAnswers, childReports, ...run }: ReportResult): ReportResult {
  const hasTotals = quickAnswers?.some(({ dataTypeCode }) => dataTypeCode === 'CURR');
  const isSeen = ({ dataTypeCode, typeCode }: RunKeyFigure) =>
    dataTypeCode !== 'CURR' && typeCode !== 'DETL';
  return {
    ...run,
    ...(quickAnswers && { quickAnswers: hasTotals ? quickAnswers.filter(isSeen) : quickAnswers }),
    ...(childReports && { childReports: childReports.map(withoutTotals) }),
  };
}

/** Returns the run with only the figures that the user may see. */
export const withoutHiddenTotals = async (
  run: ReportResult,
  caids: readonly string[],
): Promise<ReportResult> =>
  (await checkTotalsHidden(caidsOfRun(run, caids))) ? withoutTotals(run) : run;

/**
 * Returns the runs, the latest first. Runs without a date haven't finished yet and come before
 * them.
 */
export async function loadRuns(
  { type, childReports = [], reportTypeID, id, name: reportName }: ReportArtifact,
  caids: readonly string[],
): Promise<ReportResult[]> {
  const runs =
    type === 'REPORT_GROUP'
      ? childReports
      : (await remote.runs({ report: reportTypeID ?? id, caids })).map((run) => ({
          reportName,
          ...run,
        }));
  const seen = runs.map(asReportResult).map(async (run) => {
    const [own] = await filterReadable(caidsOfRun(run, caids), [run]);
    return own && withoutHiddenTotals(own, caids);
  });
  return orderBy(
    compact(await Promise.all(seen)),
    [(run) => run.runDate ?? (isRunning(run) ? '~' : '')],
    ['desc'],
  );
}
export const loadTransactions = async ({ id }: ReportResult): Promise<ReportTransaction[]> => {
  const transactions = await remote.transactions({ id });
  return transactions.map(({ quickAnswerFields = [], ...one }) => ({
    ...one,
    quickAnswerFields: quickAnswerFields.map(typed),
  }));
};

export const saveFavorite = (id: string, isFavorite: boolean, isSet: boolean): Promise<unknown> =>
  (isFavorite ? remote.addFavorite : remote.deleteFavorite)({ id, isSet });
export const deleteRuns = (ids: readonly string[]): Promise<unknown> => remote.deleteRuns({ ids });

export const nameOf = ({ customInfo, reportName, id }: ReportResult): string =>
  customInfo?.name || reportName || id;
export const datedNameOf = (run: ReportResult): string =>
  compact([nameOf(run), run.runDate && `(${dates.day(dayOf(run.runDate), 'short')})`]).join(' ');

/** Downloads a single file, or several files as one PDF or as a ZIP file. */
export async function downloadRuns(
  runs: readonly ReportResult[],
  isMerged: boolean,
): Promise<void> {
  const ids = runs.map(({ id }) => id);
  const [first] = runs;
  // Without `merge`, the service may send even a single file as a ZIP.
  const merge = isMerged || (runs.length === 1 && first!.fileFormat === 'PDF');
  const format = merge || runs.length === 1 ? first!.fileFormat?.toLowerCase() : 'zip';
  const usualName = compact([nameOf(first!), format]).join('.');
  const query = new URLSearchParams([...ids.map((id) => ['id', id]), ['merge', String(merge)]]);
  await saveFrom(usualName, `${serviceBase(entry)}${files}?${query}`, async () => {
    const { name = usualName, blob } = await download.files({}, { ids, merge });
    return newFile([blob], name, { type: blob.type });
  });
}
