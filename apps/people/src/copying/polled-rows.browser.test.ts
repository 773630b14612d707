import { expect, test, vi } from 'vitest';
import { PolledRows } from './polled-rows';

test('Only copies in progress are loaded again until all are finished, and a full reload shows new data', async () => {
  vi.useFakeTimers();
  let storedCopies = [
    { id: 'a', name: 'Ana', status: 'COMPLETED' },
    { id: 'b', name: 'Ben', status: 'IN_PROGRESS' },
    { id: 'c', name: 'Cy', status: 'WAITING' },
  ];
  const changeCopy = (id: string, change: object) => {
    storedCopies = storedCopies.map((one) => (one.id === id ? { ...one, ...change } : one));
  };
  const loadAgain = vi.fn(async (ids: readonly string[]) =>
    storedCopies.filter(({ id }) => ids.includes(id)),
  );
  const onFinished = vi.fn();
  const people = new PolledRows({
    load: async () => ({ rows: storedCopies, total: 3 }),
    loadAgain,
    keyOf: ({ id }) => id,
    statusOf: ({ status }) => status,
    onFinished,
  });
  const ends = people.connect();
  people.run();
  await vi.advanceTimersByTimeAsync(0);

  changeCopy('b', { status: 'FAILED' });
  await vi.advanceTimersByTimeAsync(10_000);
  expect(people.rows.map(({ status }) => status)).toEqual(['COMPLETED', 'FAILED', 'WAITING']);
  expect(onFinished).toHaveBeenCalledTimes(1);
  loadAgain.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  changeCopy('c', { status: 'COMPLETED' });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(loadAgain.mock.calls).toEqual([[['b', 'c']], [['c']], [['c']]]);

  changeCopy('c', { name: 'Cyrus' });
  await people.reload();
  expect(people.rows.map(({ name }) => name)).toEqual(['Ana', 'Ben', 'Cyrus']);
  for (const end of ends) end();
});
