import { fileNameIn } from '@vandrel/framework/file-answer';
import { tableRowsIn } from '@vandrel/sandbox/tables';
import { expect, test } from 'vitest';
import type { CheckStubRecord } from '../src/records/records';
import { sumOf } from './amounts';
import { holdsOf } from './holds';
import { cashBreakdownFor } from './totals';
import { visitor } from './visitor-for-tests';

test('Pay from a manual check isn’t debited or deposited again, nor credited when it is voided', async () => {
  const { book, ask } = visitor('admin');
  const [payPeriod, next] = book.payPeriods.filter(
    (one) => one.payPeriodStatusType.id === 'INITIAL',
  );
  const bonus = {
    id: null,
    correlationId: 'bonus',
    changes: { clientPayCompId: '1006', overrideAmount: 1000 },
  };
  const changes = {
    checkType: { value: 'MANUAL' },
    checkParameters: { checkEntryMethod: 'ENTERED' },
    netPayAmount: 800,
  };
  const tax = { id: 'tax', name: 'Federal Income Tax', state: null, changes: { amount: 200 } };
  const checks = [
    { id: { correlationId: 'manual' }, changes, payComponents: [bonus], withholdings: [tax] },
  ];
  await ask(`/checks/${payPeriod!.primaryId.entityKey}/save`, { payees: [{ pk: '1', checks }] });
  const cash = (one = payPeriod!) => Object.values(cashBreakdownFor(book, one)).map(String);
  expect(cash()).toEqual(['1000', '800', '0', '0', '200']);

  payPeriod!.payPeriodStatusType.id = 'RELEASED';
  const payee = book.payees.get('1')!;
  book.voidCheck(next!, payee, book.checksOf(payPeriod!, payee)[0]!);
  expect(cash(next)).toEqual(['-1000', '-800', '0', '0', '-200']);
  const { data } = await ask<CheckStubRecord[]>(
    `/checkstubs?workerid=1&payperiodids=${payPeriod!.primaryId.entityKey}`,
  );
  expect(data.map(({ kind }) => kind)).toEqual(['CHECK']);
});

test('A company isn’t told to send child support that was left out of a check', async () => {
  const { book, ask } = visitor('admin');
  const payPeriod = book.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const payPeriodId = payPeriod.primaryId.entityKey;
  const { id, payComponents } = book.payStandard(payPeriod, book.payees.get('11')!);
  const support = payComponents.find(({ name }) => name === 'Child support')!;
  const changed = {
    id: support.id,
    correlationId: support.correlationId,
    changes: { blocked: true },
  };
  await ask(`/checks/${payPeriodId}/save`, {
    payees: [{ pk: '11', checks: [{ id, changes: {}, payComponents: [changed] }] }],
  });
  const { data } = await ask(`/payrollsubmissions/${payPeriodId}`, { submissionId: 'first' });
  expect(data.submission.responsibilityToRemitMessages).toEqual([]);
});

test('Social Security tax stops at its yearly limit, even across two checks in one payroll', async () => {
  const { book, ask } = visitor('admin');
  const payPeriod = book.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const checks = ['first', 'second'].map((correlationId) => {
    const bonus = {
      id: null,
      correlationId: `${correlationId}-1006`,
      changes: { clientPayCompId: '1006', overrideAmount: 168_600 },
    };
    return { id: { correlationId }, changes: {}, payComponents: [bonus] };
  });
  for (const check of checks)
    await ask(`/checks/${payPeriod.primaryId.entityKey}/save`, {
      payees: [{ pk: '4', checks: [check] }],
    });
  const taxes = book
    .checksOf(payPeriod, book.payees.get('4')!)
    .map((check) => check.checkWithholdings!.federalWithholdings[1]!);
  expect(
    taxes.map(({ isSocialSecurity, taxAmount }) => isSocialSecurity && Number(taxAmount) > 0),
  ).toEqual([true, false]);
});

test('A wire transfer covers all that the firm pays out, including company taxes but not deductions', async () => {
  const { book, ask, world } = visitor('admin');
  const payPeriod = book.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const bonus = {
    id: null,
    correlationId: 'bonus',
    changes: { clientPayCompId: '1006', overrideAmount: 150_000 },
  };
  const checks = [{ id: { correlationId: 'regular' }, changes: {}, payComponents: [bonus] }];
  await ask(`/checks/${payPeriod.primaryId.entityKey}/save`, { payees: [{ pk: '1', checks }] });
  const { deducted, companyTaxes } = cashBreakdownFor(book, payPeriod);
  const { netPayAmount, taxAmount } = book.allChecks(payPeriod)[0]!.check;
  const paidOut = sumOf([netPayAmount, taxAmount, companyTaxes]).asNumber();
  expect(holdsOf(book, payPeriod, world.now()).wireTransfer?.wireTransferAmount).toBe(paidOut);
  expect(Math.min(deducted.asNumber(), companyTaxes.asNumber())).toBeGreaterThan(0);
});

test('A report spreadsheet adds up its figures, and is named after the company and payday', async () => {
  const { book, ask, sandbox, company } = visitor('admin');
  const payPeriod = book.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const payPeriodId = payPeriod.primaryId.entityKey;
  const bonus = {
    id: null,
    correlationId: 'bonus',
    changes: { clientPayCompId: '1006', overrideAmount: 1000 },
  };
  await ask(`/checks/${payPeriodId}/save`, {
    payees: [
      { pk: '1', checks: [{ id: { correlationId: 'one' }, changes: {}, payComponents: [bonus] }] },
    ],
  });
  book.reportsOf(payPeriod).set('PYRJRN_XLSX', 0);
  const asked = new URLSearchParams({
    cltacctnbrs: `CA:${company.displayId}`,
    payperiodId: payPeriodId,
    report: 'PYRJRN_XLSX',
  });
  const answer = await sandbox.fetch(`/payroll-rem/preprocreports?${asked}`);
  expect(fileNameIn(answer.headers.get('content-disposition')!)).toBe(
    `PYRJRN_XLSX ${company.name} ${payPeriod.checkDate.day}.xlsx`,
  );
  const rows = await tableRowsIn(new File([await answer.blob()], 'journal.xlsx'));
  // As text, it would be "1000.00".
  expect(rows!.at(-1)!.slice(0, 3)).toEqual(['Total', '0', '1000']);
});

test('A time import recognizes accented names in files saved by spreadsheets on Windows', async () => {
  const { book, sandbox, company } = visitor('admin');
  const payPeriod = book.payPeriods.find((one) => one.payPeriodStatusType.id === 'INITIAL')!;
  const address = `/payroll-rem/timeimports/${payPeriod.primaryId.entityKey}`;
  const account = `cltacctnbrs=CA:${encodeURIComponent(company.displayId)}`;
  const form = new FormData();
  form.set(
    'file',
    new File([Buffer.from('Name,Regular\r\n"Valdés, Ines",8\r\n', 'latin1')], 'hours.csv'),
  );
  const { data } = await (
    await sandbox.fetch(`${address}?${account}`, { method: 'POST', body: form })
  ).json();
  const read = async () =>
    (await (await sandbox.fetch(`${address}/${data.id}?${account}`)).json()).data;
  await read();
  const { preview } = await read();
  expect(preview.workerChecks.map(({ worker }: any) => worker?.workerName)).toEqual([
    'Ines Valdés',
  ]);
});
