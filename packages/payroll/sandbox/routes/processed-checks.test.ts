import { sumBy } from 'es-toolkit';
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
  const { book, payPeriod, ask } = visitor('admin');
  const voidPayPeriodId = payPeriod.primaryId.entityKey;
  const { data } = await ask<ProcessedPayPeriodRecord[]>(voidable('1'));
  const [paidPayPeriod] = data;
  const [paidCheck] = paidPayPeriod!.workers![0]!.checks!;
  const voiding = await ask('/processedchecks/void', {
    payeeId: '1',
    stubId: `${paidCheck!.workerPeriodCheckID}`,
    payPeriodId: `${paidPayPeriod!.payPeriodID}`,
    voidPayPeriodId,
    voidReasonCode: 'LOST',
  });
  expect(voiding.status).toBe(200);

  const totalEarnings = async () => {
    const totals = await ask<PayrollTotalsRecord>(
      `/loadPayrollTotals?payperiodid=${voidPayPeriodId}`,
    );
    return Number(totals.data.checkTotals.totalEarnings);
  };
  const [voidedCheck] = book.checksOf(book.releasedPayPeriods[0]!, book.payees.get('1')!);
  expect(await totalEarnings()).toBe(-Number(voidedCheck!.grossAmount));

  const payee = await ask<PayeeRecord[]>(`/payees/${voidPayPeriodId}/checks`, { pks: ['1'] });
  const [newCheck, voidingCheck] = payee.data[0]!.checks!;
  expect(newCheck!.checkType.value).toBe('REGULAR');
  expect(voidingCheck!.checkType.value).toBe('VOID');
  await ask(`/quickpayroll/paystandard/${voidPayPeriodId}`, {
    workerPKs: ['1'],
    isForUnpaid: true,
  });
  expect(await totalEarnings()).toBe(0);

  const stubStatuses = async () => {
    const stubs = await ask<CheckStubRecord[]>('/checkstubs?workerid=1');
    return stubs.data.map(({ status }) => status);
  };
  expect(await stubStatuses()).toEqual(['VOIDED', 'PAID']);
  // Deleting the voiding check makes the paid one valid again.
  const checkId = voidingCheck!.id.entityKey;
  await ask(`/checks/${voidPayPeriodId}/delete`, { pk: '1', checkId });
  expect(await stubStatuses()).toEqual(['PAID', 'PAID']);
});

test('A check stub lists every deduction taken, including arrears', async () => {
  const { ask } = visitor('group', 'A10140');
  const stubs = await ask<CheckStubRecord[]>('/checkstubs?size=1');
  const stub = await ask<CheckStubDetails>(`/checkstubs/${stubs.data[0]!.id}`);
  const { deductionAmount, deductions } = stub.data;
  expect(deductions).toContainEqual({
    name: 'Medical plan',
    amount: 66.15,
    yearToDate: expect.anything(),
  });
  const total = sumBy(deductions!, ({ amount }) => Number(amount));
  expect(total).toBeCloseTo(Number(deductionAmount), 5);
});

test('If pay is too low, the stub shows only what was deducted, and a void refunds no more than that', async () => {
  const { ask, book, payPeriod } = visitor('group', 'A10140');
  const payee = book
    .payeesOf(payPeriod)
    .find(({ arrears, workerPayType }) => arrears && workerPayType === 'HOURLY')!;
  const check = structuredClone(book.payStandard(payPeriod, payee));
  check.payComponents.find(({ hours }) => hours)!.hours = 2;
  book.calculate(payPeriod, payee, check);
  book.storeCheck(payPeriod, payee, check);
  payPeriod.payPeriodStatusType.id = 'RELEASED';
  book.voidCheck(payPeriod, payee, check);
  const { data } = await ask<CheckStubRecord[]>(
    `/checkstubs?workerid=${payee.pk}&payperiodids=${payPeriod.primaryId.entityKey}`,
  );
  const medicalPlanOn = async ({ id }: CheckStubRecord) => {
    const stub = await ask<CheckStubDetails>(`/checkstubs/${id}`);
    return stub.data.deductions!.find(({ name }) => name === 'Medical plan')?.amount;
  };
  const [paidStub, voidingStub] = data;
  expect(await medicalPlanOn(paidStub!)).toBe(check.grossAmount);
  expect(await medicalPlanOn(voidingStub!)).toBe(-check.grossAmount!);
});

test('An employee’s arrears decrease with each submitted payroll, and a void restores them', () => {
  const { book } = visitor('group', 'A10140');
  const [payPeriod, next] = book.payPeriods.filter((one) => isOpen(one) && isScheduled(one)) as [
    KeptPayPeriod,
    KeptPayPeriod,
  ];
  const payee = book.payeesOf(payPeriod).find(({ arrears }) => arrears)!;
  const arrearsIn = (one: KeptPayPeriod) => {
    const { payComponents } = book.payStandard(one, payee);
    return payComponents.find(({ arrearsBalance }) => arrearsBalance)?.arrearsBalance;
  };
  const check = book.payStandard(payPeriod, payee);
  expect(arrearsIn(payPeriod)).toBe(92.3);
  expect(arrearsIn(next)).toBe(92.3);
  payPeriod.payPeriodStatusType.id = 'SUBMITTED';
  expect(arrearsIn(next)).toBe(72.3);
  payPeriod.payPeriodStatusType.id = 'RELEASED';
  expect(arrearsIn(next)).toBe(72.3);
  book.voidCheck(next, payee, check);
  expect(arrearsIn(next)).toBe(92.3);
});

test.each([
  ['the page requests it in Spanish', { 'accept-language': 'es' }],
  [
    'a user who prefers Spanish opens it in a new window',
    { 'accept-language': 'en-US', 'sec-fetch-mode': 'navigate' },
  ],
])('A check stub in Spanish has the same figures: %s', async (_why, headers) => {
  const { ask, sandbox, company, world } = visitor('employee');
  world.sessions.get('employee')!.user.preferences['language'] = 'es';
  const stubs = await ask<CheckStubRecord[]>('/checkstubs');
  const path = `/checkstubs/${stubs.data[0]!.id}`;
  const english = await ask<CheckStubDetails>(path);
  const account = `CA:${encodeURIComponent(company.displayId)}`;
  const answer = await sandbox.fetch(`/payroll-rem${path}?cltacctnbrs=${account}`, { headers });
  const spanish: { data: CheckStubDetails } = await answer.json();

  const linesOf = ({ taxes, deductions }: CheckStubDetails) => [...taxes!, ...deductions!];
  expect(linesOf(spanish.data).map(({ name }) => name)).toEqual([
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
  expect(figures(linesOf(spanish.data))).toEqual(figures(linesOf(english.data)));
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
  const voiding = await ask(voidable('1'));
  expect(voiding.status).toBe(403);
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
  const { ask, book, payPeriod } = visitor('admin', 'A10088');
  const { entityKey } = payPeriod.primaryId;
  const [payee, otherPayee] = book.payeesOf(payPeriod).filter(({ worker }) => worker);
  const check = book.payStandard(payPeriod, payee!);
  book.payStandard(payPeriod, otherPayee!);
  book.submissions.set(payPeriod, { submissionId: 'S1', submittedAt: new Date(0).toISOString() });
  payPeriod.payPeriodStatusType.id = 'RELEASED';
  const listedChecks = async () => {
    const { data } = await ask(`/reviewpayroll/loadCheckEarningTotals/${entityKey}`, {});
    return data.checkTotals.map(({ checkId }: { checkId: string }) => checkId);
  };
  const unprintedPayPeriods = async () => {
    const { data } = await ask('/processedPayroll/unprintedPayPeriods');
    return data;
  };
  expect(await listedChecks()).toEqual([]);
  expect(await unprintedPayPeriods()).toEqual([]);

  check.checkParameters.printLocationType = { value: 'COMPANY_POST_PROCESSING' };
  expect(await listedChecks()).toEqual([check.id.entityKey]);
  expect(await unprintedPayPeriods()).toHaveLength(1);

  // Voided checks aren't included either, whichever payroll voided them.
  book.voidCheck(payPeriod, payee!, check);
  expect(await listedChecks()).toEqual([]);
  expect(await unprintedPayPeriods()).toEqual([]);
});
