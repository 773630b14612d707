import { expect, test, vi } from 'vitest';
import { PolledRows } from './polled-rows';

test('Only copies in progress are loaded again until all are finished, and a full reload shows new data', async () => {
  vi.useFakeTimers();
  let stored = [
    { id: 'a', name: 'Ana', status: 'COMPLETED' },
    { id: 'b', name: 'Ben', status: 'IN_PROGRESS' },
    { id: 'c', name: 'Cy', status: 'WAITING' },
  ];
  const become = (id: string, change: object) => {
    stored = stored.map((one) => (one.id === id ? { ...one, ...change } : one));
  };
  const loadAgain = vi.fn(async (ids: readonly string[]) =>
    stored.filter(({ id }) => ids.includes(id)),
  );
  const onFinished = vi.fn();
  const people = new PolledRows({
    load: async () => ({ rows: stored, total: 3 }),
    loadAgain,
    keyOf: ({ id }) => id,
    statusOf: ({ status }) => status,
    onFinished,
  });
  const ends = people.connect();
  people.run();
  await vi.advanceTimersByTimeAsync(0);

  become('b', { status: 'FAILED' });
  await vi.advanceTimersByTimeAsync(10_000);
  expect(people.rows.map(({ status }) => status)).toEqual(['COMPLETED', 'FAILED', 'WAITING']);
  expect(onFinished).toHaveBeenCalledTimes(1);
  loadAgain.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  become('c', { status: 'COMPLETED' });
  await vi.advanceTimersByTimeAsync(60_000);
  expect(loadAgain.mock.calls).toEqual([[['b', 'c']], [['c']], [['c']]]);

  become('c', { name: 'Cyrus' });
  await people.reload();
  expect(people.rows.map(({ name }) => name)).toEqual(['Ana', 'Ben', 'Cyrus']);
  for (const end of ends) end();
});
