import { inject, provide } from '@vandrel/framework/injector';
import { DirtyPromptMessage, VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import { M3Service } from '@vandrel/framework/server-messages';
import { expect, test, vi } from 'vitest';
import type { ChecksItem } from '../model/checks-item';
import { openPayroll } from '../payroll-for-tests';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { CheckDetailController, messagesOf } from './check-detail-controller';

/** The first of three people, with ten hours saved. */
async function openDetails() {
  const answer = (value: string) => async () => ({ value });
  provide(INotificationService, {
    displaySingleMessage: answer(VandrelMessageConfirmDelete.DELETE),
    displayDirtyMessage: answer(DirtyPromptMessage.LEAVE),
  } as never);
  const { state, book, payPeriod, conditions } = await openPayroll();
  const [item] = state.payeeList;
  await inject(PayEntryStateManager).loadChecks(state.payeeList);
  const [check] = item!.checks!;
  const details = new CheckDetailController();
  details.details.selectCheck(check);
  const enter = (hours: string) => check!.addsToPayEarnings[0]!.enter('hours', hours);
  enter('10');
  await details.save();
  return { details, item: item!, enter, check: check!, book, payPeriod, state, conditions };
}

test('who goes on while a check is being deleted leaves a payee with a check to fill in', async () => {
  const { details, item } = await openDetails();
  const deleted = details.delete();
  await details.moveToNextPayee();
  await deleted;
  await expect.poll(() => item.checks?.map((check) => check.isNewCheck())).toEqual([true]);
  expect(details.payeeIndex).toBe(2);
});

test('what has failed for a payee is said of nobody else', async () => {
  const { details, item, conditions } = await openDetails();
  conditions.add({ address: '/delete', status: 500, times: 1 });
  const deleted = details.delete();
  await details.moveToNextPayee();
  await deleted;
  const saidOf = (one: ChecksItem) => {
    const show = vi.fn();
    inject(M3Service).areas.attach(messagesOf(one), { content: undefined, show });
    return show.mock.calls.length;
  };
  expect([saidOf(details.item!), saidOf(item)]).toEqual([0, 1]);
});

test('a payee whose checks don’t load stays open, and has them at the next try', async () => {
  const { details, state, conditions } = await openDetails();
  const next = state.payeeList[1]!;
  next.forgetChecks();
  conditions.add({ address: '/payees/', status: 500, times: 1 });
  await details.moveToNextPayee();
  expect([details.loading.state, details.payeeIndex]).toEqual(['failed', 2]);
  await details.loading.again();
  expect([details.payeeIndex, state.selectedCheck]).toEqual([2, next.checks![0]]);
});

test('a check that a colleague has deleted is gone once its changes are given up', async () => {
  const { details, item, check, enter, book, payPeriod } = await openDetails();
  book.remove(payPeriod, book.payees.get(item.id)!, check.getId()!);
  enter('12');
  expect(await details.save()).toBe(false);
  await details.moveToNextPayee();
  await expect.poll(() => item.checks?.map((one) => [one.isNewCheck(), one.isUIDirty()])).toEqual([[true, false]]);
});

test('a check whose first day comes after its last is not saved; one that is emptied is deleted rather than saved', async () => {
  const { details, item, check, enter } = await openDetails();
  enter('12');
  check.invalidDateError = true;
  expect([await details.save(), check.messages[0]?.messageText]).toEqual([false, 'payroll.check.datesTurned']);
  check.invalidDateError = false;
  enter('');
  expect(await details.save()).toBe(true);
  expect(item.checks?.map((one) => one.isNewCheck())).toEqual([true]);
});
