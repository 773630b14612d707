import { timeAccount } from '@vandrel/time/account';
import { compTimeStatuses } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test } from 'vitest';
import { compTimeRequestSave } from './comp-time-request';

const add = 'ADD_COMP_TIME_REQUEST';
const { REQUESTED, APPROVED } = compTimeStatuses;

test('Comp time is requested once, and changing a request after a lost response shows a warning first', async () => {
  const { world, company, conditions, holdNextAnswer, loseNextAnswer, bodiesSentTo } =
    signIn('employee');
  world.setClock('2026-03-12T15:00:00-04:00');
  const account = timeAccount(company);
  const start = '2026-02-15';
  const end = '2026-02-21';
  const requestedMinutes = async () => {
    const dates = { StartDate: `${start}T00:00:00`, EndDate: `${end}T00:00:00` };
    const value = await account.rows('EMPLOYEE.COMPTIME.GET_COMP_TIME_REQUESTS', dates);
    return value.map(({ SecsToConvert }) => SecsToConvert! / 60);
  };
  const preference = await account.preference();
  const card = {
    account,
    range: { start, end, shifts: [] },
    preference,
    reloadCurrentTimeCard: async () => {},
  };
  const request = compTimeRequestSave(card as unknown as Parameters<typeof compTimeRequestSave>[0]);

  const releaseAnswer = holdNextAnswer(add);
  loseNextAnswer(add);
  const failing = request.save(2 * 60);
  await expect.poll(() => bodiesSentTo(add)).toHaveLength(1);
  conditions.add({ address: 'GET_COMP_TIME_REQUESTS', status: 503, times: 1 });
  releaseAnswer();
  await expect(failing).rejects.toThrow();
  await expect(request.save(3 * 60)).rejects.toMatchObject({
    messageGroup: { messages: [{ text: 'app.time.comp.arrived' }] },
  });
  expect(await requestedMinutes()).toEqual([2]);
  await request.save(60);
  expect(await requestedMinutes()).toEqual([2, 1]);
});

test.each([REQUESTED, APPROVED])(
  'Requesting comp time again after a request in another window shows a warning first, with status %i',
  async (status) => {
    const { world, company, bodiesSentTo, alter } = signIn('employee');
    world.setClock('2026-03-12T15:00:00-04:00');
    const account = timeAccount(company);
    const preference = await account.preference();
    const card = {
      account,
      range: { start: '2026-02-15', end: '2026-02-21' },
      preference,
      reloadCurrentTimeCard: async () => {},
    };
    const [here, there] = [card, card].map((one) =>
      compTimeRequestSave(one as unknown as Parameters<typeof compTimeRequestSave>[0]),
    ) as [any, any];
    await there.save(120);
    alter('GET_COMP_TIME_REQUESTS', ({ value: [one] }) =>
      Object.assign(one ?? {}, { StatusType: status }),
    );
    await expect(here.save(120)).rejects.toMatchObject({
      messageGroup: { messages: [{ text: 'app.time.comp.arrived' }] },
    });
    expect(bodiesSentTo(add)).toHaveLength(1);
    await here.save(60);
    expect(bodiesSentTo(add)).toHaveLength(2);
  },
);
