import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { RemoteOperationError, ValidationError } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject, provide } from '@vandrel/framework/injector';
import { messageTextOf, type VandrelMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import type { CheckRecord, PayPeriod } from '@vandrel/payroll/records';
import { beforeEach, expect, test, vi } from 'vitest';
import type { PayrollCheck } from '../model/payroll-check';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollDataService } from '../state/payroll-data-service';
import { PayrollState } from '../state/payroll-state';
import { CheckUtility } from './check-utility';

const area = 'messages';
const refused = {
  messageId: 'NETPAY101',
  messageText: 'Too much.',
  messageStatus: 'ERROR',
  entityIdList: [{ correlationId: 'new' }],
};
const reply = (messages: object[]) => ({
  payPeriodChecks: [],
  payPeriod: { primaryId: {} },
  totals: {},
  messages,
});

const saveChecks = vi.fn();
const getPayPeriod = vi.fn();
const deleteCheck = vi.fn();
const ask = vi.fn<INotificationService['displayDirtyMessage']>();
const answer = (value: string) => ask.mockResolvedValue({ value });
let utility: CheckUtility;
let check: PayrollCheck;
let shownMessages: string[] | undefined;

beforeEach(() => {
  saveChecks.mockReset().mockResolvedValue(reply([refused]));
  ask.mockReset();
  getPayPeriod.mockReset().mockResolvedValue({ payPeriodStatusType: { id: 'ENTRY' } });
  const getChecks = async () => [];
  provide(PayrollDataService, {
    saveChecks,
    getPayPeriod,
    deleteCheck,
    getChecks,
    getChecksToFillIn: getChecks,
  });
  provide(INotificationService, { displayDirtyMessage: ask });
  const record = {
    id: { correlationId: 'new' },
    checkType: { value: 'VENDOR' },
    amount: null,
    payComponents: [],
    depositInstructions: [],
  } as never as CheckRecord;
  const agencyInfo = { agencyId: { entityKey: 'V1' }, name: 'Harbor Savings', agencyType: '' };
  const totals = { amount: 0, hours: 0, checkCount: 0 };
  inject(PayEntryStateManager).receivePayees([
    { pk: 'V1', workerPayType: 'VENDOR', agencyInfo, totals, checks: [record] },
  ]);
  check = inject(PayrollState).payeeList[0]!.checks![0]!;
  check.enter('amount', '12.50');

  utility = inject(CheckUtility);
  utility.connect();
  shownMessages = undefined;
  const show = (group?: { messages: object[] }) => {
    shownMessages = group?.messages.map((message) => messageTextOf(message as VandrelMessage));
  };
  inject(ServerMessageService).areas.attach(area, { show } as never);
});

test('A refused check shows its error with the payee’s name, and blocks steps that need a saved check', async () => {
  await expect(utility.saveCheck(check, { m3HandlerId: area })).rejects.toMatchObject({
    severity: 'NONE',
  });
  expect(shownMessages).toEqual(['Harbor Savings: Too much.']);
  expect(`${check.amount}`).toBe('12.5');
  expect(utility.saveAllChecksSuccess).toBe(false);

  const messageGroup = {
    messages: [{ messageId: 'saveNetworkError', messageText: 'No connection.' }],
  };
  saveChecks.mockRejectedValue(new RemoteOperationError('', { messageGroup }));
  await utility.saveChecks(undefined, { m3HandlerId: area });
  expect(shownMessages).toEqual(['No connection.']);
  expect(check.isUIDirty()).toBe(true);
});

test('A save error disappears once the check is saved from another place', async () => {
  saveChecks.mockRejectedValueOnce(new RemoteOperationError(''));
  await utility.saveChecks(undefined, { m3HandlerId: area });
  expect(shownMessages).toHaveLength(1);
  saveChecks.mockResolvedValue({
    ...reply([]),
    payPeriodChecks: [{ ...check.toCheckRecord(), id: { correlationId: 'new', entityKey: '1' } }],
  });
  await utility.saveChecks([check], { m3HandlerId: 'details' });
  expect(check.isUIDirty()).toBe(false);
  expect(shownMessages).toBeUndefined();
});

test('A failed deletion stays visible until the check is deleted, even if other saves succeed', async () => {
  check.id = { correlationId: 'new', entityKey: '1' };
  deleteCheck
    .mockRejectedValueOnce(new RemoteOperationError(''))
    .mockResolvedValue({ payPeriod: { primaryId: {} } });
  await utility.deletePayPeriodCheck(check, area);
  saveChecks.mockResolvedValue({ ...reply([]), payPeriodChecks: [check.toCheckRecord()] });
  await utility.saveChecks([check], { m3HandlerId: area });
  expect(check.isUIDirty()).toBe(false);
  expect(shownMessages).toHaveLength(1);
  await utility.deletePayPeriodCheck(check, area);
  expect(check.arrayIndex).toBe(-1);
  expect(shownMessages).toBeUndefined();
});

test('Leaving unsaved checks asks first, and staying keeps them', async () => {
  answer('STAY');
  await expect(utility.navigateCheck()).rejects.toMatchObject({ name: 'UserCancellationError' });
  expect(`${check.amount}`).toBe('12.5');
  expect(saveChecks.mock.calls).toHaveLength(0);
  expect(ask.mock.lastCall?.[0]?.message).toMatchObject({
    text: 'payroll.unsaved.one',
    messageArgs: '1',
  });
  answer('SAVE');
  await expect(utility.navigateCheck()).rejects.toMatchObject({ name: 'UserCancellationError' });
  expect(`${check.amount}`).toBe('12.5');
  expect(saveChecks.mock.calls).toHaveLength(1);
  answer('LEAVE');
  await utility.navigateCheck();
  expect(check.amount).toBeUndefined();
  expect(check.isUIDirty()).toBe(false);
  expect(saveChecks.mock.calls).toHaveLength(1);
});

test('A user who leaves during a save waits for it, and is asked only about refused checks', async () => {
  const saved = promiseWithResolvers<object>();
  saveChecks.mockReturnValue(saved.promise);
  answer('LEAVE');
  const saving = utility.saveChecks(undefined, { m3HandlerId: area });
  const leaving = inject(FormManager).mayLeave();
  await expect.poll(() => saveChecks.mock.calls.length).toBe(1);
  expect(ask).not.toHaveBeenCalled();
  saved.resolve(reply([refused]));
  await Promise.all([saving, leaving]);
  expect(ask).toHaveBeenCalledOnce();
});

test('With auto-save, the user is kept from leaving only by checks that can’t be saved', async () => {
  inject(PayrollState).payrollPreferences = { implicitSave: true };
  await expect(utility.navigateCheck()).rejects.toMatchObject({ name: 'UserCancellationError' });
  expect(saveChecks.mock.calls).toHaveLength(1);
  expect(`${check.amount}`).toBe('12.5');
  expect(check.messages).toHaveLength(1);
});

test('If a colleague has submitted the payroll, the user isn’t asked to save changes it no longer accepts', async () => {
  const state = inject(PayrollState);
  const payPeriod = (id: string) =>
    ({ primaryId: { entityKey: 'P1' }, payPeriodStatusType: { id } }) as PayPeriod;
  state.selectedPayPeriod = payPeriod('ENTRY');
  const messages = [
    { messageId: 'ACCESS401', messageText: 'Press the button again.', messageStatus: 'ERROR' },
  ];
  saveChecks.mockRejectedValue(new ValidationError('', { messageGroup: { messages } }));
  getPayPeriod.mockResolvedValue(payPeriod('SUBMITTED'));
  const saving = utility.saveChecks(undefined, { m3HandlerId: area });
  // If the user leaves now, they wouldn't see that the save failed.
  await expect(utility.navigateCheck()).rejects.toMatchObject({ name: 'UserCancellationError' });
  await saving;
  expect(state.isOpenForEntry).toBe(false);
  expect(`${check.amount}`).toBe('12.5');
  expect(shownMessages).toEqual(['payroll.message.submitted']);
  await utility.navigateCheck();
  expect(ask).not.toHaveBeenCalled();
});

test('Pay typed after the leave question, while the next page is still opening, is asked about too', async () => {
  const endLeave = inject(FormManager).startLeave();
  answer('LEAVE');
  await utility.navigateCheck();
  check.enter('amount', '7');
  answer('STAY');
  await expect(utility.navigateCheck()).rejects.toMatchObject({ name: 'UserCancellationError' });
  expect(`${check.amount}`).toBe('7');
  endLeave();
});
