import { Load } from '@vandrel/framework/load';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, onTestFinished, test } from 'vitest';
import type { Penalty } from '../shared/records';
import { noticeList } from './notice-list';
import { loadNotices } from './notices';

async function listed(
  kind: 'open' | 'closed',
  ask: (caid: string) => Promise<readonly Penalty[]>,
  caid = 'A10071',
) {
  const notices = new Load(ask);
  await notices.run(caid);
  const shown = noticeList({ kind, notices, isNarrow: false });
  const ends = shown.connect({ id: 'TAXES', company: undefined });
  onTestFinished(() => {
    for (const end of ends) end?.();
  });
  await expect.poll(() => shown.state).toBe('loaded');
  return { shown, ids: () => shown.rows.map(({ id }) => id).join('') };
}

const notices: Penalty[] = [
  { id: 'a', status: 'Open', amount: '1000', createdDate: '2026-01-05' },
  {
    id: 'b',
    status: 'CLOSED',
    amount: '5',
    createdDate: '2026-03-05',
    lastModifiedDate: '2026-03-06',
  },
  { id: 'c', status: 'in review', amount: '200', createdDate: '2026-03-05' },
  { id: 'd', status: 'Open', createdDate: '2026-02-05' },
  { id: 'e', status: 'closed', createdDate: '2026-01-05', lastModifiedDate: '2026-04-01' },
];

test('Closed notices are listed separately, newest first, and amounts are sorted by size', async () => {
  signInToSandbox('admin');
  expect((await listed('closed', async () => notices)).ids()).toBe('eb');
  const { shown, ids } = await listed('open', async () => notices);
  const orders = ['cda', 'cad', 'acd', 'cda'].map((order, presses) => {
    if (presses > 0) shown.sortBy('amount');
    return [ids(), order];
  });
  for (const [order, expected] of orders) expect(order).toBe(expected);
});

test('Only notices of the last year are loaded, and a company without notices has an empty list', async () => {
  signInToSandbox('admin');
  const { shown } = await listed('closed', loadNotices);
  expect(shown.total).toBe(5);
  expect((await listed('open', loadNotices, 'A10088')).shown.total).toBe(0);
});
