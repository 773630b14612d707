import { inject } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { openPayroll } from '../payroll-for-tests';
import { CheckProcessingQueue } from '../services/check-processing-queue';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';

test('The deposit amount of each account can be changed on a check', async () => {
  const { state } = await openPayroll();
  const item = state.payeeList.find(
    ({ worker }) => worker?.demographics?.partyName?.firstName === 'Anika',
  )!;
  await inject(PayEntryStateManager).loadChecks([item]);
  const check = item.checks![0]!;
  check.addsToPayEarnings[0]!.enter('hours', '10');
  const [savings, account] = check.depositInstructions as [any, any];
  const shown = () =>
    check.depositInstructions.map(
      ({ depositAmount, depositPercent }) => `${depositAmount ?? `${depositPercent}%`}`,
    );
  const save = () => inject(CheckProcessingQueue).save(state.dirtyChecks);
  expect(shown()).toEqual(['150', '100%']);

  account.enter('depositPercent', '');
  expect(check.hasFaultyEntries).toBe(true);
  account.enter('depositPercent', '101');
  expect(account.faultOf('depositPercent').fault).toBe('maxValue');
  account.enter('depositPercent', '60');
  savings.enter('depositAmount', '20');
  expect((await save()).refused).toEqual([]);
  expect(shown()).toEqual(['20', '60%']);
  expect(check.isUIDirty()).toBe(false);

  savings.enter('depositAmount', '30');
  check.discardChanges();
  expect(shown()).toEqual(['20', '60%']);
});

test('A deposit amount retyped after a lost response isn’t silently replaced by a colleague’s', async () => {
  const { state, stored, loseConnection } = await openPayroll();
  const item = state.payeeList.find(
    ({ worker }) => worker?.demographics?.partyName?.firstName === 'Anika',
  )!;
  await inject(PayEntryStateManager).loadChecks([item]);
  const check = item.checks![0]!;
  check.addsToPayEarnings[0]!.enter('hours', '10');
  const save = () => inject(CheckProcessingQueue).save(state.dirtyChecks);
  await save();
  check.depositInstructions[0]!.enter('depositAmount', '300');
  const reconnect = loseConnection('/save?');
  await save();
  reconnect();
  Object.assign(stored(item.id)[0]!.depositInstructions![0]!, { depositAmount: '400' });
  check.depositInstructions[0]!.enter('depositAmount', '150');
  await save();
  expect(
    check.conflicts.map(({ savedValue, ownValue }) => [`${savedValue}`, `${ownValue}`]),
  ).toEqual([['400', '150']]);
  check.resolveConflicts(true);
  await save();
  expect(`${check.depositInstructions[0]!.depositAmount}`).toBe('150');
});

test.each([
  ['a failure', { status: 503 }, 0],
  ['nothing', { body: { data: {} } }, 0],
  ['a failure, though it has it', { status: 504, isDone: true }, 1],
])(
  'A deposit amount counts as saved only if the service has it, whatever it responds: %s',
  async (_what, answer, saved) => {
    const { state, conditions } = await openPayroll();
    const item = state.payeeList.find(
      ({ worker }) => worker?.demographics?.partyName?.firstName === 'Anika',
    )!;
    await inject(PayEntryStateManager).loadChecks([item]);
    const check = item.checks![0]!;
    const save = () => inject(CheckProcessingQueue).save(state.dirtyChecks);
    check.addsToPayEarnings[0]!.enter('hours', '10');
    await save();
    check.depositInstructions[0]!.enter('depositAmount', '300');
    conditions.add({ address: '/save', times: 1, ...answer });
    expect((await save()).saved).toHaveLength(saved);
    expect(`${check.depositInstructions[0]!.depositAmount}`).toBe('300');
  },
);

test('Two accounts that end in the same digits keep separate deposit amounts', async () => {
  const { state, book } = await openPayroll();
  const item = state.payeeList.find(
    ({ worker }) => worker?.demographics?.partyName?.firstName === 'Anika',
  )!;
  const payee = book.payees.get(item.id)!;
  const account = (depositAmount: string) => ({
    name: 'Savings •••• 4418',
    depositPercent: null,
    depositAmount,
  });
  payee.deposits = [account('150'), account('20')];
  await inject(PayEntryStateManager).loadChecks([item]);
  const check = item.checks![0]!;
  const save = () => inject(CheckProcessingQueue).save(state.dirtyChecks);
  const shown = () => check.depositInstructions.map(({ depositAmount }) => `${depositAmount}`);
  check.addsToPayEarnings[0]!.enter('hours', '10');
  await save();
  expect(shown()).toEqual(['150', '20']);

  check.depositInstructions[1]!.enter('depositAmount', '35');
  await save();
  expect(shown()).toEqual(['150', '35']);
});

test('An account with an amount and 0 percent counts as a fixed amount', async () => {
  const { state, book } = await openPayroll();
  const item = state.payeeList.find(
    ({ worker }) => worker?.demographics?.partyName?.firstName === 'Anika',
  )!;
  book.payees.get(item.id)!.deposits = [
    { name: 'Savings', depositPercent: 0, depositAmount: '150' },
    { name: 'Checking', depositPercent: 99.9, depositAmount: 0 },
  ];
  await inject(PayEntryStateManager).loadChecks([item]);
  expect(item.checks![0]!.depositInstructions.map(({ kind }) => kind)).toEqual([
    'depositAmount',
    'depositPercent',
  ]);
});
