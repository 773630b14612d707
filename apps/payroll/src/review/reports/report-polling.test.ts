import type { ProcessingStatusAnswer } from '@vandrel/payroll/records';
import type { payrollService } from '@vandrel/payroll/service';
import { expect, test, vi } from 'vitest';
import { ReportPollingContext } from './report-polling';

test('A report without a status stays pending, but not forever', async () => {
  vi.useFakeTimers();
  type Request = Parameters<typeof payrollService.processingStatus>[0];
  const processingStatus = vi.fn(async ({ reports }: Request): Promise<ProcessingStatusAnswer> => {
    const isAboutJobs = `${reports}`.includes('JOB_PDF');
    return { reports: isAboutJobs ? [{ report: 'JOB_PDF', status: 'COMPLETE' }] : [] };
  });
  const receive = vi.fn();
  const key = { clientId: '1', payPeriodId: '2' };
  const context = new ReportPollingContext(key, receive, { processingStatus });
  context.cachePendingReports(['JOB_PDF', 'LABOR_PDF']);
  context.startPolling();
  const fail = vi.fn();
  void context.getPollingResponse().catch(fail);
  await vi.advanceTimersByTimeAsync(9 * 60_000);
  expect(receive.mock.calls).toHaveLength(1);
  expect(processingStatus.mock.lastCall?.[0].reports).toBe('LABOR_PDF');
  expect(fail.mock.calls).toHaveLength(0);
  await vi.advanceTimersByTimeAsync(2 * 60_000);
  expect(fail.mock.lastCall?.[0].name).toBe('TimeoutError');
});
