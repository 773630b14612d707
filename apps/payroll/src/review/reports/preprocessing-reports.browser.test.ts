import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import type { PaymentMethod } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { delay } from 'es-toolkit';
import { afterEach, expect, test, vi } from 'vitest';
import { bakery, catering } from '../../companies-for-tests';
import { openReview } from '../review-for-tests';
import { reviewedPayroll } from '../reviewed-payroll';
import { M3_HANDLER_ID, PreprocessingReports } from './preprocessing-reports';

Logger.get('vandrel.app.payroll.review.reports').level = 'OFF';
let leave: (() => void) | undefined;
afterEach(() => leave?.());

/** Opens the reports of a payroll. Records which reports are opened, and all messages. */
async function openReports(client: typeof bakery, paymentOverride?: PaymentMethod) {
  const service = await openReview(client);
  // Removes the vendor report, and adds one that the page doesn't know.
  service.alter('/preprocessdelivery', ({ data: { preprocessingReportsResponse: offered } }) => {
    offered.preProcReportItems = [
      ...offered.preProcReportItems.filter(({ id }: { id: string }) => id !== 'AGYVNDJRNL'),
      { id: 'NEW' },
    ];
  });
  const openedReports: string[] = [];
  vi.spyOn(payrollService, 'report').mockImplementation(
    async ({ report }) => void openedReports.push(`${report}`),
  );
  vi.spyOn(payrollService, 'allReports').mockImplementation(
    async ({ reports }) => void openedReports.push(`${reports}`),
  );
  const messages: object[] = [];
  const show = (group?: { messages: object[] }) => messages.push(...(group?.messages ?? []));
  inject(ServerMessageService).areas.attach(M3_HANDLER_ID, { show } as never);
  const page = {
    totalChecks: () => 1,
    paymentOverride: () => paymentOverride,
    pay: async () => '1',
  };
  const reports = new PreprocessingReports(reviewedPayroll(), page);
  const ends = reports.connect();
  leave = () => {
    for (const end of ends) end();
  };
  await expect.poll(() => reports.isLoading).toBe(false);
  const states = () =>
    reports.reports.map((report) => `${report.reportId} ${report.availableFormats[0]!.status}`);
  return { ...service, reports, openedReports, messages, states };
}

test('A small company’s reports are created automatically, and open together or as one file', async () => {
  const { reports, openedReports, states } = await openReports(catering);
  expect(states()).toEqual(['PYRJRN STARTED', 'CASHREQ STARTED']);
  await expect.poll(states).toEqual(['PYRJRN COMPLETE', 'CASHREQ COMPLETE']);
  reports.viewDownloadReports({ isView: true });
  reports.viewDownloadReports({ isView: false });
  expect(openedReports).toEqual(['PYRJRN_PDF', 'CASHREQ_PDF', 'PYRJRN_PDF,CASHREQ_PDF']);
});

test('Other companies’ reports are created on request in the chosen formats, and then open automatically', async () => {
  const { reports, openedReports, states, bodiesSentTo } = await openReports(bakery, 'SDACH');
  expect(states()).toEqual(['PYRJRN INIT', 'CASHREQ INIT']);
  reports.preprocessingReportsHelper.mergeClientReportPreference({
    PYRJRN: { selected: { isPdf: true, isCsv: true } },
  });
  reports.viewDownloadReports({ isView: false });
  reports.viewDownloadReports({ isView: true });
  expect(reports.disableDownloadAll).toBe(true);
  await expect.poll(() => openedReports).toEqual(['PYRJRN_PDF,PYRJRN_CSV,CASHREQ_PDF']);
  expect(reports.disableDownloadAll).toBe(false);
  const reportPref = [
    { id: 'PYRJRN', pdfSelected: true, csvSelected: true },
    { id: 'CASHREQ', pdfSelected: true },
  ];
  expect(bodiesSentTo('generate')).toMatchObject([
    { reportPref, reportID: ['PYRJRN', 'CASHREQ'], paymentOverride: 'SDACH' },
  ]);
});

test('A report list that is refused without naming any reports counts as a failure', async () => {
  const { reports, alter } = await openReports(bakery);
  alter('/preprocessdelivery', (answer) => {
    Object.assign(answer, {
      data: null,
      messages: [{ messageId: 'PR1', messageText: 'Not today.', messageStatus: 'ERROR' }],
    });
  });
  await reports.load();
  expect(reports.isLoading).toBe(false);
  expect(reports.isPreprocessingError).toBe(true);
});

test('A refused report request is shown and can be retried, and one failed report doesn’t affect the others', async () => {
  const { reports, messages, states, fetch, alter } = await openReports(bakery);
  fetch.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  reports.viewDownloadReports({ isView: true });
  await expect.poll(() => reports.isPreprocessingError).toBe(true);
  expect(messages).toHaveLength(1);
  expect(reports.disableDownloadAll).toBe(false);
  expect(states()).toEqual(['PYRJRN INIT', 'CASHREQ INIT']);

  let hasFailed = true;
  alter('/preprocreports/processingStatus', ({ data }) => {
    const cash = data.reports.find(({ report }: { report: string }) => report === 'CASHREQ_PDF');
    if (hasFailed && cash) cash.status = 'FAILED';
  });
  reports.retry();
  await expect.poll(states).toEqual(['PYRJRN COMPLETE', 'CASHREQ INIT']);
  expect(reports.isPreprocessingError).toBe(false);
  expect(reports.reports[1]!.availableFormats[0]!.hasFailed).toBe(true);
  hasFailed = false;
  void reports.startReportGeneration([reports.reports[1]!]);
  expect(states()).toEqual(['PYRJRN COMPLETE', 'CASHREQ STARTED']);
  await expect.poll(states).toEqual(['PYRJRN COMPLETE', 'CASHREQ COMPLETE']);
});

test('Reports don’t open after the user has left the page', async () => {
  const { reports, openedReports, requestsTo, alter } = await openReports(bakery);
  alter('/preprocreports/processingStatus', ({ data }) => {
    for (const one of data.reports) one.status = 'STARTED';
  });
  const statusRequestCount = () => requestsTo('processingStatus').length;
  reports.viewDownloadReports({ isView: true });
  await expect.poll(statusRequestCount).toBe(1);
  leave!();
  await delay(1200);
  expect(openedReports).toEqual([]);
  expect(statusRequestCount()).toBe(1);
});
