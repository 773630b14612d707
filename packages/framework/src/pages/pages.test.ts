import { delay } from 'es-toolkit';
import { expect, test } from 'vitest';
import { type PageQuery, Pages } from './pages';

/**
 * Creates a list of five letters, in pages of two. Each response waits until the test releases it.
 * A search for "x" always fails.
 */
function letters() {
  const queries: PageQuery[] = [];
  const pendingResponses: (() => void)[] = [];
  const pages = new Pages<string>(async (query) => {
    queries.push(query);
    await new Promise<void>((resolve) => pendingResponses.push(resolve));
    const { skip, search } = query;
    if (search === 'x') throw new Error('Offline');
    return search
      ? { rows: [search], total: 1 }
      : { rows: [...'abcde'].slice(skip, skip + 2), total: 5 };
  });
  const answer = async () => {
    for (const respond of pendingResponses.splice(0)) respond();
    await delay(0);
  };
  return {
    pages,
    queries,
    answer,
    shown: () => `${pages.rows.join('')}${pages.hasMore ? '…' : ''} ${pages.state}`,
  };
}

test('Each page is loaded once and added below the earlier ones', async () => {
  const { pages, queries, answer, shown } = letters();
  const states: string[] = [];
  for (let time = 0; time < 4; time += 1) {
    void pages.more();
    void pages.more();
    await answer();
    states.push(shown());
  }
  expect(states).toEqual(['ab… loaded', 'abcd… loaded', 'abcde loaded', 'abcde loaded']);
  expect(queries.map(({ page, skip }) => [page, skip])).toEqual([
    [0, 0],
    [1, 2],
    [2, 4],
  ]);
});

test('Clearing a search restores the loaded rows, and the next page continues from there', async () => {
  const { pages, queries, answer, shown } = letters();
  void pages.more();
  await answer();
  // The responses for this page and for the search for "e" arrive too late, and are ignored.
  void pages.more();
  for (const text of ['e', 'b']) void pages.find(text);
  expect(shown()).toBe('ab… loading');
  await answer();
  expect(shown()).toBe('b loaded');
  void pages.find('x');
  await answer();
  expect(shown()).toBe('b failed');
  expect(String(pages.error)).toBe('Error: Offline');
  void pages.find('');
  expect(shown()).toBe('ab… loaded');
  expect(pages.error).toBeUndefined();
  void pages.more();
  await answer();
  expect(shown()).toBe('abcd… loaded');
  expect(queries.at(-1)).toEqual({ page: 1, skip: 2, search: '' });
});

test('A failed page loads at the next attempt, even after its screen was closed', async () => {
  const { pages, answer, shown } = letters();
  void pages.find('x');
  await answer();
  void pages.find('');
  expect(shown()).toBe('… idle');
  expect(pages.isNew).toBe(true);
  void pages.more();
  pages.end();
  void pages.more();
  await answer();
  expect(shown()).toBe('ab… loaded');
});

test('Stops loading when a page is empty, even if the service reports more rows', async () => {
  const pages = new Pages<string>(async ({ skip }) => ({ rows: skip ? [] : ['a'], total: 9 }));
  await pages.more();
  await pages.more();
  expect(pages.rows).toEqual(['a']);
  expect(pages.hasMore).toBe(false);
});
