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

const placeOf = (caid: string): Place => ({ id: 'JOBS', company: { caid } as ClientSelectionItem });
const statuses = { open: 'jobs.open', closed: 'jobs.closed' };
const titles = { text: 'Title', sort: 'asc', search: true } as const;
const jobs = (count: number): Job[] =>
  range(count).map((at) => ({
    id: `${at}`,
    title: `Job ${count - at}`,
    status: at % 2 ? 'open' : 'closed',
  }));

function connect(list: List<any, any>, place = placeOf('A')) {
  const ends = list.connect(place);
  const end = () => {
    for (const end of ends) end?.();
  };
  onTestFinished(end);
  return end;
}
const shownTitles = (list: List<any, any>) => list.rows.map(({ title }) => title);
const untilLoaded = (list: List<any, any>) => expect.poll(() => list.state).toBe('loaded');

/** Creates a service whose responses arrive when the test says so. */
function service() {
  const calls: { company: string; query: Query; answer(answer: Job[]): void; fail(): void }[] = [];
  const load = ({ caid: company }: ClientSelectionItem, query: Query) =>
    new Promise<Job[]>((resolve, reject) => {
      calls.push({
        company,
        query,
        answer: resolve,
        fail: () => reject(new Error('No connection')),
      });
    });
  return { calls, load };
}

const jobList = { key: ({ id }: Job) => id, load: async () => jobs(3), columns: { title: titles } };

test('Misspelled columns and filters are type errors, and sorting by an unsortable column throws an error', () => {
  const { columns, ...rest } = jobList;
  const all = [
    () =>
      list<Job>()({
        ...rest,
        columns: { title: titles, status: { text: 'Status', draw: ({ row }) => row.status } },
        sortedBy: 'title',
      }),
    // @ts-expect-error no such member
    () => list<Job>()({ ...rest, columns: { tittle: { text: 'Title' } } }),
    // @ts-expect-error nobody can read an object
    () => list<Job>()({ ...rest, columns: { place: { text: 'Place' } } }),
    // @ts-expect-error no such column
    () => list<Job>()({ ...jobList, columns, sortedBy: 'tittle' }),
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
        load: async (company, { filters }) =>
          // @ts-expect-error no such filter
          jobs(company.caid.length + filters.week + filters.status.length + filters.nothing),
        columns: { city: { text: 'City', value: (job) => job.place?.name } },
      }),
  ];
  expect(all).toHaveLength(6);
  expect(() =>
    list<Job>()({ ...rest, columns: { title: { text: 'Title' } }, sortedBy: 'title' }),
  ).toThrow('"title"');
});

test('A list can hide its search when it has few rows, but not while the user is searching', async () => {
  const few = list<Job>()({ ...jobList, minRowsForSearch: 4 });
  connect(few);
  await untilLoaded(few);
  expect(few.isSearchable).toBe(false);
  few.applyChange({ add: jobs(4).slice(3) });
  expect(few.isSearchable).toBe(true);
  few.searchFor('Job 1');
  few.applyChange({ remove: ['0'] });
  expect(few.isSearchable).toBe(true);
});

async function loadedJobs() {
  provide(LocaleService, { getLocaleId: () => 'en' });
  const load = vi.fn(async () => jobs(12));
  const all = list<Job>()({
    ...jobList,
    load,
    filters: { status: optionsFilter(statuses) },
    sortedBy: 'title',
    size: 5,
  });
  connect(all);
  await untilLoaded(all);
  return { all, load };
}

test('The list splits the rows into pages itself if the service doesn’t', async () => {
  const { all, load } = await loadedJobs();
  expect(shownTitles(all)).toEqual(['Job 1', 'Job 2', 'Job 3', 'Job 4', 'Job 5']);
  expect(all.pages).toBe(3);
  expect(all.total).toBe(12);
  all.turnTo(3);
  expect(shownTitles(all)).toEqual(['Job 11', 'Job 12']);
  expect(load).toHaveBeenCalledOnce();
});

test('The list sorts the rows itself if the service doesn’t, and returns to the first page', async () => {
  const { all, load } = await loadedJobs();
  all.turnTo(3);
  all.sortBy('title');
  expect(all.page).toBe(1);
  expect(shownTitles(all)[0]).toBe('Job 12');
  expect(load).toHaveBeenCalledOnce();
});

test('The list searches and filters the rows itself if the service doesn’t', async () => {
  const { all, load } = await loadedJobs();
  all.filters.edit({ status: ['open'] });
  expect(all.total).toBe(12);
  all.filters.apply();
  expect(all.total).toBe(6);
  all.searchFor('JÓB 1');
  expect(shownTitles(all)).toEqual(['Job 1', 'Job 11']);
  all.showAll();
  expect(all.total).toBe(12);
  expect(load).toHaveBeenCalledOnce();
});

test('Amounts are sorted by value, and codes are sorted and searched by their displayed text', async () => {
  const text = (key: string) => ({ 'jobs.open': 'Vacant', 'jobs.closed': 'Filled' })[key] ?? key;
  provide(LocaleService, { getLocaleId: () => 'en', text });
  const pays = ['24.5', '-7', '24.25', '-50', undefined];
  const load = async () => jobs(5).map((job, index) => ({ ...job, pay: pays[index] }));
  const all = list<Job & { pay?: string }>()({
    ...jobList,
    load,
    columns: {
      title: titles,
      pay: { text: 'Pay', money: true, sort: 'asc' },
      status: { text: 'Status', search: true, sort: 'asc' },
    },
    filters: { status: optionsFilter(statuses) },
    sortedBy: 'pay',
  });
  connect(all);
  await untilLoaded(all);
  expect(all.rows.map(({ pay }) => pay)).toEqual(['-50', '-7', '24.25', '24.5', undefined]);
  all.sortBy('status');
  expect(all.rows[0]!.status).toBe('closed');
  all.searchFor('vacant');
  expect(all.rows.map(({ status }) => status)).toEqual(['open', 'open']);
});

test('A row pinned to the top stays there in both sort directions', async () => {
  provide(LocaleService, { getLocaleId: () => 'en' });
  const title = { ...titles, first: ({ id }: Job) => id === '1' };
  const all = list<Job>()({ ...jobList, columns: { title }, sortedBy: 'title' });
  connect(all);
  await untilLoaded(all);
  expect(shownTitles(all)).toEqual(['Job 2', 'Job 1', 'Job 3']);
  all.sortBy('title');
  expect(shownTitles(all)).toEqual(['Job 2', 'Job 3', 'Job 1']);
});

/** A list whose service returns pages, and does the search, the order and the filter. */
function pagedJobs() {
  const { calls, load } = service();
  const all = list<Job>()({
    ...jobList,
    filters: { status: optionsFilter(statuses) },
    load: async (company, query) => {
      const { page, sort, search, filters } = query;
      const rows = await load(company, {
        ...query,
        page,
        sort,
        search,
        filters: { status: filters.status },
      });
      return { rows, total: 120 };
    },
  });
  connect(all);
  const filterOpenJobs = () => {
    all.filters.edit({ status: ['open'] });
    all.filters.apply();
  };
  return { all, calls, filterOpenJobs };
}

test('When the service does the filtering, applying a filter requests the filtered first page', async () => {
  const { all, calls, filterOpenJobs } = pagedJobs();
  calls[0]!.answer(jobs(50));
  await untilLoaded(all);
  all.turnTo(3);
  expect(calls[1]!.query).toMatchObject({ page: 3, filters: { status: [] } });
  filterOpenJobs();
  expect(calls[2]!.query).toMatchObject({ page: 1, filters: { status: ['open'] } });
  expect(calls).toHaveLength(3);
});

test('The list shows the response to the latest request, even if an earlier one arrives after it', async () => {
  const { all, calls, filterOpenJobs } = pagedJobs();
  calls[0]!.answer(jobs(50));
  await untilLoaded(all);
  all.turnTo(3);
  filterOpenJobs();
  calls[2]!.answer(jobs(2));
  await untilLoaded(all);
  calls[1]!.answer(jobs(50));
  await Promise.resolve();
  expect(all.rows).toHaveLength(2);
  expect(all.pages).toBe(3);
});

test('A search request is sent only after the user stops typing', async () => {
  const { all, calls } = pagedJobs();
  calls[0]!.answer(jobs(50));
  await untilLoaded(all);
  all.searchFor('b');
  all.searchFor('baker');
  await expect.poll(() => calls).toHaveLength(2);
  expect(calls[1]!.query.search).toBe('baker');
});

test('Switching to another company resets the list and ignores late responses for the previous one', async () => {
  const { calls, load } = service();
  const company = observable.box('A');
  const all = list<Job>()({
    ...jobList,
    subject: () => ({ caid: company.get() }) as ClientSelectionItem,
    load,
    filters: { status: optionsFilter(statuses) },
    select: 'many',
  });
  connect(all);
  calls[0]!.answer(jobs(3));
  await untilLoaded(all);
  all.tick(all.rows);
  all.searchFor('Job 1');
  all.filters.edit({ status: ['open'] });
  all.filters.apply();
  void all.reload();
  runInAction(() => company.set('B'));
  expect(all.rows).toEqual([]);
  expect(all.selected).toEqual([]);
  expect(all.search).toBe('');
  expect(all.filters.applied.status).toEqual([]);
  expect(all.isNew).toBe(true);
  calls[1]!.answer(jobs(3));
  calls[2]!.answer(jobs(1));
  await untilLoaded(all);
  expect(calls[2]!.company).toBe('B');
  expect(shownTitles(all)).toEqual(['Job 1']);
});

test('Selecting all rows skips those that can’t be selected, and the service sets the number of pages', async () => {
  const load = async (_company: unknown, { page }: Query) => ({
    rows: jobs(4),
    total: 9,
    pages: page + 2,
  });
  const all = list<Job>()({
    ...jobList,
    columns: { title: { text: 'Title' } },
    load,
    select: 'many',
    canSelect: ({ status }) => status === 'open',
  });
  connect(all);
  await untilLoaded(all);
  all.tick(all.rows);
  expect(all.selected.map(({ status }) => status)).toEqual(['open', 'open']);
  expect(all.pages).toBe(3);
});

test('Added, edited and removed rows stay that way when an older response arrives afterwards', async () => {
  const { calls, load } = service();
  const all = list<Job>()({ ...jobList, load, select: 'many' });
  connect(all);
  calls[0]!.answer(jobs(3));
  await untilLoaded(all);
  all.tick(all.rows);
  void all.reload();
  all.applyChange({
    remove: ['0'],
    edit: [{ id: '1', title: 'Baker', status: 'open' }],
    add: [{ id: '9', title: 'Driver', status: 'open' }],
  });
  const now = ['Driver', 'Baker', 'Job 1'];
  expect(shownTitles(all)).toEqual(now);
  calls[1]!.answer(jobs(3));
  await untilLoaded(all);
  expect(shownTitles(all)).toEqual(now);
  expect(all.selected.map(({ title }) => title)).toEqual(['Baker', 'Job 1']);
  all.applyChange({ remove: ['1'], add: [{ id: '1', title: 'Cook', status: 'open' }] });
  expect(shownTitles(all)).toEqual(['Cook', 'Driver', 'Job 1']);
  expect(all.total).toBe(3);
});

/** A list of four jobs on two pages, of which the user has ticked three. */
async function tickedJobs() {
  const { calls, load } = service();
  const filters = { status: optionsFilter(statuses), week: screenFilter(1) };
  const ofWeek = async (company: ClientSelectionItem, query: Query<typeof filters>) =>
    query.filters.week ? load(company, query) : [];
  const all = list<Job>()({ ...jobList, load: ofWeek, filters, select: 'many', size: 2 });
  connect(all);
  calls[0]!.answer(jobs(4).map((job) => ({ ...job, hash: 'seen' })));
  await untilLoaded(all);
  all.tick(all.rows);
  all.turnTo(2);
  all.tick(all.rows.slice(0, 1));
  return { all, calls };
}

test('Rows stay selected when the user turns the page or a refresh fails', async () => {
  const { all, calls } = await tickedJobs();
  expect(all.selected).toHaveLength(3);
  expect(all.hiddenTickedCount).toBe(2);
  void all.reload();
  calls[1]!.fail();
  await expect.poll(() => all.state).toBe('failed');
  expect(all.rows).toHaveLength(2);
  expect(all.selected).toHaveLength(3);
});

test('A selected row keeps the data that the user saw, until they select it again', async () => {
  const { all, calls } = await tickedJobs();
  void all.reload();
  calls[1]!.answer(jobs(3).map((job) => ({ ...job, hash: 'new' })));
  await untilLoaded(all);
  expect(all.selected.map(({ hash }) => hash)).toEqual(['seen', 'seen', 'seen']);
  all.tick(all.rows);
  expect(all.selected.map(({ hash }) => hash)).toEqual(['seen', 'seen', 'new']);
});

test('Switching to another week clears the rows and the selection', async () => {
  const { all } = await tickedJobs();
  all.filters.edit({ week: 2 });
  all.filters.apply();
  expect(all.selected).toEqual([]);
  expect(all.rows).toEqual([]);
});

test('If the user loses access to the rows, the list and its selection are cleared', async () => {
  const load = vi.fn(async () => jobs(2));
  const all = list<Job>()({ ...jobList, load, select: 'many' });
  connect(all);
  await untilLoaded(all);
  all.tick(all.rows);
  load.mockRejectedValueOnce(
    new RestOperationError('Forbidden', { causedBy: { status: 403 } } as never),
  );
  await all.reload();
  expect(all.state).toBe('failed');
  expect(all.rows).toEqual([]);
  expect(all.selected).toEqual([]);
  await all.reload();
  expect(all.rows).toHaveLength(2);
});

test.each<{ title: string; more: object; fault: string }>([
  { title: 'an order', more: {}, fault: '`sort`' },
  {
    title: 'a filter',
    more: { columns: { id: { text: 'Id' } }, filters: { unit: optionsFilter({ a: 'A' }) } },
    fault: '"unit"',
  },
])('A paged list reports an error if its load function ignores $title', async ({ more, fault }) => {
  const log = vi.spyOn(Tracker.errors, 'log').mockImplementation(() => undefined);
  const all = list<Job>()({
    ...jobList,
    load: async (_company, { page }) => ({ rows: jobs(3), total: page + 8 }),
    ...more,
  });
  connect(all);
  await expect.poll(() => all.state).toBe('failed');
  expect(String(log.mock.calls[0]![0])).toContain(fault);
});

/**
 * Lets the user reverse the order of a list whose `load` reads the order, and returns the list's
 * state.
 */
async function stateAfterSorting(load: (query: Query) => Job[]) {
  const all = list<Job>()({
    ...jobList,
    load: async (_company, query) => load(query),
    sortedBy: 'title',
  });
  connect(all);
  await untilLoaded(all);
  all.sortBy('title');
  await expect.poll(() => all.state).not.toBe('loading');
  return all.state;
}

test('Sorting reports an error if the load function returns the same order for both directions', async () => {
  const log = vi.spyOn(Tracker.errors, 'log').mockImplementation(() => undefined);
  const ignoresOrder = (query: Query) => {
    // Like a request that sends the whole query, this reads the order, too.
    void { ...query };
    return jobs(3);
  };
  expect(await stateAfterSorting(ignoresOrder)).toBe('failed');
  expect(String(log.mock.calls[0]![0])).toContain('both ways');
});

test('Sorting works if the load function sorts the rows, or if all rows have the same value', async () => {
  const sorts = ({ sort }: Query) => (sort!.direction === 'asc' ? jobs(3).reverse() : jobs(3));
  const hasEqualTitles = ({ sort }: Query) =>
    jobs(3).map((job) => ({ ...job, title: typeof sort }));
  expect(await stateAfterSorting(sorts)).toBe('loaded');
  expect(await stateAfterSorting(hasEqualTitles)).toBe('loaded');
});
