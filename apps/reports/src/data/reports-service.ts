import { newFile } from '@vandrel/core/browser-file';
import { dayOf } from '@vandrel/core/day';
import {
  done,
  idsAsStrings,
  mapAnswer,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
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
const filesAddress = '/reporting-rem/results/files';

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
  { ...textsInUserLanguage, ...idsAsStrings },
);
const download = restService(
  entry,
  // Returns the file of one run, or a ZIP file of several. With `merge`, the PDF files are merged
  // into one, and other files are added to the ZIP. If one file is missing, the request fails, and
  // each of its `messages` has a `RefusalId`. Phones open the same address. The ids are sent in the
  // body, because 500 of them would make the address too long.
  {
    files: post<{ name: string | undefined; blob: Blob }, WantedFiles>()(filesAddress, {
      responseType: 'blob',
    }),
  },
  { ...textsInUserLanguage, read: fileIn },
);

export async function loadReports(caids: readonly string[]): Promise<ReportArtifact[]> {
  const reports = await remote.reports({ caids });
  const completeReports = reports.map((report) => {
    const { reportTypeID = '', id = reportTypeID, name, renditionIds = [] } = report;
    return { ...report, id, name: name || reportTypeID || id, renditionIds };
  });
  return filterReadable(caids, completeReports);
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
const withUsualType = <Figure extends Pick<RunKeyFigure, 'screenLabelName'>>(
  figure: Figure,
): Figure => ({
  ...usualTypes[figure.screenLabelName],
  ...figure,
});

export const asReportResult = ({
  childReports = [],
  quickAnswers,
  ...run
}: SentRun): ReportResult => ({
  ...run,
  ...(quickAnswers && { quickAnswers: quickAnswers.map(withUsualType) }),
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
export async function withoutHiddenTotals(
  run: ReportResult,
  caids: readonly string[],
): Promise<ReportResult> {
  const areTotalsHidden = await checkTotalsHidden(caidsOfRun(run, caids));
  return areTotalsHidden ? withoutTotals(run) : run;
}

async function loadSentRuns(
  { type, childReports = [], reportTypeID, id, name: reportName }: ReportArtifact,
  caids: readonly string[],
): Promise<readonly SentRun[]> {
  if (type === 'REPORT_GROUP') return childReports;
  const runs = await remote.runs({ report: reportTypeID ?? id, caids });
  return runs.map((run) => ({ reportName, ...run }));
}

/** Returns the part of a run that the user may see, or `undefined` if they may not read it. */
async function readablePartOf(run: ReportResult, caids: readonly string[]) {
  const [readableRun] = await filterReadable(caidsOfRun(run, caids), [run]);
  return readableRun && withoutHiddenTotals(readableRun, caids);
}

/**
 * Returns the runs, the latest first. Runs without a date haven't finished yet and come before
 * them.
 */
export async function loadRuns(
  report: ReportArtifact,
  caids: readonly string[],
): Promise<ReportResult[]> {
  const sentRuns = await loadSentRuns(report, caids);
  const runs = await Promise.all(sentRuns.map((run) => readablePartOf(asReportResult(run), caids)));
  // "~" sorts behind all dates.
  const sortDateOf = (run: ReportResult) => run.runDate ?? (isRunning(run) ? '~' : '');
  return orderBy(compact(runs), [sortDateOf], ['desc']);
}
export const loadTransactions = async ({ id }: ReportResult): Promise<ReportTransaction[]> => {
  const transactions = await remote.transactions({ id });
  return transactions.map(({ quickAnswerFields = [], ...one }) => ({
    ...one,
    quickAnswerFields: quickAnswerFields.map(withUsualType),
  }));
};

interface ChangedFavorite {
  id: string;
  isFavorite: boolean;
  isSet: boolean;
}
export const saveFavorite = ({ id, isFavorite, isSet }: ChangedFavorite): Promise<unknown> =>
  isFavorite ? remote.addFavorite({ id, isSet }) : remote.deleteFavorite({ id, isSet });
export const deleteRuns = (ids: readonly string[]): Promise<unknown> => remote.deleteRuns({ ids });

export const nameOf = ({ customInfo, reportName, id }: ReportResult): string =>
  customInfo?.name || reportName || id;
export const datedNameOf = (run: ReportResult): string =>
  compact([nameOf(run), run.runDate && `(${dates.day(dayOf(run.runDate), 'short')})`]).join(' ');

/** Downloads a single file, or several files as one PDF or as a ZIP file. */
export async function downloadRuns(
  runs: readonly ReportResult[],
  { isMerged = false } = {},
): Promise<void> {
  const ids = runs.map(({ id }) => id);
  const [first] = runs;
  const isSingle = runs.length === 1;
  // Without `merge`, the service may send even a single file as a ZIP.
  const merge = isMerged || (isSingle && first!.fileFormat === 'PDF');
  const format = merge || isSingle ? first!.fileFormat?.toLowerCase() : 'zip';
  const usualName = compact([nameOf(first!), format]).join('.');
  const query = new URLSearchParams([...ids.map((id) => ['id', id]), ['merge', String(merge)]]);
  await saveFrom(usualName, `${serviceBase(entry)}${filesAddress}?${query}`, async () => {
    const { name = usualName, blob } = await download.files({}, { ids, merge });
    return newFile([blob], name, { type: blob.type });
  });
}
