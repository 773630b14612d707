import { addDays, today } from '@vandrel/core/day';
import type { PaidPayeeRecord } from '@vandrel/payroll/records';
import { payrollService } from '@vandrel/payroll/service';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { toPayeeDisplay } from '../shared/payees';
import { fetchNextPayPeriod } from './pay-periods';
import { voidableChecks } from './voidable-checks';

test.each<[string, Partial<PaidPayeeRecord>, string]>([
  [
    'a person',
    { workerNameLast: 'Ruiz', workerNameFirst: 'Ana', workerNameMiddleInitial: 'M' },
    'Ruiz, Ana M',
  ],
  [
    'with a nickname',
    { workerNameLast: 'Ruiz', workerNickname: 'Nan', workerNameMiddleInitial: 'M' },
    'Ruiz, Nan',
  ],
  [
    'with a preferred last name',
    { preferredLastName: 'Sol', workerNameLast: 'Ruiz', workerNameFirst: 'Ana' },
    'Sol, Ana',
  ],
  ['without a last name', { workerNameFirst: 'Ana', workerNameMiddleInitial: 'M' }, 'Ana M'],
  [
    'a contractor’s company',
    { indepContractorCompanyName: 'Ruiz Repairs', workerNameLast: 'Ruiz' },
    'Ruiz Repairs',
  ],
  ['a vendor', { isVendor: true, vendorId: 'V1', vendorName: 'County Court' }, 'County Court'],
])('Payees are listed by the right name: %s', (_, record, name) => {
  expect(toPayeeDisplay({ isVendor: false, workerId: '7', ...record }).name).toBe(name);
});

test('An employee’s checks of three years all load page by page, even after a failed request', async () => {
  const { world, conditions, fetch } = signInToSandbox('group');
  const company = world.company('A10150')!;
  const checks = voidableChecks(
    { id: company.people[0]!.workerId, isVendor: false },
    null,
    company.displayId,
  );
  const counts: number[] = [];
  const loadMore = async () => {
    await checks.more();
    counts.push(checks.rows.length);
  };
  for (let time = 0; time < 5; time += 1) await loadMore();
  conditions.add({ address: '/processedchecks', status: 500, times: 1 });
  await loadMore();
  expect(checks.state).toBe('failed');
  expect(checks.hasMore).toBe(true);
  while (checks.hasMore) await loadMore();
  expect(counts).toEqual([10, 20, 30, 40, 50, 50, 60, 70, 78]);
  const pages = fetch.mock.calls.map(([url]) =>
    new URL(`${url}`, 'http://x').searchParams.get('page'),
  );
  expect(pages).toEqual(['0', '1', '1']);
});

test('A check is voided with the next upcoming payroll, not with a past one that was never run', async () => {
  const { world } = signInToSandbox('admin');
  const [, bonuses, next] = world
    .book('payroll', 'A10071')
    .payPeriods.filter(({ checkDate }) => checkDate.day >= today());
  vi.useFakeTimers({
    toFake: ['Date'],
    now: new Date(`${addDays(bonuses!.checkDate.day, 1)}T12:00`),
  });
  const { payPeriodId } = await fetchNextPayPeriod('0071 4482');
  expect(payPeriodId).toBe(next!.primaryId.entityKey);
});

test('The payroll used to void a check can still be changed', async () => {
  signInToSandbox('admin');
  const clientId = '0071 4482';
  const { rows } = await payrollService.payPeriods({ clientId, page: 0, size: 50 });
  const { payPeriodId } = await fetchNextPayPeriod(clientId);
  expect(rows.map(({ primaryId }) => primaryId.entityKey)).toContain(payPeriodId);
  const change = { payPeriodId, autoDistBlocked: true, payrollClientInfo: {} };
  const changed = await payrollService.changeAutoDistribution({ clientId }, change);
  expect(changed?.payPeriod?.autoDistBlocked).toBe(true);
});
