import { draw } from '@vandrel/framework/fixtures';
import { inject } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { loadTexts, openPayroll } from '../payroll-for-tests';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { CheckDetailController } from './check-detail-controller';
import { CheckSettings } from './check-settings';

test('A check’s start date can be retyped, and an incomplete date isn’t saved as another one', async () => {
  const { state } = await openPayroll();
  await inject(PayEntryStateManager).loadChecks(state.payeeList);
  const check = state.payeeList[0]!.checks![0]!;
  const details = new CheckDetailController();
  details.stateManager.selectCheck(check);
  await loadTexts('en');
  const root = draw(<CheckSettings check={check} details={details} />);

  const start = page.getByLabelText('Pay period start');
  await expect.element(start).toBeVisible();
  const field = start.element() as HTMLInputElement;
  const type = async (keys: string) => {
    field.blur();
    field.focus();
    await userEvent.keyboard(keys);
    return { date: field.value, isDirty: check.isUIDirty(), isFaulty: check.hasFaultyEntries };
  };
  expect(await type('01022020')).toEqual({ date: '2020-01-02', isDirty: true, isFaulty: false });
  expect(await type('01032021')).toEqual({ date: '2021-01-03', isDirty: true, isFaulty: false });
  expect(await type('{Backspace}')).toEqual({ date: '', isDirty: true, isFaulty: true });
  check.discardChanges();
  await expect.element(start).not.toHaveValue('');
  expect(check.isUIDirty()).toBe(false);
  expect(check.hasFaultyEntries).toBe(false);
  expect(await type('{Backspace}')).toEqual({ date: '', isDirty: true, isFaulty: true });
  root.unmount();
});
