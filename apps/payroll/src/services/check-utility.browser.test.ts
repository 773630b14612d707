import { RemoteOperationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject, provide } from '@vandrel/framework/injector';
import { M3Service } from '@vandrel/framework/server-messages';
import { beforeEach, expect, test, vi } from 'vitest';
import { PayrollDataService } from '../data/payroll-data-service';
import type { PayrollCheck } from '../model/payroll-check';
import type { CheckRecord } from '../remote';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import { CheckUtility } from './check-utility';

const area = 'messages';
const refused = { messageId: 'NETPAY101', messageText: 'Too much.', messageStatus: 'ERROR', entityIdList: [{ correlationId: 'new' }] };
const reply = (messages: object[]) => ({
  data: { data: { payPeriodChecks: [], payPeriod: { primaryId: {} }, totals: {} }, messages },
});

const saveChecks = vi.fn();
const ask = vi.fn<() => Promise<boolean>>();
let utility: CheckUtility;
let check: PayrollCheck;
let shown: string[] | undefined;

beforeEach(() => {
  saveChecks.mockReset().mockResolvedValue(reply([refused]));
  ask.mockReset();
  provide(PayrollDataService, { saveChecks } as never);
  provide(FormManager, new FormManager(ask));
  const record = { id: { correlationId: 'new' }, checkType: { value: 'VENDOR' }, amount: null, payComponents: [] } as never as CheckRecord;
  const agencyInfo = { agencyId: { entityKey: 'V1' }, name: 'Harbor Savings', agencyType: '' };
  const totals = { amount: 0, hours: 0, checkCount: 0 };
  inject(PayEntryStateManager).receivePayees([{ pk: 'V1', workerPayType: 'VENDOR', agencyInfo, totals, checks: [record] }]);
  check = inject(PayrollState).payeeList[0]!.checks![0]!;
  check.enter('amount', '12.50');

  utility = inject(CheckUtility);
  utility.connect();
  shown = undefined;
  const show = (group?: { messages: object[] }) => {
    shown = group?.messages.map((message) => (message as typeof refused).messageText);
  };
  inject(M3Service).areas.attach(area, { show } as never);
});

test('what is refused shows with the payee’s name, and whoever needs a saved check goes no further', async () => {
  await expect(utility.saveCheck(check, { m3HandlerId: area })).rejects.toMatchObject({ severity: 'NONE' });
  expect([shown, `${check.amount}`, utility.saveAllChecksSuccess]).toEqual([['Harbor Savings: Too much.'], '12.5', false]);

  const messageGroup = { messages: [{ messageId: 'saveNetworkError', messageText: 'No connection.' }] };
  saveChecks.mockRejectedValue(new RemoteOperationError('', { messageGroup }));
  await utility.saveChecks(undefined, { m3HandlerId: area });
  expect([shown, check.isUIDirty()]).toEqual([['No connection.'], true]);
});

test('unsaved checks are asked about before they are left; who stays keeps them', async () => {
  ask.mockResolvedValue(false);
  await expect(utility.navigateCheck()).rejects.toMatchObject({ name: 'UserCancellationError' });
  expect(`${check.amount}`).toBe('12.5');
  ask.mockResolvedValue(true);
  await utility.navigateCheck();
  expect([check.amount, check.isUIDirty(), saveChecks.mock.calls.length]).toEqual([undefined, false, 0]);
});

test('whoever leaves while checks are on their way waits for them, and is asked only about what is refused', async () => {
  let answer = (_messages: object[]) => {};
  const answered = new Promise<object[]>((resolve) => {
    answer = resolve;
  });
  saveChecks.mockImplementation(async () => reply(await answered));
  ask.mockResolvedValue(true);
  const saving = utility.saveChecks(undefined, { m3HandlerId: area });
  const leaving = inject(FormManager).mayLeave();
  await expect.poll(() => saveChecks.mock.calls.length).toBe(1);
  expect(ask).not.toHaveBeenCalled();
  answer([refused]);
  await Promise.all([saving, leaving]);
  expect(ask).toHaveBeenCalledOnce();
});

test('who saves without being asked stays only with what cannot be saved', async () => {
  inject(PayrollState).payrollPreferences = { implicitSave: true };
  await expect(utility.navigateCheck()).rejects.toMatchObject({ name: 'UserCancellationError' });
  expect([saveChecks.mock.calls.length, `${check.amount}`, check.messages.length]).toEqual([1, '12.5', 1]);
});
