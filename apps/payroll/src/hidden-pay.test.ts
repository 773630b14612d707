import { inject } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { sourceByAssignmentKind } from './assignments/assignment-sources';
import { catering } from './companies-for-tests';
import { openPayroll } from './payroll-for-tests';
import { CheckProcessingQueue } from './services/check-processing-queue';
import { CheckPreviewService } from './services/pay-entry-services';
import { CheckDetailStateManager } from './state/check-detail-state-manager';
import { PayEntryStateManager } from './state/pay-entry-state-manager';

const accountNumbersRight = 'V1_WORKER_BANK_ACCOUNT_NUMBERS';

async function openCheck() {
  const payroll = await openPayroll();
  const entry = inject(PayEntryStateManager);
  const payee = payroll.state.payeeList.find((one) =>
    one.getFullNameV2({ isFirstNameFirst: true }).startsWith('Anika'),
  )!;
  await entry.loadChecks([payee]);
  const check = payee.checks![0]!;
  const details = inject(CheckDetailStateManager);
  details.selectCheck(check);
  const reload = async () => {
    await entry.reload();
    await details.getWithholdingsData(check);
  };
  return { ...payroll, check, reload };
}

test('Hidden pay doesn’t reach the page, and the check is still sent to the service unchanged', async () => {
  const { state, bodiesSentTo, withdrawRights, check, reload } = await openCheck();
  const calculate = () =>
    inject(CheckPreviewService).previewCheck(
      state.key.clientId,
      state.selectedPayPeriod!.primaryId,
      check,
    );
  check.addsToPayEarnings[0]!.enter('hours', '10');
  await inject(CheckProcessingQueue).save(state.dirtyChecks);
  await reload();
  const regular = check.addsToPayEarnings[0]!;
  const netPay = `"${check.netPayAmount}"`;
  const tax = `"${check.checkWithholdings!.federalWithholdings[0]!.taxAmount}"`;
  /** Returns all data of the check on this page, with each number in quotes. */
  const dataOnPage = () =>
    JSON.stringify([check.toCheckRecord(), check.getWorker()]).replaceAll(/:([\d.]+)/g, ':"$1"');
  expect(dataOnPage()).toContain(netPay);
  expect(dataOnPage()).toContain(tax);
  await calculate();

  withdrawRights(
    'V1_PAYRATE_SALARY_AMOUNTS',
    'V1_PAYROLL_OVERRIDES',
    'V1_SSN_FEDERAL_ID',
    accountNumbersRight,
  );
  await reload();
  expect(check.total).toBe(null);
  expect(regular.rateInForce).toBe(null);
  expect(regular.total).toBe(null);
  expect(state.savedTotals.amount).toBe(null);
  expect(dataOnPage()).not.toContain(netPay);
  expect(dataOnPage()).not.toContain(tax);
  const { previewedCheck } = await calculate();
  expect(previewedCheck!.netPayAmount).toBeNull();
  const [sentWithRights, sentWithoutRights] = bodiesSentTo('/previewcheck');
  expect(sentWithoutRights).toEqual(sentWithRights);
});

test('After a failed or refused save, the user isn’t told that a hidden amount was replaced', async () => {
  const { state, conditions, withdrawRights, check, reload } = await openCheck();
  const saveAndCount = async () => {
    const { savedChecks } = await inject(CheckProcessingQueue).save(state.dirtyChecks);
    return savedChecks.length;
  };
  const enterBonus = (amount: string) =>
    check.addsToPayEarnings.find(({ name }) => name === 'Bonus')!.enter('overrideAmount', amount);
  enterBonus('500');
  await saveAndCount();
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  await reload();
  enterBonus('900');
  const messages = [{ messageId: 'PAY1', messageText: 'Not today.', messageStatus: 'ERROR' }];
  for (const answer of [{ status: 503 }, { body: { data: {}, messages } }]) {
    conditions.add({ address: '/save', times: 1, ...answer });
    expect(await saveAndCount()).toBe(0);
  }
  expect(await saveAndCount()).toBe(1);
});

test('A check with hidden pay isn’t treated as empty when its hours are cleared', async () => {
  const { state, withdrawRights, check, reload } = await openCheck();
  const lineOf = (name: string) => check.addsToPayEarnings.find((line) => line.name === name)!;
  lineOf('Regular').enter('hours', '10');
  lineOf('Bonus').enter('overrideAmount', '500');
  await inject(CheckProcessingQueue).save(state.dirtyChecks);
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  await reload();
  lineOf('Regular').enter('hours', '');
  expect(check.isEmpty).toBe(false);
});

test('A user who enters hours is warned if a hidden amount keeps them from being paid', async () => {
  const { state, withdrawRights, check, reload } = await openCheck();
  const [regular] = check.addsToPayEarnings;
  const save = () => inject(CheckProcessingQueue).save(state.dirtyChecks);
  regular!.enter('overrideAmount', '500');
  await save();
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  await reload();
  expect(check.messagesToShow).toEqual([]);
  const messageText = 'payroll.message.hiddenAmount';
  regular!.enter('hours', '40');
  expect(check.messagesToShow).toMatchObject([{ messageText, messageStatus: 'WARNING' }]);
  await save();
  expect(check.messagesToShow).toMatchObject([{ messageText, messageStatus: 'INFORMATION' }]);
});

test('The warning about a hidden amount appears only for the payee concerned', async () => {
  const { state, book, payPeriod } = await openPayroll({
    username: 'advisor',
    client: catering,
    headcount: 12,
  });
  const hourlyPayees = state.payeeList.filter(({ workerPayType }) => workerPayType === 'HOURLY');
  const payees = hourlyPayees.slice(0, 2);
  const [recordWithAmount] = payees.map(({ id }) =>
    book.payStandard(payPeriod, book.payees.get(id)!),
  );
  recordWithAmount!.payComponents[0]!.overrideAmount = 500;
  await inject(PayEntryStateManager).loadChecks(payees);
  const checks = payees.map((payee) => payee.checks![0]!);
  for (const check of checks) check.addsToPayEarnings[0]!.enter('hours', '30');
  const { savedChecks } = await inject(CheckProcessingQueue).save(state.dirtyChecks);
  expect(savedChecks).toEqual(checks);
  const [checkWithAmount, otherCheck] = checks;
  expect(checkWithAmount!.messagesToShow).toMatchObject([
    { messageText: expect.stringContaining('aren’t paid') },
  ]);
  expect(otherCheck!.messagesToShow).toEqual([]);
});

test('Changing a deposit amount keeps account numbers that the user may not see', async () => {
  const { state, bodiesSentTo, withdrawRights, check, reload } = await openCheck();
  const names = check.depositInstructions.map(({ name }) => name);
  withdrawRights(accountNumbersRight);
  await reload();
  for (const { name } of check.depositInstructions) expect(name).not.toMatch(/\d/);
  check.depositInstructions[0]!.enter('depositAmount', '20');
  check.addsToPayEarnings[0]!.enter('hours', '10');
  const { refusedChecks } = await inject(CheckProcessingQueue).save(state.dirtyChecks);
  expect(refusedChecks).toEqual([]);
  const [{ payees }] = bodiesSentTo('/save');
  const { depositInstructions } = payees[0].checks[0].changes;
  expect(depositInstructions.map(({ name }: { name: string }) => name)).toEqual(names);
});

test('A shift’s hidden extra pay is sent only when the shift is chosen, so a colleague’s later choice stays', async () => {
  const { state, bodiesSentTo, withdrawRights, check, reload, loseNextAnswer } = await openCheck();
  const [regular] = check.addsToPayEarnings;
  const save = async () => {
    await inject(CheckProcessingQueue).save(state.dirtyChecks);
    return bodiesSentTo('/save').at(-1).payees[0].checks[0].payComponents[0].changes;
  };
  regular!.enter('hours', '10');
  await save();
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  await reload();
  const target = { check, row: 0, line: regular! };
  const { rows } = await sourceByAssignmentKind.shift.loadOptions!(target, {
    page: 0,
    skip: 0,
    search: 'Night',
  });
  await sourceByAssignmentKind.shift.choose(target, rows);
  loseNextAnswer('/save');
  expect(await save()).toMatchObject({ shift: 'Night', shiftDifferential: { diffAmount: '1.50' } });
  await reload();
  expect(state.dirtyChecks).toEqual([]);
  regular!.enter('hours', '11');
  expect(await save()).toEqual({ hours: '11' });
});
