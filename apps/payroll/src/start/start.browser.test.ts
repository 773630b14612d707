import { inject } from '@vandrel/framework/injector';
import { expect, test, vi } from 'vitest';
import { bakery } from '../companies-for-tests';
import { openPayroll } from '../payroll-for-tests';
import { SinglePayrollInitializeManager } from '../state/single-payroll-initialize-manager';
import { StartPayrollViewController } from './start-payroll-controller';

test('A bonus payroll doesn’t pay salaries again unless the user chooses that', async () => {
  const { book } = await openPayroll();
  const choiceFor = async (description: string) => {
    const { primaryId } = book.payPeriods.find(
      (one) => one.description === description && one.payPeriodStatusType.id === 'INITIAL',
    )!;
    await inject(SinglePayrollInitializeManager).open(bakery, primaryId.entityKey);
    const start = new StartPayrollViewController();
    await start.load();
    return start.selectedStartPayrollOption;
  };
  expect(await choiceFor('Biweekly')).toBe('autoCreateChecks');
  expect(await choiceFor('Bonuses')).toBe('enterChecksMyself');
});

test('The start page shows the current automatic checks, even after a colleague has changed them', async () => {
  const { book } = await openPayroll();
  const told = async () => {
    const start = new StartPayrollViewController();
    await start.load();
    return start.autoChecks;
  };
  expect(await told()).toMatchObject({ somethingIsChecked: true });
  const none = Object.fromEntries(Object.keys(book.preferences).map((name) => [name, false]));
  book.preferences = { ...book.preferences, ...none };
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 });
  expect(await told()).toMatchObject({ somethingIsChecked: false });
});
