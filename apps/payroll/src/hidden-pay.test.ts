import { inject } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { openPayroll } from './payroll-for-tests';
import { CheckProcessingQueue } from './services/check-processing-queue';
import { CheckPreviewService } from './services/pay-entry-services';
import { CheckDetailStateManager } from './state/check-detail-state-manager';
import { PayEntryStateManager } from './state/pay-entry-state-manager';

const numbers = 'V1_WORKER_BANK_ACCOUNT_NUMBERS';

async function openCheck() {
  const payroll = await openPayroll();
  const entry = inject(PayEntryStateManager);
  const item = payroll.state.payeeList.find((one) => one.getFullNameV2(true).startsWith('Anika'))!;
  await entry.loadChecks([item]);
  const check = item.checks![0]!;
  const details = inject(CheckDetailStateManager);
  details.selectCheck(check);
  const reload = async () => {
    await entry.reload();
    await details.getWithholdingsData(check);
  };
  return { ...payroll, check, reload };
}

test('of a check that the user may not see the page has no figure, and the service gets it back as it was', async () => {
  const { state, sent, closeRights, check, reload } = await openCheck();
  const calculate = () => inject(CheckPreviewService).previewCheck(state.key.clientId, state.selectedPayPeriod!.primaryId, check);
  check.addsToPayEarnings[0]!.enter('hours', '10');
  await inject(CheckProcessingQueue).save(state.dirtyChecks);
  await reload();
  const regular = check.addsToPayEarnings[0]!;
  const figures = [check.netPayAmount, check.checkWithholdings!.federalWithholdings[0]!.taxAmount].map((one) => `"${one}"`);
  const onPage = () => JSON.stringify([check.toCheckRecord(), check.getWorker()]).replaceAll(/:([\d.]+)/g, ':"$1"');
  expect(figures.filter((one) => onPage().includes(one))).toEqual(figures);
  await calculate();

  closeRights('V1_PAYRATE_SALARY_AMOUNTS', 'V1_PAYROLL_OVERRIDES', 'V1_SSN_FEDERAL_ID', numbers);
  await reload();
  expect([check.total, regular.rateInForce, regular.total, state.savedTotals.amount]).toEqual([null, null, null, null]);
  expect(figures.filter((one) => onPage().includes(one))).toEqual([]);
  const { previewedCheck } = await calculate();
  expect(previewedCheck!.netPayAmount).toBeNull();
  const [open, hidden] = sent('/previewcheck');
  expect(hidden).toEqual(open);
});

test('accounts keep their numbers when somebody who may not see these changes how much each gets', async () => {
  const { state, sent, closeRights, check, reload } = await openCheck();
  const names = check.depositInstructions.map(({ name }) => name);
  closeRights(numbers);
  await reload();
  expect(check.depositInstructions.map(({ name }) => /\d/.test(name))).toEqual(names.map(() => false));
  check.depositInstructions[0]!.enter('depositAmount', '20');
  check.addsToPayEarnings[0]!.enter('hours', '10');
  expect((await inject(CheckProcessingQueue).save(state.dirtyChecks)).refused).toEqual([]);
  const [{ payees }] = sent('/save');
  expect(payees[0].checks[0].changes.depositInstructions.map(({ name }: { name: string }) => name)).toEqual(names);
});
