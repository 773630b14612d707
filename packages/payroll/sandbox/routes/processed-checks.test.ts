import { expect, test } from 'vitest';
import type {
  CheckStubDetails,
  CheckStubLine,
  CheckStubRecord,
  PayeeRecord,
  PayPeriod,
  PayrollTotalsRecord,
  ProcessedPayPeriodRecord,
} from '../../src/records/records';
import { isOpen, isScheduled, type KeptPayPeriod } from '../pay-periods';
import { visitor } from '../visitor-for-tests';

const voidable = (workerId: string) =>
  `/processedchecks?workerid=CA:${workerId}&isvoidableonly=true`;

test('A voided check reduces the payroll it is voided with, and its payee can still be paid there', async () => {
  const { book, ask } = visitor('admin');
  const open = book.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const voidPayPeriodId = open.primaryId.entityKey;
  const { data } = await ask<ProcessedPayPeriodRecord[]>(voidable('1'));
  const stubId = `${data[0]!.workers![0]!.checks![0]!.workerPeriodCheckID}`;
  const request = {
    payeeId: '1',
    stubId,
    payPeriodId: `${data[0]!.payPeriodID}`,
    voidPayPeriodId,
    voidReasonCode: 'LOST',
  };
  expect((await ask('/processedchecks/void', request)).status).toBe(200);

  const totals = async () =>
    (await ask<PayrollTotalsRecord>(`/loadPayrollTotals?payperiodid=${voidPayPeriodId}`)).data
      .checkTotals;
  const paid = Number(book.checksOf(book.processed[0]!, book.payees.get('1')!)[0]!.grossAmount);
  expect(Number((await totals()).totalEarnings)).toBe(-paid);

  const checks = async () =>
    (await ask<PayeeRecord[]>(`/payees/${voidPayPeriodId}/checks`, { pks: ['1'] })).data[0]!
      .checks!;
  expect((await checks()).map(({ checkType }) => checkType.value)).toEqual(['REGULAR', 'VOID']);
  await ask(`/quickpayroll/paystandard/${voidPayPeriodId}`, {
    workerPKs: ['1'],
    isForUnpaid: true,
  });
  expect(Number((await totals()).totalEarnings)).toBe(0);

  const [, taken] = await checks();
  const stubs = async () =>
    (await ask<CheckStubRecord[]>('/checkstubs?workerid=1')).data.map(({ status }) => status);
  expect(await stubs()).toEqual(['VOIDED', 'PAID']);
  await ask(`/checks/${voidPayPeriodId}/delete`, { pk: '1', checkId: taken!.id.entityKey });
  expect(await stubs()).toEqual(['PAID', 'PAID']);
});

test('A check stub lists every deduction taken, including arrears', async () => {
  const { ask } = visitor('group', 'A10140');
  const { data } = await ask<CheckStubRecord[]>('/checkstubs?size=1');
  const { deductionAmount, deductions } = (
    await ask<CheckStubDetails>(`/checkstubs/${data[0]!.id}`)
  ).data;
  expect(deductions).toContainEqual({
    name: 'Medical plan',
    amount: 66.15,
    yearToDate: expect.anything(),
  });
  expect(deductions!.reduce((sum, { amount }) => sum + Number(amount), 0)).toBeCloseTo(
    Number(deductionAmount),
    5,
  );
});

test('If pay is too low, the stub shows only what was deducted, and a void refunds no more than that', async () => {
  const { ask, book } = visitor('group', 'A10140');
  const payPeriod = book.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const payee = book
    .payeesOf(payPeriod)
    .find(({ arrears, workerPayType }) => arrears && workerPayType === 'HOURLY')!;
  const check = structuredClone(book.payStandard(payPeriod, payee));
  check.payComponents.find(({ hours }) => hours)!.hours = 2;
  book.calculate(payPeriod, payee, check);
  book.keepCheck(payPeriod, payee, check);
  payPeriod.payPeriodStatusType.id = 'RELEASED';
  book.voidCheck(payPeriod, payee, check);
  const { data } = await ask<CheckStubRecord[]>(
    `/checkstubs?workerid=${payee.pk}&payperiodids=${payPeriod.primaryId.entityKey}`,
  );
  const details = await Promise.all(
    data.map(async ({ id }) => (await ask<CheckStubDetails>(`/checkstubs/${id}`)).data),
  );
  const medical = details.map(
    ({ deductions }) => deductions!.find(({ name }) => name === 'Medical plan')?.amount,
  );
  expect(medical).toEqual([check.grossAmount, -check.grossAmount!]);
});

test('An employee’s arrears decrease with each submitted payroll, and a void restores them', () => {
  const { book } = visitor('group', 'A10140');
  const [payPeriod, next] = book.payPeriods.filter((one) => isOpen(one) && isScheduled(one)) as [
    KeptPayPeriod,
    KeptPayPeriod,
  ];
  const payee = book.payeesOf(payPeriod).find(({ arrears }) => arrears)!;
  const owed = (one = next) =>
    book.payStandard(one, payee).payComponents.find(({ arrearsBalance }) => arrearsBalance)
      ?.arrearsBalance;
  const check = book.payStandard(payPeriod, payee);
  expect(owed(payPeriod)).toBe(92.3);
  expect(owed()).toBe(92.3);
  payPeriod.payPeriodStatusType.id = 'SUBMITTED';
  expect(owed()).toBe(72.3);
  payPeriod.payPeriodStatusType.id = 'RELEASED';
  expect(owed()).toBe(72.3);
  book.voidCheck(next, payee, check);
  expect(owed()).toBe(92.3);
});

test.each([
  ['the page asks in it', { 'accept-language': 'es' }],
  [
    'a window opens for who has chosen it',
    { 'accept-language': 'en-US', 'sec-fetch-mode': 'navigate' },
  ],
])('A check stub in Spanish has the same figures: %s', async (_why, headers) => {
  const { ask, sandbox, company, world } = visitor('employee');
  world.sessions.get('employee')!.user.preferences['language'] = 'es';
  const [latest] = (await ask<CheckStubRecord[]>('/checkstubs')).data;
  const { taxes, deductions } = (await ask<CheckStubDetails>(`/checkstubs/${latest!.id}`)).data;
  const path = `/payroll-rem/checkstubs/${latest!.id}?cltacctnbrs=CA:${encodeURIComponent(company.displayId)}`;
  const answer = await sandbox.fetch(path, { headers });
  const { data }: { data: CheckStubDetails } = await answer.json();
  expect([...data.taxes!, ...data.deductions!].map(({ name }) => name)).toEqual([
    'Impuesto federal sobre la renta',
    'Seguro Social',
    'Medicare',
    'Impuesto sobre la renta de Ohio',
    'Impuesto municipal de Columbus',
    'Plan médico',
    'Plan de jubilación',
    'Cuota sindical',
  ]);
  const figures = (lines: readonly CheckStubLine[]) =>
    lines.map(({ amount, yearToDate }) => [amount, yearToDate]);
  expect(figures([...data.taxes!, ...data.deductions!])).toEqual(
    figures([...taxes!, ...deductions!]),
  );
});

test('Three years of checks load page by page, each with its own number', async () => {
  const { ask } = visitor('group', 'A10150');
  const pages = [
    await ask<CheckStubRecord[]>('/checkstubs?size=500'),
    await ask<CheckStubRecord[]>('/checkstubs?size=500&page=1'),
  ];
  const stubs = pages.flatMap(({ data }) => data);
  expect(stubs).toHaveLength(936);
  expect(new Set(stubs.map(({ checkNumber }) => checkNumber)).size).toBe(936);
  const { data } = await ask<PayPeriod[]>('/payperiods?status=released&size=200');
  expect(data).toHaveLength(78);
});

test('Employees see only their own checks and can’t void them', async () => {
  const { ask } = visitor('employee');
  const { data } = await ask<CheckStubRecord[]>('/checkstubs?workerid=2');
  expect(data.map(({ payee, isVoidable }) => [payee!.workerId, isVoidable])).toEqual([
    ['1', false],
    ['1', false],
  ]);
  expect((await ask(voidable('1'))).status).toBe(403);
});

test('A former employee can still see their checks', async () => {
  const { company, ask } = visitor('employee');
  const [marisol, ...others] = company.people;
  company.people = others;
  company.inactivePeople = [...company.inactivePeople, { ...marisol!, status: 'left' }];
  const { data } = await ask<CheckStubRecord[]>('/checkstubs?own=true');
  expect(data.map(({ status }) => status)).toEqual(['PAID', 'PAID']);
});

test('Checks that the firm prints aren’t offered to the company for printing', async () => {
  const { ask, book } = visitor('admin', 'A10088');
  const payPeriod = book.payPeriods.find(
    ({ payPeriodStatusType }) => payPeriodStatusType.id === 'INITIAL',
  )!;
  const { entityKey } = payPeriod.primaryId;
  const [first, second] = book.payeesOf(payPeriod).filter(({ worker }) => worker);
  const checks = [first!, second!].map((payee) => book.payStandard(payPeriod, payee));
  book.submissions.set(payPeriod, { submissionId: 'S1', submittedAt: new Date(0).toISOString() });
  payPeriod.payPeriodStatusType.id = 'RELEASED';
  const listed = async () => {
    const { data: found } = await ask(`/reviewpayroll/loadCheckEarningTotals/${entityKey}`, {});
    const { data: left } = await ask('/processedPayroll/unprintedPayPeriods');
    return [found.checkTotals.map(({ checkId }: { checkId: string }) => checkId), left.length];
  };
  expect(await listed()).toEqual([[], 0]);
  checks[0]!.checkParameters.printLocationType = { value: 'COMPANY_POST_PROCESSING' };
  expect(await listed()).toEqual([[checks[0]!.id.entityKey], 1]);
  // Voided checks aren't included either, whichever payroll voided them.
  book.voidCheck(payPeriod, first!, checks[0]!);
  expect(await listed()).toEqual([[], 0]);
});
