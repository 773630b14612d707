import { inject } from '@vandrel/framework/injector';
import { expect, test } from 'vitest';
import { bakery } from '../companies-for-tests';
import { openPayroll } from '../payroll-for-tests';
import { SinglePayrollInitializeManager } from '../state/single-payroll-initialize-manager';
import { StartPayrollViewController } from './start-payroll-controller';

test('a payroll of bonuses pays nobody their salary again, unless somebody chooses that', async () => {
  const { book } = await openPayroll();
  const choiceFor = async (description: string) => {
    const { primaryId } = book.payPeriods.find((one) => one.description === description && one.payPeriodStatusType.id === 'INITIAL')!;
    await inject(SinglePayrollInitializeManager).open(bakery, primaryId.entityKey);
    const start = new StartPayrollViewController();
    await start.load();
    return start.selectedStartPayrollOption;
  };
  expect([await choiceFor('Biweekly'), await choiceFor('Bonuses')]).toEqual(['autoCreateChecks', 'enterChecksMyself']);
});
