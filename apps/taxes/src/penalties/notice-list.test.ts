import { Load } from '@vandrel/framework/load';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, onTestFinished, test } from 'vitest';
import type { Penalty } from '../shared/records';
import { noticeList } from './notice-list';
import { loadNotices } from './notices';

async function openList(
  kind: 'open' | 'closed',
  load: (caid: string) => Promise<readonly Penalty[]>,
  caid = 'A10071',
) {
  const notices = new Load(load);
  await notices.clearAndLoad(caid);
  const list = noticeList({ kind, notices, isNarrow: false });
  const ends = list.connect({ id: 'TAXES', company: undefined });
  onTestFinished(() => {
    for (const end of ends) end?.();
  });
  await expect.poll(() => list.state).toBe('loaded');
  return list;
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
  const closed = await openList('closed', async () => notices);
  const open = await openList('open', async () => notices);
  const idsIn = ({ rows }: typeof open) => rows.map(({ id }) => id).join('');
  expect(idsIn(closed)).toBe('eb');
  expect(idsIn(open)).toBe('cda');
  // The first click on a column sorts up, the second down, and the third resets the order.
  for (const order of ['cad', 'acd', 'cda']) {
    open.sortBy('amount');
    expect(idsIn(open)).toBe(order);
  }
});

test('Only notices of the last year are loaded, and a company without notices has an empty list', async () => {
  signInToSandbox('admin');
  const closed = await openList('closed', loadNotices);
  expect(closed.total).toBe(5);
  const openInOtherCompany = await openList('open', loadNotices, 'A10088');
  expect(openInOtherCompany.total).toBe(0);
});
