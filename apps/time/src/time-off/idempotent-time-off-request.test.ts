import { timeAccount } from '@vandrel/time/account';
import { payTypes } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import { onNotice } from '@vandrel/time/notices';
import { omit } from 'es-toolkit';
import { expect, onTestFinished, test, vi } from 'vitest';
import { IdempotentTimeOffRequest } from './idempotent-time-off-request';
import { OwnTimeOff } from './own-time-off';

test.each([4, 5])(
  'After a lost response to a payout of 4 hours, it is requested once with the latest hours: %i',
  async (last) => {
    const { company, conditions, loseNextAnswer } = signIn('employee');
    const timeOff = new OwnTimeOff(timeAccount(company));
    const ask = (request: IdempotentTimeOffRequest, HoursPerDay: number) =>
      request.send('', [
        { RequestedDate: '2026-03-05T00:00:00.000Z', HoursPerDay, PayTypeID: payTypes.VACATION },
      ]);
    const readWaitingHours = async () => {
      await timeOff.load.clearAndLoad();
      return timeOff.load
        .value!.requests.filter((one) => one.IsBuyoutRequest && one.StatusType === 'Requested')
        .map((one) => one.seconds / 3600)
        .sort();
    };
    await timeOff.load.clearAndLoad();

    loseNextAnswer();
    await ask(new IdempotentTimeOffRequest(timeOff, 'buyout'), 4);
    expect(await readWaitingHours()).toEqual([4]);

    const secondRequest = new IdempotentTimeOffRequest(timeOff, 'buyout');
    loseNextAnswer('ADD_BUYOUT_REQUEST', 502);
    conditions.add({ address: 'GET_TIME_OFF_REQUESTS', status: 503, times: 1 });
    const onPlansChanged = vi.fn();
    onTestFinished(onNotice('MY_PLANS_CHANGED', onPlansChanged));
    await expect(ask(secondRequest, 4)).rejects.toThrow();
    secondRequest.giveUp();
    expect(onPlansChanged).toHaveBeenCalledOnce();
    await ask(secondRequest, last);
    expect(await readWaitingHours()).toEqual([4, last]);
  },
);

test('Time off is requested once after a lost response, even if the service returns no request ids', async () => {
  const { company, loseNextAnswer } = signIn('employee');
  const account = timeAccount(company);
  const rows = account.rows.bind(account);
  vi.spyOn(account, 'rows').mockImplementation(async (operation, ...params) => {
    const requests = (await rows(operation, ...params)) as any[];
    return requests.map(({ DurationPerDaySecs, ...one }) => ({
      ...omit(one, ['TimeOffRequestID', 'PayTypeID']),
      DurationPerDaySecs: Math.floor(DurationPerDaySecs / 36) * 36,
    })) as any;
  });
  const timeOff = new OwnTimeOff(account);
  await timeOff.load.clearAndLoad();
  const countBefore = timeOff.load.value!.requests.length;
  expect(countBefore).toBeGreaterThan(0);
  loseNextAnswer('ADD_TIME_OFF_REQUEST');
  await new IdempotentTimeOffRequest(timeOff, 'daysOff').send('', [
    {
      RequestedDate: '2027-03-05T09:00:00.000Z',
      HoursPerDay: 22 / 3,
      PayTypeID: payTypes.VACATION,
    },
  ]);
  await timeOff.load.clearAndLoad();
  expect(timeOff.load.value!.requests.length).toBe(countBefore + 1);
});

test('Days that were already requested elsewhere aren’t requested again, but the other half of a day can be', async () => {
  const { company, bodiesSentTo } = signIn('employee');
  const timeOff = new OwnTimeOff(timeAccount(company));
  await timeOff.load.clearAndLoad();
  const ask = (...starts: string[]) =>
    new IdempotentTimeOffRequest(timeOff, 'daysOff').send(
      '',
      starts.map((start) => ({
        RequestedDate: `2027-03-${start}:00.000Z`,
        HoursPerDay: 4,
        PayTypeID: payTypes.VACATION,
      })),
    );
  await ask('05T09:00');
  await ask('05T09:00');
  await ask('05T09:00', '06T09:00');
  await ask('05T13:00');
  await timeOff.load.clearAndLoad();
  await ask('06T09:00');
  const requestedStarts = bodiesSentTo('ADD_TIME_OFF_REQUEST').map(
    ({ AddTimeOffRequest: { AddTimeOffRequestItems: items } }) =>
      items.map((one: { RequestedDate: string }) => one.RequestedDate.slice(8, 16)).join(),
  );
  expect(requestedStarts).toEqual(['05T09:00', '06T09:00', '05T13:00', '06T09:00']);
});
