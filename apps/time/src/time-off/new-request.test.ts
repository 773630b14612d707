import { timeAccount } from '@vandrel/time/account';
import { payTypes } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test } from 'vitest';
import { NewRequest } from './new-request';
import { OwnTimeOff } from './own-time-off';

test('hours are paid out once, although no answer comes, nor one to the question what has become of them', async () => {
  const { company, conditions, loseNextAnswer, sent } = signIn('employee');
  const timeOff = new OwnTimeOff(timeAccount(company));
  await timeOff.load.run();
  const fourHours = [{ RequestedDate: '2026-03-05T00:00:00.000Z', HoursPerDay: 4, PayTypeID: payTypes.VACATION }];

  loseNextAnswer();
  await new NewRequest(timeOff, 'buyout').send('', fourHours);
  await timeOff.load.run();
  const again = new NewRequest(timeOff, 'buyout');
  loseNextAnswer();
  conditions.add({ address: 'GET_TIME_OFF_REQUESTS', status: 503, times: 1 });
  await expect(again.send('', fourHours)).rejects.toThrow();
  await again.send('', fourHours);
  expect(sent('ADD_BUYOUT_REQUEST')).toHaveLength(2);
});
