import type { ProcessingStatusAnswer } from '@vandrel/payroll/records';
import type { payrollService } from '@vandrel/payroll/service';
import { expect, test, vi } from 'vitest';
import { ReportPollingContext } from './report-polling';

test('A report without a status stays pending, but not forever', async () => {
  vi.useFakeTimers();
  const processingStatus = vi.fn(
    async ({
      reports,
    }: Parameters<typeof payrollService.processingStatus>[0]): Promise<ProcessingStatusAnswer> => {
      return {
        reports: `${reports}`.includes('JOB_PDF')
          ? [{ report: 'JOB_PDF', status: 'COMPLETE' }]
          : [],
      };
    },
  );
  const heard = vi.fn();
  const context = new ReportPollingContext({ clientId: '1', payPeriodId: '2' }, heard, {
    processingStatus,
  });
  context.cachePendingReports(['JOB_PDF', 'LABOR_PDF']);
  context.startPolling();
  const end = vi.fn();
  void context.getPollingResponse().catch(end);
  await vi.advanceTimersByTimeAsync(9 * 60_000);
  expect(heard.mock.calls).toHaveLength(1);
  expect(processingStatus.mock.lastCall?.[0].reports).toBe('LABOR_PDF');
  expect(end.mock.calls).toHaveLength(0);
  await vi.advanceTimersByTimeAsync(2 * 60_000);
  expect(end.mock.lastCall?.[0].name).toBe('TimeoutError');
});
