import { inject } from '@vandrel/framework/injector';
import { expect, test, vi } from 'vitest';
import { bakery } from '../companies-for-tests';
import { openPayroll } from '../payroll-for-tests';
import { SinglePayrollInitializeManager } from '../state/single-payroll-initialize-manager';
import { StartPayrollViewController } from './start-payroll-controller';

test('A bonus payroll doesn’t pay salaries again unless the user chooses that', async () => {
  const { book } = await openPayroll();
  const defaultOptionFor = async (description: string) => {
    const { primaryId } = book.payPeriods.find(
      (one) => one.description === description && one.payPeriodStatusType.id === 'INITIAL',
    )!;
    await inject(SinglePayrollInitializeManager).open(bakery, primaryId.entityKey);
    const start = new StartPayrollViewController();
    await start.load();
    return start.selectedStartPayrollOption;
  };
  expect(await defaultOptionFor('Biweekly')).toBe('autoCreateChecks');
  expect(await defaultOptionFor('Bonuses')).toBe('enterChecksMyself');
});

test('The start page shows the current automatic checks, even after a colleague has changed them', async () => {
  const { book } = await openPayroll();
  const loadAutoChecks = async () => {
    const start = new StartPayrollViewController();
    await start.load();
    return start.autoChecks;
  };
  expect(await loadAutoChecks()).toMatchObject({ somethingIsChecked: true });

  const allSwitchedOff = Object.fromEntries(
    Object.keys(book.preferences).map((name) => [name, false]),
  );
  book.preferences = { ...book.preferences, ...allSwitchedOff };
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 60_000 });
  expect(await loadAutoChecks()).toMatchObject({ somethingIsChecked: false });
});
