import { fileNameIn } from '@vandrel/framework/file-answer';
import { tableRowsIn } from '@vandrel/sandbox/tables';
import { mapValues } from 'es-toolkit';
import { expect, test } from 'vitest';
import type { CheckRecord, CheckStubRecord } from '../src/records/records';
import { sumOf } from './amounts';
import { bonusId } from './companies/catalogue';
import { holdsOf } from './holds';
import { isOpen, type KeptPayPeriod } from './pay-periods';
import { cashBreakdownFor } from './totals';
import { enteredCheck, enteredLine, visitor } from './visitor-for-tests';

test('Pay from a manual check isn’t debited or deposited again, nor credited when it is voided', async () => {
  const { book, payPeriod, ask, saveChecks } = visitor('admin');
  await saveChecks(payPeriod, '1', {
    ...enteredCheck('manual', enteredLine(bonusId, { overrideAmount: 1000 })),
    changes: {
      checkType: { value: 'MANUAL' },
      checkParameters: { checkEntryMethod: 'ENTERED' },
      netPayAmount: 800,
    },
    withholdings: [
      { id: 'tax', name: 'Federal Income Tax', state: null, changes: { amount: 200 } },
    ],
  });
  const cashFor = (one: KeptPayPeriod) => mapValues(cashBreakdownFor(book, one), Number);
  expect(cashFor(payPeriod)).toEqual({
    pay: 1000,
    alreadyPaid: 800,
    deducted: 0,
    companyTaxes: 0,
    total: 200,
  });

  payPeriod.payPeriodStatusType.id = 'RELEASED';
  const nextPayPeriod = book.payPeriods.find(isOpen)!;
  const payee = book.payees.get('1')!;
  book.voidCheck(nextPayPeriod, payee, book.checksOf(payPeriod, payee)[0]!);
  expect(cashFor(nextPayPeriod)).toEqual({
    pay: -1000,
    alreadyPaid: -800,
    deducted: 0,
    companyTaxes: 0,
    total: -200,
  });
  const { data } = await ask<CheckStubRecord[]>(
    `/checkstubs?workerid=1&payperiodids=${payPeriod.primaryId.entityKey}`,
  );
  expect(data.map(({ kind }) => kind)).toEqual(['CHECK']);
});

test('A company isn’t told to send child support that was left out of a check', async () => {
  const { book, payPeriod, ask, saveChecks } = visitor('admin');
  const check = book.payStandard(payPeriod, book.payees.get('11')!);
  const { id, correlationId } = check.payComponents.find(({ name }) => name === 'Child support')!;
  await saveChecks(payPeriod, '11', {
    id: check.id,
    changes: {},
    payComponents: [{ id, correlationId, changes: { blocked: true } }],
  });
  const { data } = await ask(`/payrollsubmissions/${payPeriod.primaryId.entityKey}`, {
    submissionId: 'first',
  });
  expect(data.submission.responsibilityToRemitMessages).toEqual([]);
});

test('Social Security tax stops at its yearly limit, even across two checks in one payroll', async () => {
  const { book, payPeriod, saveChecks } = visitor('admin');
  const yearlyLimit = enteredLine(bonusId, { overrideAmount: 168_600 });
  await saveChecks(payPeriod, '4', enteredCheck('first', yearlyLimit));
  await saveChecks(payPeriod, '4', enteredCheck('second', yearlyLimit));

  const [first, second] = book.checksOf(payPeriod, book.payees.get('4')!);
  const socialSecurityOn = (check: CheckRecord) => {
    const taxes = check.checkWithholdings!.federalWithholdings;
    return Number(taxes.find(({ isSocialSecurity }) => isSocialSecurity)!.taxAmount);
  };
  expect(socialSecurityOn(first!)).toBeGreaterThan(0);
  expect(socialSecurityOn(second!)).toBe(0);
});

test('A wire transfer covers all that the firm pays out, including company taxes but not deductions', async () => {
  const { book, payPeriod, saveChecks, world } = visitor('admin');
  const bonus = enteredLine(bonusId, { overrideAmount: 150_000 });
  await saveChecks(payPeriod, '1', enteredCheck('regular', bonus));
  const { deducted, companyTaxes } = cashBreakdownFor(book, payPeriod);
  const { netPayAmount, taxAmount } = book.allChecks(payPeriod)[0]!.check;
  const paidOut = sumOf([netPayAmount, taxAmount, companyTaxes]).asNumber();
  expect(holdsOf(book, payPeriod, world.now()).wireTransfer?.wireTransferAmount).toBe(paidOut);
  expect(deducted.asNumber()).toBeGreaterThan(0);
  expect(companyTaxes.asNumber()).toBeGreaterThan(0);
});

test('A report spreadsheet adds up its figures, and is named after the company and payday', async () => {
  const { book, payPeriod, saveChecks, sandbox, company } = visitor('admin');
  const bonus = enteredLine(bonusId, { overrideAmount: 1000 });
  await saveChecks(payPeriod, '1', enteredCheck('regular', bonus));
  book.reportTimesOf(payPeriod).set('PYRJRN_XLSX', 0);
  const query = new URLSearchParams({
    cltacctnbrs: `CA:${company.displayId}`,
    payperiodId: payPeriod.primaryId.entityKey,
    report: 'PYRJRN_XLSX',
  });
  const answer = await sandbox.fetch(`/payroll-rem/preprocreports?${query}`);
  expect(fileNameIn(answer.headers.get('content-disposition')!)).toBe(
    `PYRJRN_XLSX ${company.name} ${payPeriod.checkDate.day}.xlsx`,
  );
  const rows = await tableRowsIn(new File([await answer.blob()], 'journal.xlsx'));
  // As text, it would be "1000.00".
  expect(rows!.at(-1)!.slice(0, 3)).toEqual(['Total', '0', '1000']);
});

test('A time import recognizes accented names in files saved by spreadsheets on Windows', async () => {
  const { payPeriod, sandbox, company } = visitor('admin');
  const address = `/payroll-rem/timeimports/${payPeriod.primaryId.entityKey}`;
  const account = `cltacctnbrs=CA:${encodeURIComponent(company.displayId)}`;
  const fileContent = Buffer.from('Name,Regular\r\n"Valdés, Ines",8\r\n', 'latin1');
  const form = new FormData();
  form.set('file', new File([fileContent], 'hours.csv'));
  const uploaded = await sandbox.fetch(`${address}?${account}`, { method: 'POST', body: form });
  const { data: analysis } = await uploaded.json();
  const readAnalysis = async () => {
    const answer = await sandbox.fetch(`${address}/${analysis.id}?${account}`);
    return (await answer.json()).data;
  };
  // The first time, the analysis is still running.
  await readAnalysis();
  const { preview } = await readAnalysis();
  expect(preview.workerChecks.map(({ worker }: any) => worker?.workerName)).toEqual([
    'Ines Valdés',
  ]);
});
