import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { payrollService } from '@vandrel/payroll/service';
import { expect, test, vi } from 'vitest';
import type { ReviewedPayroll } from '../reviewed-payroll';
import { ReportFiles } from './report-files';
import { PreprocessingReportHelper } from './report-list';

test('Reports downloaded in one file keep their own names, even if a name contains a comma', async () => {
  provide(LocaleService, { text: (key: string) => key });
  const ask = vi.spyOn(payrollService, 'allReports').mockResolvedValue(undefined);
  const list = new PreprocessingReportHelper();
  list.mergeCustomReports([
    { reportId: 'OURS1', reportName: 'Hours, by person' },
    { reportId: 'OURS2', reportName: 'Bonuses' },
  ]);
  const files = new ReportFiles({ key: {} } as ReviewedPayroll, list, '');
  await files.download(['OURS1_PDF', 'OURS2_PDF']);
  expect(ask.mock.lastCall).toMatchObject([{ reportDownloadNames: 'Hours by person,Bonuses' }]);
});
