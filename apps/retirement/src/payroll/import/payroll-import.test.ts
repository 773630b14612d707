import { RestOperationError } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { ToastFactory } from '@vandrel/framework/toasts';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { beforeEach, expect, test, vi } from 'vitest';
import { rels } from '../../shared/codes';
import type { ImportedEmployee, ImportStatus } from '../../shared/contribution-records';
import type { CurrentSelection } from '../../shared/current-selection';
import { ask } from '../../shared/remote';
import { payrollImportService } from './import-service';
import { PayrollImport } from './payroll-import';

const offline = new RestOperationError('Offline');
const current = {
  plan: { id: 'P1', companies: [] },
  company: { companyId: 1, companyName: 'Bakery' },
} as CurrentSelection;
const running: ImportStatus = { importState: 'PROCESSING' };
const ready: ImportStatus = { importState: 'VALIDATED', employees: [{ employeeNumber: 7 }] };

const storedItems = new Map<string, string>();
function beginPayroll(): PayrollImport {
  const payroll = new PayrollImport('key', current);
  payroll.begin('2026-12-18', 'people');
  return payroll;
}
const minutes = (count: number) => vi.advanceTimersByTimeAsync(count * 60_000);

beforeEach(() => {
  vi.useFakeTimers();
  signInToSandbox('admin');
  storedItems.clear();
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => storedItems.get(key) ?? null,
    setItem: (key: string, value: string) => storedItems.set(key, value),
    removeItem: (key: string) => storedItems.delete(key),
  });
  vi.spyOn(payrollImportService, 'startFor').mockResolvedValue({ id: 'I1' });
  vi.spyOn(inject(ToastFactory), 'showSimpleToast').mockResolvedValue(() => undefined);
});

test('A payroll can be imported even if the browser’s storage is full', async () => {
  vi.spyOn(sessionStorage, 'setItem').mockImplementation(() => {
    throw new Error('No room');
  });
  vi.spyOn(payrollImportService, 'status').mockResolvedValue(ready);
  const payroll = beginPayroll();
  await Promise.all([payroll.importPeople([7]), minutes(1)]);
  expect(payroll.isUsable).toBe(true);
});

test('A long import is followed despite failed status requests, and a user who has left is notified', async () => {
  const status = vi.spyOn(payrollImportService, 'status').mockResolvedValue(running);
  const payroll = beginPayroll();
  const done = payroll.importPeople([7]);
  await minutes(20);
  status.mockRejectedValueOnce(offline).mockRejectedValueOnce(offline);
  await minutes(1);
  expect(payroll.isRunning).toBe(true);
  expect(payroll.failure).toBeUndefined();
  status.mockResolvedValue(ready);
  await minutes(1);
  await done;
  expect(payroll.isRunning).toBe(false);
  expect(payroll.isUsable).toBe(true);
  expect(inject(ToastFactory).showSimpleToast).toHaveBeenCalledOnce();
});

test.each([
  ['people', { employees: ready.employees }, true],
  ['only faults', { validations: [{ apiCode: 'noRows' }] }, false],
])(
  'An import with an unknown final state is finished once the service returns %s',
  async (_, found, isUsable) => {
    vi.spyOn(payrollImportService, 'status').mockResolvedValue({ importState: 'ENDED', ...found });
    const payroll = beginPayroll();
    await Promise.all([payroll.importPeople([7]), minutes(1)]);
    expect(payroll.isRunning).toBe(false);
    expect(payroll.isUsable).toEqual(isUsable);
  },
);

test('Corrected contributions are kept when more employees are selected, even if a request fails', async () => {
  let employees: ImportedEmployee[] = [];
  vi.spyOn(payrollImportService, 'startFor').mockImplementation(
    async (_current, _date, numbers) => {
      employees = numbers.map((employeeNumber) => ({ employeeNumber, salary: 900, hours: 80 }));
      return { id: `for ${numbers}` };
    },
  );
  vi.spyOn(payrollImportService, 'status').mockImplementation(async () => ({
    importState: 'VALIDATED',
    employees,
  }));
  const change = vi
    .spyOn(payrollImportService, 'change')
    .mockImplementation(async (_current, _id, number, changed) => {
      employees = employees.map((one) =>
        one.employeeNumber === number ? { ...one, ...changed } : one,
      );
      return { importState: 'VALIDATED', employees };
    });
  const payroll = beginPayroll();
  await payroll.importPeople([7, 8]);
  await payroll.change(7, { salary: 450 });
  change.mockRejectedValueOnce(offline);
  await payroll.importPeople([7, 8, 9]);
  expect(payroll.isUsable).toBe(false);
  expect(payroll.failure).toEqual(offline);
  await payroll.resume();
  await minutes(1);
  expect(payroll.employees.map(({ salary }) => salary)).toEqual([450, 900, 900]);
  expect(change.mock.lastCall).toEqual([current, 'for 7,8,9', 7, { salary: 450 }]);
});

test('A user who has left isn’t told that a payroll is ready if it can’t be used', async () => {
  vi.spyOn(payrollImportService, 'status').mockResolvedValue({ importState: 'REJECTED' });
  await beginPayroll().importPeople([7]);
  expect(vi.mocked(inject(ToastFactory).showSimpleToast).mock.lastCall![0]).toContain('.notReady');
});

test('An import whose status can’t be loaded stops waiting, and can be checked again', async () => {
  const status = vi.spyOn(payrollImportService, 'status').mockRejectedValue(offline);
  const payroll = beginPayroll();
  void payroll.importPeople([7]);
  await minutes(5);
  expect(payroll.isRunning).toBe(false);
  expect(payroll.failure).toEqual(offline);
  status.mockResolvedValue(ready);
  await payroll.resume();
  expect(payroll.isUsable).toBe(true);
  expect(payroll.failure).toBeUndefined();
});

test('Late responses for a discarded import are ignored, and its status isn’t requested again', async () => {
  const status = vi.spyOn(payrollImportService, 'status').mockResolvedValue(running);
  const payroll = beginPayroll();
  void payroll.importPeople([7]);
  await minutes(1);
  status.mockResolvedValue(ready);
  payroll.begin('2026-12-25', 'file');
  const requestCount = status.mock.calls.length;
  await minutes(1);
  expect(payroll.status).toBeUndefined();
  expect(payroll.draft).toEqual({ checkDate: '2026-12-25', submissionType: 'file' });
  expect(status.mock.calls).toHaveLength(requestCount);
});

test('A payroll that was submitted in another window isn’t submitted again', async () => {
  const status = vi.spyOn(payrollImportService, 'status').mockResolvedValue(ready);
  const submit = vi.spyOn(payrollImportService, 'submit');
  const payroll = beginPayroll();
  await payroll.importPeople([7]);
  status.mockResolvedValue({ ...ready, importState: 'SUBMITTED' });
  await payroll.submit();
  expect(payroll.draft!.confirmationNumber).toBe('');
  expect(submit.mock.calls).toEqual([]);
});

test('A payroll isn’t submitted while its status can’t be loaded, but the next attempt works', async () => {
  const status = vi.spyOn(payrollImportService, 'status').mockResolvedValue(ready);
  const submit = vi
    .spyOn(payrollImportService, 'submit')
    .mockResolvedValue({ confirmationNumber: 'C1' });
  const payroll = beginPayroll();
  await payroll.importPeople([7]);
  status.mockRejectedValueOnce(offline);
  await expect(payroll.submit()).rejects.toBe(offline);
  expect(submit).not.toHaveBeenCalled();
  expect(payroll.phase).toBeUndefined();
  await payroll.submit();
  expect(payroll.draft!.confirmationNumber).toBe('C1');
});

test('A payroll whose response is lost is submitted once, and a later check finds it', async () => {
  const status = vi.spyOn(payrollImportService, 'status').mockResolvedValue(ready);
  const payroll = beginPayroll();
  await Promise.all([payroll.importPeople([7]), minutes(1)]);
  const submit = vi.spyOn(payrollImportService, 'submit').mockRejectedValueOnce(offline);
  vi.spyOn(ask, 'rows').mockResolvedValue([
    { checkDate: '2026-12-18', confirmationNumber: 'C1' },
    { checkDate: '2026-12-04' },
  ]);
  status.mockResolvedValueOnce(ready).mockRejectedValueOnce(offline).mockRejectedValueOnce(offline);
  await payroll.submit();
  await payroll.submit();
  await payroll.findOut();
  expect(payroll.phase).toBe('unknown');
  expect(submit.mock.calls).toHaveLength(1);
  status.mockResolvedValue({ importState: 'SUBMITTED' });
  await payroll.findOut();
  expect(payroll.draft!.confirmationNumber).toBe('C1');
  expect(payroll.phase).toBeUndefined();
  expect(payroll.isUnfinished).toBe(false);
  expect(new PayrollImport('key', current).draft!.confirmationNumber).toBe('C1');
});

test.each([{ status: 422 }, { body: { missingBankInfo: true } }])(
  'The review is empty if the plan has no bank account to debit: %o',
  async (answer) => {
    vi.useRealTimers();
    vi.stubGlobal('location', new URL('http://localhost'));
    signInToSandbox('admin').conditions.add({ address: '/review/', ...answer });
    const company = {
      ...current.company,
      links: [{ rel: rels.import, href: '/retirement-rem/companies/1/imports' }],
    };
    expect(await payrollImportService.review({ ...current, company }, 'I1')).toBe(null);
  },
);
