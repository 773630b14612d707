import { type Routes, refuse } from '@vandrel/sandbox/area';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { reportFormats, type TitledTable, zip } from '@vandrel/sandbox/files';
import { format } from 'date-fns';
import type {
  CustomReport,
  DeliveryInfoAnswer,
  ProcessingStatusAnswer,
  ReportFormat,
} from '../../src/records/records';
import { isZero, orZero, sumOf, zero } from '../amounts';
import { grossOf, hoursOf } from '../calculate';
import { listedName } from '../companies/payees';
import { refuseWith } from '../messages';
import type { KeptPayPeriod } from '../pay-periods';
import { canSeePay } from '../rights';
import { cashBreakdownFor } from '../totals';
import { type AreaRequest, answer, payPeriodOf, withPayPeriod } from './requests';

/** How long it takes to create one report. */
const creationTimeInMs = 250;

const customReports: readonly CustomReport[] = [
  { reportId: 'OURS1', reportName: 'Hours by person', formats: ['PDF', 'CSV'] },
];

const isReady = ({ book, world }: AreaRequest, payPeriod: KeptPayPeriod, key: string) => {
  const readyAt = book.reportTimesOf(payPeriod).get(key);
  return readyAt !== undefined && readyAt <= world.now().getTime();
};

/**
 * Reports of a payroll before it is submitted. They take some time: the page requests them, and
 * then asks for their status.
 */
export const reportRoutes: Routes<'payroll'> = {
  'GET /payroll-rem/runreport/preprocessdelivery/:payPeriodId': withPayPeriod(
    (_, { book, parameters }): DeliveryInfoAnswer => {
      const offered = {
        PYRJRN: true,
        PFEPREPRO: true,
        CASHREQ: true,
        EESHFLDEDNOTTKN: parameters['shortfalls'] === 'true',
        AGYVNDJRNL: [...book.payees.values()].some(({ agencyInfo }) => agencyInfo),
        JOB: parameters['jc'] === 'true',
        LABOR: parameters['ld'] === 'true',
      };
      const preProcReportItems = Object.entries(offered)
        .filter(([, isOffered]) => isOffered)
        .map(([id]) => ({
          id,
          reportPreferences: { csvAvailable: id === 'PYRJRN', excelAvailable: id === 'PYRJRN' },
        }));
      return { preprocessingReportsResponse: { preProcReportItems }, isPreviewComplete: false };
    },
  ),
  'GET /payroll-rem/preprocreports/customReports': () => answer(customReports),

  'POST /payroll-rem/runreport/generate': ({
    world,
    book,
    language,
    body: { reportPref, payrunID },
  }) => {
    const payPeriod = book.payPeriod(payrunID) ?? refuse(404);
    if (payPeriod.checkCount === 0) return refuseWith('REPORT106', { language });
    const keys: string[] = reportPref.flatMap(
      ({ id, pdfSelected, csvSelected, excelSelected }: Record<string, unknown>) => [
        ...(pdfSelected ? [`${id}_PDF`] : []),
        ...(csvSelected ? [`${id}_CSV`] : []),
        ...(excelSelected ? [`${id}_XLSX`] : []),
      ],
    );
    for (const [index, key] of keys.entries()) {
      const readyAt = world.now().getTime() + (index + 1) * creationTimeInMs;
      book.reportTimesOf(payPeriod).set(key, readyAt);
    }
    return answer({});
  },
  'GET /payroll-rem/preprocreports/processingStatus': withPayPeriod(
    (payPeriod, asked): ProcessingStatusAnswer => {
      const statusOf = (report: string) => {
        if (isReady(asked, payPeriod, report)) return 'COMPLETE';
        return asked.book.reportTimesOf(payPeriod).has(report) ? 'STARTED' : 'FAILED';
      };
      const keys = asked.parameters['reports']?.split(',') ?? [];
      return { reports: keys.map((report) => ({ report, status: statusOf(report) })) };
    },
  ),
  'POST /payroll-rem/runreport/multiplereportpreviewstatus': (asked) => {
    const requests: { payrunID: string; reportKeys: string[] }[] = asked.body;
    const isComplete = ({ payrunID, reportKeys }: (typeof requests)[number]) => {
      const payPeriod = asked.book.payPeriod(payrunID);
      return payPeriod !== undefined && reportKeys.every((key) => isReady(asked, payPeriod, key));
    };
    return answer(
      requests.map((request) => ({ ...request, isPreviewComplete: isComplete(request) })),
    );
  },

  'GET /payroll-rem/preprocreports': async (asked) => {
    const { report = '', reportDownloadName = report } = asked.parameters;
    const file = (await fileOf(asked, report, reportDownloadName)) ?? refuse(404);
    return fileAnswer(
      file.content,
      file.type,
      file.extension === 'pdf' ? 'inline' : 'attachment',
      `${datedName(asked, reportDownloadName)}.${file.extension}`,
    );
  },
  'GET /payroll-rem/preprocreports/downloadAll': async (asked) => {
    const names = asked.parameters['reportDownloadNames']?.split(',') ?? [];
    const keys = asked.parameters['reports']?.split(',') ?? [];
    const contentByFileName: Record<string, Uint8Array> = {};
    for (const [index, key] of keys.entries()) {
      const name = names[index] ?? key;
      const file = (await fileOf(asked, key, name)) ?? refuse(404);
      contentByFileName[`${name}.${file.extension}`] = file.content;
    }
    const content = zip(contentByFileName);
    return fileAnswer(
      content,
      'application/zip',
      'attachment',
      `${datedName(asked, 'reports')}.zip`,
    );
  },
};

/** Returns a file name with the company and date, for users who run several companies. */
const datedName = (asked: AreaRequest, name: string) =>
  [name, asked.company.name, payPeriodOf(asked)?.checkDate.day].join(' ');

/** Returns undefined if the user may not see pay, because every report contains it. */
async function fileOf(
  asked: AreaRequest,
  key: string,
  title: string,
): Promise<{ content: Uint8Array; type: string; extension: string } | undefined> {
  const payPeriod = payPeriodOf(asked);
  if (!canSeePay(asked) || !payPeriod || !isReady(asked, payPeriod, key)) return undefined;
  const [id = '', format = ''] = key.split('_');
  if (!Object.hasOwn(reportFormats, format)) return undefined;
  const { make, type } = reportFormats[format as ReportFormat];
  return {
    content: await make({ title, ...sheetOf(asked, payPeriod, id) }),
    type,
    extension: format.toLowerCase(),
  };
}

function sheetOf(
  { book, company }: AreaRequest,
  payPeriod: KeptPayPeriod,
  id: string,
): Omit<TitledTable, 'title'> {
  const dateText = (day: string) => format(`${day}T00:00`, 'MMM d, yyyy');
  const from = dateText(payPeriod.startDate.day);
  const to = dateText(payPeriod.endDate.day);
  const subtitle = `${company.name} · ${payPeriod.description}, ${from} – ${to}`;
  if (id === 'CASHREQ') {
    const { pay, alreadyPaid, deducted, companyTaxes, total } = cashBreakdownFor(book, payPeriod);
    const parts = {
      'Total pay': pay,
      ...(!isZero(alreadyPaid) && { 'Already paid by manual check': zero.minus(alreadyPaid) }),
      ...(!isZero(deducted) && { 'Deductions, which stay with the company': zero.minus(deducted) }),
      'Company’s share of Social Security and Medicare': companyTaxes,
      'Total debit': total,
    };
    return { subtitle, columns: ['', 'Amount'], rows: Object.entries(parts) };
  }
  const isVendorReport = id === 'AGYVNDJRNL';
  const payees = book
    .payeesOf(payPeriod)
    .filter((payee) => Boolean(payee.agencyInfo) === isVendorReport);
  const paidPayees = payees
    .map((payee) => ({ name: listedName(payee), checks: book.checksOf(payPeriod, payee) }))
    .filter(({ checks }) => checks.length > 0);
  const total = { name: 'Total', checks: paidPayees.flatMap(({ checks }) => checks) };
  const rows = [...paidPayees, total].map(({ name, checks }) => {
    const netPay = sumOf(checks.map((check) => orZero(check.netPayAmount ?? check.amount)));
    return [name, sumOf(checks.map(hoursOf)), sumOf(checks.map(grossOf)), netPay];
  });
  return { subtitle, columns: ['Name', 'Hours', 'Gross', 'Net'], rows };
}
