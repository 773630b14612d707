import { range } from 'es-toolkit';
import { observable, runInAction } from 'mobx';
import { expect, onTestFinished, test, vi } from 'vitest';
import { RestOperationError } from '../errors/errors';
import { loadedOptionsFilter, optionsFilter, screenFilter } from '../filters/filters';
import type { ClientSelectionItem } from '../global-state/types';
import { provide } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import type { Place } from '../place/place';
import { Tracker } from '../tracking/tracking';
import { type List, list, type Query } from './list';

interface Job {
  id: string;
  title: string;
  status: 'open' | 'closed';
  place?: { name: string };
  hash?: string;
}

const at = (caid: string): Place => ({ id: 'JOBS', company: { caid } as ClientSelectionItem });
const statuses = { open: 'jobs.open', closed: 'jobs.closed' };
const titles = { text: 'Title', sort: 'asc', search: true } as const;
const jobs = (count: number): Job[] =>
  range(count).map((at) => ({ id: `${at}`, title: `Job ${count - at}`, status: at % 2 ? 'open' : 'closed' }));

function connect(list: List<any, any>, place = at('A')) {
  const ends = list.connect(place);
  const end = () => {
    for (const end of ends) end?.();
  };
  onTestFinished(end);
  return end;
}
const shown = (list: List<any, any>) => list.rows.map(({ title }) => title);
const loaded = (list: List<any, any>) => expect.poll(() => list.state).toBe('loaded');

/** Creates a service whose responses arrive when the test says so. */
function service() {
  const calls: { company: string; query: Query; answer(answer: Job[]): void; fail(): void }[] = [];
  const load = ({ caid: company }: ClientSelectionItem, query: Query) =>
    new Promise<Job[]>((resolve, reject) => {
      calls.push({ company, query, answer: resolve, fail: () => reject(new Error('No connection')) });
    });
  return { calls, load };
}

const told = { key: ({ id }: Job) => id, load: async () => jobs(3), columns: { title: titles } };

test('a mistyped column, filter or option is refused by its type; an order that no column has, at once', () => {
  const { columns, ...rest } = told;
  const all = [
    () =>
      list<Job>()({ ...rest, columns: { title: titles, status: { text: 'Status', draw: ({ row }) => row.status } }, sortedBy: 'title' }),
    // @ts-expect-error no such member
    () => list<Job>()({ ...rest, columns: { tittle: { text: 'Title' } } }),
    // @ts-expect-error nobody can read an object
    () => list<Job>()({ ...rest, columns: { place: { text: 'Place' } } }),
    // @ts-expect-error no such column
    () => list<Job>()({ ...told, columns, sortedBy: 'tittle' }),
    // @ts-expect-error no such option
    () => optionsFilter(statuses, ['opne']),
    () =>
      list<Job>()({
        ...rest,
        filters: {
          status: optionsFilter(statuses),
          unit: loadedOptionsFilter(async (company) => [{ id: company.caid, name: '' }]),
          week: screenFilter(1),
        },
        // @ts-expect-error no such filter
        load: async (company, { filters }) => jobs(company.caid.length + filters.week + filters.status.length + filters.nothing),
        columns: { city: { text: 'City', value: (job) => job.place?.name } },
      }),
  ];
  expect(all).toHaveLength(6);
  expect(() => list<Job>()({ ...rest, columns: { title: { text: 'Title' } }, sortedBy: 'title' })).toThrow('"title"');
});

test('a list with few rows has no search where it says so; one that is in use stays', async () => {
  const few = list<Job>()({ ...told, minRowsForSearch: 4 });
  connect(few);
  await loaded(few);
  expect(few.isSearchable).toBe(false);
  few.applyChange({ add: jobs(4).slice(3) });
  expect(few.isSearchable).toBe(true);
  few.searchFor('Job 1');
  few.applyChange({ remove: ['0'] });
  expect(few.isSearchable).toBe(true);
});

test('what the service does not read, the list does itself', async () => {
  provide(LocaleService, { getLocaleId: () => 'en' });
  const load = vi.fn(async () => jobs(12));
  const all = list<Job>()({ ...told, load, filters: { status: optionsFilter(statuses) }, sortedBy: 'title', size: 5 });
  connect(all);
  await loaded(all);
  expect(shown(all)).toEqual(['Job 1', 'Job 2', 'Job 3', 'Job 4', 'Job 5']);
  expect(all.pages).toBe(3);
  expect(all.total).toBe(12);
  all.turnTo(3);
  expect(shown(all)).toEqual(['Job 11', 'Job 12']);
  all.sortBy('title');
  expect(all.page).toBe(1);
  expect(shown(all)[0]).toBe('Job 12');
  all.filters.edit({ status: ['open'] });
  expect(all.total).toBe(12);
  all.filters.apply();
  all.searchFor('JÓB 1');
  expect(shown(all)).toEqual(['Job 11', 'Job 1']);
  all.showAll();
  expect(all.total).toBe(12);
  expect(load.mock.calls).toHaveLength(1);
});

test('amounts are sorted by their size, and values with texts by those, also when they are looked for', async () => {
  const text = (key: string) => ({ 'jobs.open': 'Vacant', 'jobs.closed': 'Filled' })[key] ?? key;
  provide(LocaleService, { getLocaleId: () => 'en', text });
  const pays = ['24.5', '-7', '24.25', '-50', undefined];
  const load = async () => jobs(5).map((job, at) => ({ ...job, pay: pays[at] }));
  const all = list<Job & { pay?: string }>()({
    ...told,
    load,
    columns: { title: titles, pay: { text: 'Pay', money: true, sort: 'asc' }, status: { text: 'Status', search: true, sort: 'asc' } },
    filters: { status: optionsFilter(statuses) },
    sortedBy: 'pay',
  });
  connect(all);
  await loaded(all);
  expect(all.rows.map(({ pay }) => pay)).toEqual(['-50', '-7', '24.25', '24.5', undefined]);
  all.sortBy('status');
  expect(all.rows[0]!.status).toBe('closed');
  all.searchFor('vacant');
  expect(all.rows.map(({ status }) => status)).toEqual(['open', 'open']);
});

test('what stands first does so whichever way the others are sorted', async () => {
  provide(LocaleService, { getLocaleId: () => 'en' });
  const title = { ...titles, first: ({ id }: Job) => id === '1' };
  const all = list<Job>()({ ...told, columns: { title }, sortedBy: 'title' });
  connect(all);
  await loaded(all);
  expect(shown(all)).toEqual(['Job 2', 'Job 1', 'Job 3']);
  all.sortBy('title');
  expect(shown(all)).toEqual(['Job 2', 'Job 3', 'Job 1']);
});

test('what it reads, it is asked for anew, from the first page; of its answers the latest counts', async () => {
  const { calls, load } = service();
  const all = list<Job>()({
    ...told,
    filters: { status: optionsFilter(statuses) },
    load: async (company, query) => {
      const { page, sort, search, filters } = query;
      const rows = await load(company, { ...query, page, sort, search, filters: { status: filters.status } });
      return { rows, total: 120 };
    },
  });
  connect(all);
  calls[0]!.answer(jobs(50));
  await loaded(all);
  all.turnTo(3);
  all.filters.edit({ status: ['open'] });
  all.filters.apply();
  expect(calls.map(({ query }) => [query.page, query.filters['status']])).toEqual([
    [1, []],
    [3, []],
    [1, ['open']],
  ]);
  calls[2]!.answer(jobs(2));
  await loaded(all);
  calls[1]!.answer(jobs(50));
  await Promise.resolve();
  expect(all.rows).toHaveLength(2);
  expect(all.pages).toBe(3);
  all.searchFor('b');
  all.searchFor('baker');
  await expect.poll(() => calls).toHaveLength(4);
  expect(calls[3]!.query.search).toBe('baker');
});

test('another company begins anew: nothing of the former one stays, or arrives', async () => {
  const { calls, load } = service();
  const company = observable.box('A');
  const all = list<Job>()({
    ...told,
    subject: () => ({ caid: company.get() }) as ClientSelectionItem,
    load,
    filters: { status: optionsFilter(statuses) },
    select: 'many',
  });
  connect(all);
  calls[0]!.answer(jobs(3));
  await loaded(all);
  all.tick(all.rows);
  all.searchFor('Job 1');
  all.filters.edit({ status: ['open'] });
  all.filters.apply();
  void all.again();
  runInAction(() => company.set('B'));
  expect(all.rows).toEqual([]);
  expect(all.selected).toEqual([]);
  expect(all.search).toBe('');
  expect(all.filters.applied.status).toEqual([]);
  expect(all.isNew).toBe(true);
  calls[1]!.answer(jobs(3));
  calls[2]!.answer(jobs(1));
  await loaded(all);
  expect(calls[2]!.company).toBe('B');
  expect(shown(all)).toEqual(['Job 1']);
});

test('only rows that something can be done with are ticked; the service says how many pages it has', async () => {
  const load = async (_company: unknown, { page }: Query) => ({ rows: jobs(4), total: 9, pages: page + 2 });
  const all = list<Job>()({
    ...told,
    columns: { title: { text: 'Title' } },
    load,
    select: 'many',
    canSelect: ({ status }) => status === 'open',
  });
  connect(all);
  await loaded(all);
  all.tick(all.rows);
  expect(all.selected.map(({ status }) => status)).toEqual(['open', 'open']);
  expect(all.pages).toBe(3);
});

test('what has changed elsewhere also holds for an answer that was under way', async () => {
  const { calls, load } = service();
  const all = list<Job>()({ ...told, load, select: 'many' });
  connect(all);
  calls[0]!.answer(jobs(3));
  await loaded(all);
  all.tick(all.rows);
  void all.again();
  all.applyChange({
    remove: ['0'],
    edit: [{ id: '1', title: 'Baker', status: 'open' }],
    add: [{ id: '9', title: 'Driver', status: 'open' }],
  });
  const now = ['Driver', 'Baker', 'Job 1'];
  expect(shown(all)).toEqual(now);
  calls[1]!.answer(jobs(3));
  await loaded(all);
  expect(shown(all)).toEqual(now);
  expect(all.selected.map(({ title }) => title)).toEqual(['Baker', 'Job 1']);
  all.applyChange({ remove: ['1'], add: [{ id: '1', title: 'Cook', status: 'open' }] });
  expect(shown(all)).toEqual(['Cook', 'Driver', 'Job 1']);
  expect(all.total).toBe(3);
});

test('rows stay chosen as they were ticked, over pages, filters and failures, until the matter is another', async () => {
  const { calls, load } = service();
  const filters = { status: optionsFilter(statuses), week: screenFilter(1) };
  const ofWeek = async (company: ClientSelectionItem, query: Query<typeof filters>) => (query.filters.week ? load(company, query) : []);
  const all = list<Job>()({ ...told, load: ofWeek, filters, select: 'many', size: 2 });
  connect(all);
  calls[0]!.answer(jobs(4).map((job) => ({ ...job, hash: 'seen' })));
  await loaded(all);
  all.tick(all.rows);
  all.turnTo(2);
  all.tick(all.rows.slice(0, 1));
  expect(all.selected).toHaveLength(3);
  expect(all.hiddenTickedCount).toBe(2);
  void all.again();
  calls[1]!.fail();
  await expect.poll(() => all.state).toBe('failed');
  expect([all.rows.length, all.selected.length]).toEqual([2, 3]);
  void all.again();
  calls[2]!.answer(jobs(3).map((job) => ({ ...job, hash: 'new' })));
  await loaded(all);
  expect(all.selected.map(({ hash }) => hash)).toEqual(['seen', 'seen', 'seen']);
  all.tick(all.rows);
  expect(all.selected.map(({ hash }) => hash)).toEqual(['seen', 'seen', 'new']);
  all.filters.edit({ week: 2 });
  all.filters.apply();
  expect(all.selected).toEqual([]);
  expect(all.rows).toEqual([]);
});

test('rows that somebody may not see any more go, and what was ticked of them', async () => {
  const load = vi.fn(async () => jobs(2));
  const all = list<Job>()({ ...told, load, select: 'many' });
  connect(all);
  await loaded(all);
  all.tick(all.rows);
  load.mockRejectedValueOnce(new RestOperationError('Forbidden', { causedBy: { status: 403 } } as never));
  await all.again();
  expect(all.state).toBe('failed');
  expect(all.rows).toEqual([]);
  expect(all.selected).toEqual([]);
  await all.again();
  expect(all.rows).toHaveLength(2);
});

test.each([
  ['an order', {}, '`sort`'],
  ['a filter', { columns: { id: { text: 'Id' } }, filters: { unit: optionsFilter({ a: 'A' }) } }, '"unit"'],
])('%s that nobody reads is refused', async (_what, more, fault) => {
  const log = vi.spyOn(Tracker.errors, 'log').mockImplementation(() => undefined);
  const all = list<Job>()({ ...told, load: async (_company, { page }) => ({ rows: jobs(3), total: page + 8 }), ...more });
  connect(all);
  await expect.poll(() => all.state).toBe('failed');
  expect(String(log.mock.calls[0]![0])).toContain(fault);
});

test('a `load` that reads the order and does not bring it is refused as soon as somebody sorts; one that brings it is not', async () => {
  const log = vi.spyOn(Tracker.errors, 'log').mockImplementation(() => undefined);
  const sorting = (load: (query: Query) => Job[]) =>
    list<Job>()({ ...told, load: async (_company, query) => load(query), sortedBy: 'title' });
  const right = sorting(({ sort }) => (sort!.direction === 'asc' ? jobs(3).reverse() : jobs(3)));
  const alike = sorting(({ sort }) => jobs(3).map((job) => ({ ...job, title: typeof sort })));
  const deaf = sorting((query) => {
    void { ...query };
    return jobs(3);
  });
  for (const all of [right, alike, deaf]) {
    connect(all);
    await loaded(all);
    all.sortBy('title');
    await expect.poll(() => all.state).not.toBe('loading');
  }
  expect(right.state).toBe('loaded');
  expect(alike.state).toBe('loaded');
  expect(deaf.state).toBe('failed');
  expect(String(log.mock.calls[0]![0])).toEqual(expect.stringContaining('both ways'));
});
