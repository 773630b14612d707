import { BigDecimal } from '@vandrel/framework/big-decimal';
import { timeAccount } from '@vandrel/time/account';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test } from 'vitest';
import { NewAdjustment } from './new-adjustment';

const save = 'SAVE_PAY_ADJUSTMENT_DATA';

test('money is entered once, although no answer comes, nor one to the question what has become of it', async () => {
  const { world, company, conditions, holdNextAnswer, loseNextAnswer, sent } = signIn('employee');
  world.setClock(new Date('2026-03-12T15:00:00-04:00'));
  const account = timeAccount(company);
  const day = '2026-03-12T00:00:00';
  const mileage = (miles: number) => ({
    PayAdjustmentID: 1,
    PayAdjustmentDate: day,
    Unit: new BigDecimal(miles),
    Notes: '',
    LaborLevelDetailID: 0,
    JobCostingDetailID: 0,
    LaborDistributionDetailID: 0,
  });
  const entry = new NewAdjustment(account);
  await entry.send(mileage(5));
  loseNextAnswer(save);
  await entry.send(mileage(5));

  const letGo = holdNextAnswer(save);
  loseNextAnswer(save);
  const lost = entry.send(mileage(10));
  await expect.poll(() => sent(save)).toHaveLength(3);
  conditions.add({ address: 'GET_PAY_ADJUSTMENT_DATA', status: 503, times: 1 });
  letGo();
  await expect(lost).rejects.toThrow();
  await entry.send(mileage(12));
  const { value } = await account.call('EMPLOYEE.PAYADJUSTMENTDATA.GET_PAY_ADJUSTMENT_DATA', { StartDate: day, EndDate: day });
  expect(value.map((one) => one.Unit)).toEqual([5, 5, 12]);
});
