import { inject } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { openPayroll } from '../payroll-for-tests';
import { CheckProcessingQueue } from '../services/check-processing-queue';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';

/** Opens a payroll with Anika Chowdhury, whose pay goes to two accounts. */
async function openAnikasPayroll() {
  const payroll = await openPayroll();
  const { state } = payroll;
  const payee = state.payeeList.find(
    ({ worker }) => worker?.demographics?.partyName?.firstName === 'Anika',
  )!;
  const loadCheck = async () => {
    await inject(PayEntryStateManager).loadChecks([payee]);
    return payee.checks![0]!;
  };
  const save = () => inject(CheckProcessingQueue).save(state.dirtyChecks);
  return { ...payroll, payee, loadCheck, save };
}

test('The deposit amount of each account can be changed on a check', async () => {
  const { loadCheck, save } = await openAnikasPayroll();
  const check = await loadCheck();
  check.addsToPayEarnings[0]!.enter('hours', '10');
  const [savings, checking] = check.depositInstructions as [any, any];
  expect(`${savings.depositAmount}`).toBe('150');
  expect(`${checking.depositPercent}`).toBe('100');

  checking.enter('depositPercent', '');
  expect(check.hasFaultyEntries).toBe(true);
  checking.enter('depositPercent', '101');
  expect(checking.faultOf('depositPercent').fault).toBe('maxValue');
  checking.enter('depositPercent', '60');
  savings.enter('depositAmount', '20');
  const { refusedChecks } = await save();
  expect(refusedChecks).toEqual([]);
  expect(`${savings.depositAmount}`).toBe('20');
  expect(`${checking.depositPercent}`).toBe('60');
  expect(check.isUIDirty()).toBe(false);

  savings.enter('depositAmount', '30');
  check.discardChanges();
  expect(`${savings.depositAmount}`).toBe('20');
});

test('A deposit amount retyped after a lost response isn’t silently replaced by a colleague’s', async () => {
  const { payee, loadCheck, save, storedChecksOf, loseConnection } = await openAnikasPayroll();
  const check = await loadCheck();
  check.addsToPayEarnings[0]!.enter('hours', '10');
  await save();
  check.depositInstructions[0]!.enter('depositAmount', '300');
  const reconnect = loseConnection('/save?');
  await save();
  reconnect();
  const [savedCheck] = storedChecksOf(payee.id);
  savedCheck!.depositInstructions![0]!.depositAmount = '400';
  check.depositInstructions[0]!.enter('depositAmount', '150');
  await save();
  const [conflict, ...otherConflicts] = check.conflicts;
  expect(`${conflict!.savedValue}`).toBe('400');
  expect(`${conflict!.ownValue}`).toBe('150');
  expect(otherConflicts).toEqual([]);
  check.resolveConflicts({ keepsOwn: true });
  await save();
  expect(`${check.depositInstructions[0]!.depositAmount}`).toBe('150');
});

type Visitor = Awaited<ReturnType<typeof openAnikasPayroll>>;
const refuseSave = ({ conditions }: Visitor) =>
  conditions.add({ address: '/save', status: 503, times: 1 });
const answerWithoutData = ({ conditions }: Visitor) =>
  conditions.add({ address: '/save', body: { data: {} }, times: 1 });
const loseSaveAnswer = ({ loseNextAnswer }: Visitor) => loseNextAnswer('/save', 504);
test.each([
  ['a failure', refuseSave, 0],
  ['no data', answerWithoutData, 0],
  ['a failure, although it has saved the amount', loseSaveAnswer, 1],
] as const)(
  'A deposit amount counts as saved only if the service has it, whatever it responds: %s',
  async (_, disturbSave, savedCount) => {
    const visitor = await openAnikasPayroll();
    const { loadCheck, save } = visitor;
    const check = await loadCheck();
    check.addsToPayEarnings[0]!.enter('hours', '10');
    await save();
    check.depositInstructions[0]!.enter('depositAmount', '300');
    disturbSave(visitor);
    const { savedChecks } = await save();
    expect(savedChecks).toHaveLength(savedCount);
    expect(`${check.depositInstructions[0]!.depositAmount}`).toBe('300');
  },
);

test('Two accounts that end in the same digits keep separate deposit amounts', async () => {
  const { payee, loadCheck, save, book } = await openAnikasPayroll();
  const account = (depositAmount: string) => ({
    name: 'Savings •••• 4418',
    depositPercent: null,
    depositAmount,
  });
  book.payees.get(payee.id)!.deposits = [account('150'), account('20')];
  const check = await loadCheck();
  const amounts = () => check.depositInstructions.map(({ depositAmount }) => `${depositAmount}`);
  check.addsToPayEarnings[0]!.enter('hours', '10');
  await save();
  expect(amounts()).toEqual(['150', '20']);

  check.depositInstructions[1]!.enter('depositAmount', '35');
  await save();
  expect(amounts()).toEqual(['150', '35']);
});

test('An account with an amount and 0 percent counts as a fixed amount', async () => {
  const { payee, loadCheck, book } = await openAnikasPayroll();
  book.payees.get(payee.id)!.deposits = [
    { name: 'Savings', depositPercent: 0, depositAmount: '150' },
    { name: 'Checking', depositPercent: 99.9, depositAmount: 0 },
  ];
  const check = await loadCheck();
  const [savings, checking] = check.depositInstructions;
  expect(savings!.kind).toBe('depositAmount');
  expect(checking!.kind).toBe('depositPercent');
});
