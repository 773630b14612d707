import { inject } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { openPayroll } from '../payroll-for-tests';
import { CheckProcessingQueue } from '../services/check-processing-queue';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';

test('how much goes to each account can be changed on a check', async () => {
  const { state } = await openPayroll();
  const item = state.payeeList.find(({ worker }) => worker?.demographics?.partyName?.firstName === 'Anika')!;
  await inject(PayEntryStateManager).loadChecks([item]);
  const check = item.checks![0]!;
  check.addsToPayEarnings[0]!.enter('hours', '10');
  const [savings, account] = check.depositInstructions as [any, any];
  const shown = () => check.depositInstructions.map(({ depositAmount, depositPercent }) => `${depositAmount ?? `${depositPercent}%`}`);
  const save = () => inject(CheckProcessingQueue).save(state.dirtyChecks);
  expect(shown()).toEqual(['150', '100%']);

  account.enter('depositPercent', '');
  expect(check.hasFaultyEntries).toBe(true);
  account.enter('depositPercent', '101');
  expect(account.faultOf('depositPercent').fault).toBe('maxValue');
  account.enter('depositPercent', '60');
  savings.enter('depositAmount', '20');
  expect((await save()).refused).toEqual([]);
  expect([shown(), check.isUIDirty()]).toEqual([['20', '60%'], false]);

  savings.enter('depositAmount', '30');
  check.discardChanges();
  expect(shown()).toEqual(['20', '60%']);
});
