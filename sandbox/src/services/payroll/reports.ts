/*
 * Offers payroll reports, pretends that they take time, and returns them as files. A request to
 * generate only notes, for each report key, the time at which it will be ready. The status routes
 * compare that time with the clock, and a download is refused until it has passed. The content is
 * made at the download itself, from the book's checks at that moment. A key joins report id and
 * format, as in "PYRJRN_PDF", and must be the same in all of these steps.
 */
import type { CustomReport, DeliveryInfoAnswer, PayPeriod, ProcessingStatusAnswer, ReportFormat } from '@vandrel/app-payroll/remote';
import { orZero, sumOf } from './amounts';
import { grossOf, hoursOf } from './calculate';
import { csv, pdf, type Sheet, xlsx, zip } from './documents';
import { message } from './messages';
import { type Asked, answer, type PayrollService, payPeriodOf, refuse, withPayPeriod } from './requests';
import type { Payee } from './sample';

/** What a report takes to be made. */
const millisecondsEach = 250;

/**
 * The names here are the second part of a report key and, in lower case, the file's extension.
 */
const files: Record<ReportFormat, { make(sheet: Sheet): Uint8Array; type: string }> = {
  PDF: { make: pdf, type: 'application/pdf' },
  CSV: { make: csv, type: 'text/csv' },
  XLSX: { make: xlsx, type: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet' },
};

const customReports: readonly CustomReport[] = [{ reportId: 'OURS1', reportName: 'Hours by person', formats: ['PDF', 'CSV'] }];

/** When each report of a pay period is ready, by its key. */
type Queue = Map<string, number>;
/**
 * The outer map is keyed by the pay period object itself, not by its id, so a queue is found again
 * only with the same object.
 */
function queueOf({ var: { world } }: Asked, payPeriod: PayPeriod): Queue {
  const queues = world.part<Map<PayPeriod, Queue>>('payroll-reports', () => new Map());
  const queue = queues.get(payPeriod) ?? new Map();
  queues.set(payPeriod, queue);
  return queue;
}

/** Reports of a payroll before it is submitted. They take their time: who wants one asks for it, and then how far it is. */
export function reports(service: PayrollService) {
  service.get(
    '/runreport/preprocessdelivery/:payPeriodId',
    withPayPeriod((_, { req, var: { book } }): DeliveryInfoAnswer => {
      // The report on vendors is offered only if at least one payee has agency details.
      const hasVendors = [...book.payees.values()].some(({ agencyInfo }) => agencyInfo);
      const offered = {
        PYRJRN: true,
        PFEPREPRO: true,
        CASHREQ: true,
        EESHFLDEDNOTTKN: req.query('shortfalls') === 'true',
        AGYVNDJRNL: hasVendors,
        JOB: req.query('jc') === 'true',
        LABOR: req.query('ld') === 'true',
      };
      const preProcReportItems = Object.entries(offered)
        .filter(([, isOffered]) => isOffered)
        .map(([id]) => ({ id, reportPreferences: { csvAvailable: id === 'PYRJRN', excelAvailable: id === 'PYRJRN' } }));
      return { preprocessingReportsResponse: { preProcReportItems }, isPreviewComplete: false };
    }),
  );
  service.get('/preprocreports/customReports', (context) => context.json(answer(customReports)));

  service.post('/runreport/generate', async (context) => {
    const { reportPref, payrunID } = await context.req.json();
    const payPeriod = context.var.book.payPeriod(payrunID);
    if (!payPeriod) return refuse(context, 404);
    // A payroll without checks has nothing to report, so it is refused with a message before
    // anything is queued.
    if (payPeriod.checkCount === 0) return refuse(context, 409, [message({ id: 'REPORT106' }, context.var.language)]);
    const queue = queueOf(context, payPeriod);
    // One report can give several keys: with PDF and CSV selected, "PYRJRN" becomes "PYRJRN_PDF"
    // and "PYRJRN_CSV".
    const keys = reportPref.flatMap(({ id, pdfSelected, csvSelected, excelSelected }: Record<string, unknown>) => [
      ...(pdfSelected ? [`${id}_PDF`] : []),
      ...(csvSelected ? [`${id}_CSV`] : []),
      ...(excelSelected ? [`${id}_XLSX`] : []),
    ]);
    // Reports are ready one after the other: three keys take 250, 500 and 750 milliseconds. Asking
    // again for a key sets a new time, so a finished report goes back to "STARTED".
    for (const [at, key] of keys.entries()) queue.set(key, Date.now() + (at + 1) * millisecondsEach);
    return context.json(answer({}));
  });
  service.get(
    '/preprocreports/processingStatus',
    withPayPeriod((payPeriod, context): ProcessingStatusAnswer => {
      const queue = queueOf(context, payPeriod);
      const asked = context.req.query('reports')?.split(',') ?? [];
      // A key that nobody asked to generate is "FAILED", not "STARTED", so a client doesn't wait
      // for it forever.
      const statusOf = (report: string) => (queue.has(report) ? (queue.get(report)! <= Date.now() ? 'COMPLETE' : 'STARTED') : 'FAILED');
      return { reports: asked.map((report) => ({ report, status: statusOf(report) })) };
    }),
  );
  service.post('/runreport/multiplereportpreviewstatus', async (context) => {
    const requests = await context.req.json<{ payrunID: string; reportKeys: string[] }[]>();
    const isReady = ({ payrunID, reportKeys }: (typeof requests)[number]) => {
      const payPeriod = context.var.book.payPeriod(payrunID);
      // A key that isn't queued becomes NaN, and no comparison with NaN is true, so it counts as
      // not ready. An empty list of keys counts as ready if the pay period exists.
      return payPeriod !== undefined && reportKeys.every((key) => (queueOf(context, payPeriod).get(key) ?? Number.NaN) <= Date.now());
    };
    return context.json(answer(requests.map((request) => ({ ...request, isPreviewComplete: isReady(request) }))));
  });

  service.get('/preprocreports', (context) =>
    document(context, context.req.query('report') ?? '', context.req.query('reportDownloadName')),
  );
  service.get('/preprocreports/downloadAll', (context) => {
    const keys = context.req.query('reports')?.split(',') ?? [];
    const names = context.req.query('reportDownloadNames')?.split(',') ?? [];
    return archive(context, keys, names);
  });
}

/** The browser keeps no copy for its next user. A name from the address must not end its header early. */
const headersOf = (type: string, kind: 'inline' | 'attachment', name: string) => ({
  'cache-control': 'no-store',
  'content-type': type,
  'content-disposition': `${kind}; filename*=UTF-8''${encodeURIComponent(name)}`,
});

function fileOf(context: Asked, key: string): { content: Uint8Array; type: string; extension: string } | undefined {
  const payPeriod = payPeriodOf(context);
  const [id = '', format = ''] = key.split('_');
  const isReady = payPeriod && (queueOf(context, payPeriod).get(key) ?? Number.NaN) <= Date.now();
  // `Object.hasOwn` keeps a format such as "constructor" from finding an inherited member. The
  // format comes from the address, so the cast below holds only after this check.
  if (!isReady || !Object.hasOwn(files, format)) return undefined;
  const { make, type } = files[format as ReportFormat];
  return { content: make(sheetOf(context, payPeriod, id)), type, extension: format.toLowerCase() };
}

function document(context: Asked, key: string, name = key) {
  // A user who may not see pay gets the same 404 as for a report that isn't ready. PDFs open in
  // the browser, other formats are downloaded.
  const file = context.var.seesPay ? fileOf(context, key) : undefined;
  if (!file) return refuse(context, 404);
  const kind = file.extension === 'pdf' ? 'inline' : 'attachment';
  return context.body(file.content as Uint8Array<ArrayBuffer>, 200, headersOf(file.type, kind, `${name}.${file.extension}`));
}

function archive(context: Asked, keys: readonly string[], names: readonly string[]) {
  const made = keys.map((key, at) => ({ name: names[at] ?? key, file: context.var.seesPay ? fileOf(context, key) : undefined }));
  // The archive is complete or refused: a single report that isn't ready gives 404 for all of
  // them. Names belong to keys by position, and a missing name falls back to the key.
  if (made.some(({ file }) => !file)) return refuse(context, 404);
  const content = zip(Object.fromEntries(made.map(({ name, file }) => [`${name}.${file!.extension}`, file!.content])));
  return context.body(content as Uint8Array<ArrayBuffer>, 200, headersOf('application/zip', 'attachment', 'reports.zip'));
}

function sheetOf({ var: { book } }: Asked, payPeriod: PayPeriod, id: string): Sheet {
  const isVendors = id === 'AGYVNDJRNL';
  // Only this id lists the payees with agency details. Every other id lists the remaining payees,
  // with the same four columns.
  const payees = [...book.payees.values()].filter((payee) => Boolean(payee.agencyInfo) === isVendors);
  const nameOf = ({ worker, agencyInfo }: Payee) => {
    const { partyName, companyName } = worker?.demographics ?? {};
    // The agency's name comes first, then the company's, and only then the person's, as "Last,
    // First".
    return agencyInfo?.name ?? companyName ?? `${partyName?.lastName}, ${partyName?.firstName}`;
  };
  const rows = payees.flatMap((payee) => {
    const checks = book.checksOf(payPeriod, payee);
    // Payees without checks in this period get no row, so a sheet can consist of its heading
    // alone.
    if (checks.length === 0) return [];
    // A check without a net amount counts with its `amount` instead.
    const net = sumOf(checks.map((check) => orZero(check.netPayAmount ?? check.amount)));
    return [[nameOf(payee), sumOf(checks.map(hoursOf)).toString(2), sumOf(checks.map(grossOf)).toString(2), net.toString(2)]];
  });
  return { title: `${id} ${payPeriod.description}`, rows: [['Name', 'Hours', 'Gross', 'Net'], ...rows] };
}
