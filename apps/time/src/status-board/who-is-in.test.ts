import { timeAccount } from '@vandrel/time/account';
import { statusTypes } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test, vi } from 'vitest';
import { WhoIsIn } from './who-is-in';

test('The status board lists employees at work first, counts each one once and survives a failed refresh', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-05T12:10:00-05:00') });
  const { company, conditions, world } = signIn('group', 'A10120');
  world.setClock(new Date());
  const { board, renew } = new WhoIsIn(timeAccount(company));
  await board.clearAndLoad();
  const { people, counts } = board.value!;
  expect(people[0]!.StatusType).toBe(statusTypes.WORKING);
  expect(people.at(-1)!.StatusType).toBe(statusTypes.OUT);
  expect(Object.values(counts).reduce((sum, count) => sum + count)).toBe(500);

  conditions.add({ address: 'GET_STATUS_BOARD', status: 500 });
  await renew();
  expect(board.state).toBe('loaded');
  expect(board.value?.people).toEqual(people);
  vi.setSystemTime(Date.now() + 6 * 60_000);
  await renew();
  // The old board stays visible, with a note that it may be out of date.
  expect(board.state).toBe('failed');
  expect(board.value?.people).toEqual(people);
});
