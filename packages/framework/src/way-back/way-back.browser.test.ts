import { range } from 'es-toolkit';
import { beforeEach, expect, test, vi } from 'vitest';
import { optionsFilter } from '../filters/filters';
import { keepAppInAddress } from '../fixtures/applications';
import { type ClientSelectionItem, GlobalStateService } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { type List, list } from '../list/list';
import { LocaleService } from '../locale/locale';
import type { Place } from '../place/place';
import { goBack, keepScreenState, keptScreenState, openAppWithTrail, trailTo } from './way-back';

const company = { caid: 'A' } as ClientSelectionItem;
const other = { caid: 'B' } as ClientSelectionItem;
const board: Place = { id: 'BOARD', company };
const person: Place = { id: 'PERSON', company };
const open = (app: string, clients = [company]) =>
  inject(GlobalStateService).setState({ app, clients });
const arrival = () =>
  new Promise((resolve) => addEventListener('hashchange', resolve, { once: true }));

beforeEach(() => keepAppInAddress());

test('Returning to a screen restores its state, but opening it again starts fresh', async () => {
  await open('BOARD');
  keepScreenState('list', board, { page: 3, days: 7 });
  const seenStates: unknown[] = [];
  // The new screen appears before the URL has changed.
  inject(GlobalStateService).registerStateChangeHandler(
    'app',
    {
      execute({ proposed }) {
        if (proposed.app?.id === 'BOARD') seenStates.push(keptScreenState('list', board));
        if (proposed.app?.id !== 'PERSON') return;
        // The earlier screen saves its state one last time while it closes.
        keepScreenState('last', board, 7);
        seenStates.push(trailTo(person)?.title, keptScreenState('list', person));
        keepScreenState('who', person, 'Ana');
      },
    },
    50,
  );
  await openAppWithTrail('Status board', { app: 'PERSON', clients: [company] });
  expect(seenStates).toEqual(['Status board', undefined]);
  await expect.poll(() => keptScreenState('who', person)).toBe('Ana');

  history.back();
  await arrival();
  expect(keptScreenState('list', board)).toEqual({ page: 3, days: 7 });
  expect(keptScreenState('list', { ...board, company: other })).toBe(undefined);
  history.forward();
  await arrival();
  expect(keptScreenState('who', person)).toBe('Ana');
  expect(keptScreenState('list', board)).toBe(undefined);

  await goBack(trailTo(person)!, { list: { days: 14 } });
  expect(keptScreenState('last', board)).toBe(7);
  expect(seenStates.at(-1)).toEqual({ page: 3, days: 14 });
  expect(keptScreenState('list', board)).toEqual({ page: 3, days: 14 });
  await open('PAYROLL');
  await open('BOARD');
  expect(seenStates.at(-1)).toBe(undefined);
  expect(keptScreenState('list', board)).toBe(undefined);
  expect(trailTo(board)).toBe(undefined);
});

test('The user can still open another screen when the browser’s storage is full', async () => {
  await open('BOARD');
  const full = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError');
  });
  keepScreenState('list', board, { page: 3 });
  await openAppWithTrail('Status board', { app: 'PERSON', clients: [company] });
  full.mockRestore();
  expect(inject(GlobalStateService).getState().app?.id).toBe('PERSON');
});

test('The link back from one company’s screen selects all earlier companies again', async () => {
  await inject(LocaleService).ready([async () => ({ 'people.title': 'Employees' })]);
  await open('PEOPLE', [company, other]);
  keepScreenState('list', { id: 'PEOPLE', company }, { search: 'ana' });
  await openAppWithTrail('people.title', { app: 'PERSON', clients: [other] });
  const trail = trailTo({ id: 'PERSON', company: other })!;
  expect(trail.title).toBe('Employees');
  await goBack(trail);
  expect(inject(GlobalStateService).getState().clients).toEqual([company, other]);
  await expect
    .poll(() => keptScreenState('list', { id: 'PEOPLE', company }))
    .toEqual({ search: 'ana' });
});

test('Returning to a list restores its page, search and filters', async () => {
  await open('BOARD');
  const queries: unknown[] = [];
  const openList = (place: Place): { people: List<any, any>; close(): void } => {
    const people = list<{ id: string; status: string }>()({
      key: ({ id }) => id,
      load: async (_company, { filters: { status }, search, page }) => {
        queries.push([page, status, search]);
        return { rows: range(3).map((at) => ({ id: `${at}`, status: 'in' })), total: 9 };
      },
      columns: { id: { text: 'Id' } },
      filters: { status: optionsFilter({ in: 'In', out: 'Out' }) },
      savedFilters: async () => ({ status: ['in', 'gone'] as 'in'[] }),
      size: 3,
      remember: 'people',
    });
    const ends = people.connect(place);
    const close = () => {
      for (const end of ends) end?.();
    };
    return { people, close };
  };
  const settled = (count: number) => expect.poll(() => queries).toHaveLength(count);
  const place = { ...board };
  const { people: first, close: closeFirst } = openList(place);
  await settled(1);
  await expect.poll(() => first.state).toBe('loaded');
  first.filters.edit({ status: ['out'] });
  first.filters.apply();
  await settled(2);
  await expect.poll(() => first.state).toBe('loaded');
  first.turnTo(2);
  await settled(3);
  closeFirst();
  // First the same `Place` object is used again, and then a new one for the same URL.
  openList(place).close();
  const { people: again, close: closeAgain } = openList({ ...board });
  await expect.poll(() => again.state).toBe('loaded');
  again.filters.reset();
  expect(again.filters.edited.status).toEqual(['in']);
  closeAgain();
  await open('PAYROLL');
  const { people: fresh } = openList({ ...board });
  await expect.poll(() => fresh.state).toBe('loaded');
  expect(queries.slice(0, 3)).toEqual([
    [1, ['in'], ''],
    [1, ['out'], ''],
    [2, ['out'], ''],
  ]);
  expect(queries.slice(-2)).toEqual([
    [2, ['out'], ''],
    [1, ['in'], ''],
  ]);
});
