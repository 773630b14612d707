import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import axe from 'axe-core';
import { delay, range } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useController } from '../controller/controller';
import { loadedOptionsFilter, optionsFilter, screenFilter } from '../filters/filters';
import { button, draw } from '../fixtures/fixtures';
import type { ClientSelectionItem } from '../global-state/types';
import { type List, list } from '../list/list';
import { PlaceContext } from '../place/place';
import { remover } from '../remover/remover';
import { QelList, type QelListProps } from './list';

interface Person {
  id: string;
  name: string;
  unit: string;
  hired: string;
}

const units = ['Kitchen', 'Counter'];
const people = (count: number, prefix = 'Person'): Person[] =>
  range(count).map((at) => ({
    id: `${at}`,
    name: `${prefix} ${at + 1}`,
    unit: units[at % 2]!,
    hired: '2026-01-05',
  }));

const peopleList = {
  key: ({ id }: Person) => id,
  columns: {
    name: { text: 'Name', sort: 'asc', search: true },
    unit: { text: 'Unit' },
    hired: { text: 'Hired', date: 'medium', sort: 'desc' },
  },
} as const;

/**
 * Renders the list for a company, in a page of the given width. The result can show it for another
 * company.
 */
function drawList(
  create: () => List<Person, any>,
  props: Partial<QelListProps<Person>> = {},
  width = 1000,
) {
  const root = draw(null);
  document.querySelector('main')!.style.cssText =
    `width: ${width}px; height: 800px; overflow: auto`;
  const View = () => <QelList list={useController(create)} label="People" {...props} />;
  const switchCompany = (caid: string) =>
    root.render(
      <PlaceContext value={{ id: 'PEOPLE', company: { caid } as ClientSelectionItem }}>
        <View />
      </PlaceContext>,
    );
  switchCompany('A');
  return { switchCompany };
}
const row = (name: string) => page.getByRole('row', { name });
const renderedRowCount = () => document.querySelectorAll('[data-index]').length;
async function expectAccessible() {
  const { violations } = await axe.run(document.body, {
    rules: { region: { enabled: false }, 'page-has-heading-one': { enabled: false } },
  });
  expect(violations.map(({ id, nodes }) => `${id}: ${nodes[0]?.html}`)).toEqual([]);
}

const thousandsOfPeople = () =>
  list<Person>()({
    ...peopleList,
    load: async () => people(5000),
    select: 'many',
    sortedBy: 'name',
  });

test('A table with thousands of rows renders only the visible ones, and tells screen readers the total', async () => {
  drawList(thousandsOfPeople, { onOpen: () => undefined });
  await expect.element(row('Person 1 Kitchen')).toBeVisible();
  await expect
    .element(page.getByRole('table', { name: 'People' }))
    .toHaveAttribute('aria-rowcount', '5001');
  expect(renderedRowCount()).toBeLessThan(60);
  await expectAccessible();
});

test('A focused row still opens with Enter after the user scrolls far away, and the columns keep their widths', async () => {
  const onOpen = vi.fn();
  drawList(thousandsOfPeople, { onOpen });
  await expect.element(row('Person 1 Kitchen')).toBeVisible();
  const columnWidths = () =>
    [...document.querySelectorAll('thead th')].map((head) =>
      Math.round(head.getBoundingClientRect().width),
    );
  const widthsBefore = columnWidths();

  button('Person 2').element().focus();
  document.querySelector('.qel-list-box')!.scrollTop = 100_000;
  // The first rendered row is the one with the focus. The next one is in sight.
  const rowInSight = () => document.querySelectorAll<HTMLElement>('[data-index]')[1]!;
  await expect.poll(() => rowInSight().ariaRowIndex).toMatch(/^\d{4}$/);
  expect(document.activeElement?.textContent).toBe('Person 2');
  expect(columnWidths()).toEqual(widthsBefore);

  await userEvent.keyboard('{Enter}');
  expect(onOpen).toHaveBeenLastCalledWith(expect.objectContaining({ name: 'Person 2' }));
});

test('The user can sort a table with the keyboard', async () => {
  drawList(thousandsOfPeople);
  await expect.element(row('Person 1 Kitchen')).toBeVisible();
  button('Name').element().focus();
  await userEvent.keyboard('{Enter}');
  await expect
    .element(page.getByRole('columnheader', { name: 'Name' }))
    .toHaveAttribute('aria-sort', 'descending');
  await expect.element(row('Person 5000 Counter')).toBeVisible();
});

test('Clicking a row opens it, and clicking its checkbox only selects it', async () => {
  const onOpen = vi.fn();
  drawList(thousandsOfPeople, { onOpen });
  await row('Person 3 Kitchen').getByText('Kitchen').click();
  expect(onOpen).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ name: 'Person 3' }));

  await row('Person 3 Kitchen').getByRole('checkbox').click();
  expect(onOpen).toHaveBeenCalledOnce();
  await page.getByRole('searchbox').fill('person 12');
  await expect.element(page.getByText('1 selected · 1 not shown')).toBeVisible();
});

test('Printing a table includes the rows that are scrolled out of view', async () => {
  drawList(() => list<Person>()({ ...peopleList, load: async () => people(300) }));
  await expect.element(row('Person 1 Kitchen')).toBeVisible();
  dispatchEvent(new Event('beforeprint'));
  expect(renderedRowCount()).toBe(300);
  dispatchEvent(new Event('afterprint'));
  expect(renderedRowCount()).toBeLessThan(100);
});

test('When the user tabs backward, the focused row is never hidden behind the table header', async () => {
  drawList(() => list<Person>()({ ...peopleList, load: async () => people(60) }), {
    onOpen: () => undefined,
  });
  await expect.element(row('Person 1 Kitchen')).toBeVisible();
  const box = document.querySelector('.qel-list-box')!;
  box.scrollTop = 40 * 45;
  const start = button('Person 42');
  await expect.element(start).toBeVisible();
  start.element().focus();
  const foot = document.querySelector('thead th')!.getBoundingClientRect().bottom;
  for (let step = 0; step < 30; step += 1) {
    await userEvent.tab({ shift: true });
    expect(document.activeElement!.getBoundingClientRect().top).toBeGreaterThanOrEqual(foot);
  }
});

test.each([1000, 390])(
  'At %i px, one Tab moves the focus from a selected row to the Go to actions button',
  async (width) => {
    const actions = <button type="button">Move</button>;
    drawList(
      () => list<Person>()({ ...peopleList, load: async () => people(60), select: 'many' }),
      { actions, onOpen: () => undefined },
      width,
    );
    const box = page.getByRole('checkbox', { name: 'Select Person 2', exact: true });
    await expect.element(box).toBeVisible();
    box.element().focus();
    await userEvent.keyboard(' {Tab}');
    await expect.element(button('Go to actions')).toHaveFocus();
    await expectAccessible();
    await userEvent.keyboard('{Enter}{Tab}{Tab}');
    await expect.element(button('Move')).toHaveFocus();
  },
);

test('List filters take effect when the user clicks Apply, and removing a filter shows all rows again', async () => {
  const load = async () => people(20);
  const units = { Kitchen: 'Kitchen', Counter: 'Counter', Delivery: 'Delivery' };
  const names = loadedOptionsFilter(async ({ caid }) => [
    { id: 'Person 3', name: `Person 3 of ${caid}` },
  ]);
  drawList(() =>
    list<Person>()({ ...peopleList, load, filters: { unit: optionsFilter(units), name: names } }),
  );
  await button('Unit').click();
  await page.getByRole('option', { name: 'Delivery' }).click();
  await expect.element(row('Person 1 Kitchen')).toBeVisible();
  await button('Apply').click();
  await expect.element(page.getByText('Nothing found.')).toBeVisible();
  await expectAccessible();
  await button('Show everything').click();
  await button('Name').first().click();
  await page.getByRole('option', { name: 'Person 3 of A' }).click();
  await button('Apply').click();
  await expect.element(row('Person 1 Kitchen')).not.toBeInTheDocument();
  await button('Remove Name: Person 3 of A').click();
  await expect.element(row('Person 1 Kitchen')).toBeVisible();
});

test('When nobody was hired in the selected year, the user can still switch to another year', async () => {
  const hired = list<Person>()({
    ...peopleList,
    load: async (_, { filters: { year } }) =>
      people(2).filter((person) => person.hired.startsWith(`${year}`)),
    filters: { year: screenFilter(2027) },
  });
  const choose = () => {
    hired.filters.edit({ year: 2026 });
    hired.filters.apply();
  };
  drawList(() => hired, {
    tools: (
      <button type="button" onClick={choose}>
        2026
      </button>
    ),
    empty: 'Nobody in 2027',
  });
  await expect.element(page.getByText('Nobody in 2027')).toBeVisible();
  await button('2026').click();
  await expect.element(row('Person 1 Kitchen')).toBeVisible();
});

test.each([1000, 400])(
  'At %i px, a record that can’t be shown is left out and counted, isn’t selected with the others, and can be retried',
  async (width) => {
    const records = people(4);
    const Unit = ({ row }: { row: Person }) => row.unit.toUpperCase();
    const columns = {
      ...peopleList.columns,
      unit: { text: 'Unit', value: ({ unit }: Person) => unit.length, draw: Unit, sort: 'asc' },
    } as const;
    const load = vi.fn(async () => records.map((person) => ({ ...person })));
    load.mockResolvedValueOnce(
      records.map((person, index) => (index === 1 ? { ...person, unit: null as never } : person)),
    );
    drawList(
      () => list<Person>()({ ...peopleList, columns, load, select: 'many', sortedBy: 'unit' }),
      { onOpen: vi.fn() },
      width,
    );
    const entry = (name: string) => button(name);
    await expect.element(page.getByRole('alert')).toHaveTextContent('1 entry can’t be shown.');
    await expect.element(entry('Person 3')).toBeVisible();
    await expect.element(entry('Person 2')).not.toBeInTheDocument();
    await page.getByRole('checkbox', { name: 'Select all' }).click();
    await expect.element(page.getByText('3 selected')).toBeVisible();
    await expectAccessible();
    await button('Try again').click();
    await expect.element(entry('Person 2')).toBeVisible();
    await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  },
);

test('Switching to another company clears the search and replaces the rows with those of the new company', async () => {
  const drivers = promiseWithResolvers<Person[]>();
  const load = vi.fn(({ caid }: ClientSelectionItem) =>
    caid === 'A' ? Promise.resolve(people(3, 'Baker')) : drivers.promise,
  );
  const { switchCompany } = drawList(() => list<Person>()({ ...peopleList, load }));
  await expect.element(row('Baker 1')).toBeVisible();
  await page.getByRole('searchbox').fill('Baker 1');
  switchCompany('B');
  await expect.poll(() => load).toHaveBeenCalledTimes(2);
  expect(document.body.textContent).not.toContain('Baker');
  drivers.resolve(people(2, 'Driver'));
  await expect.element(row('Driver 2')).toBeVisible();
  await expect.element(page.getByRole('searchbox')).toHaveValue('');
});

test('If a refresh fails, the rows stay visible and the user can retry', async () => {
  const load = vi.fn(async () => people(3));
  let refresh = () => {};
  const onChange = (changed: () => void) => {
    refresh = changed;
    return remover(() => {});
  };
  drawList(() => list<Person>()({ ...peopleList, load, onChange }));
  await expect.element(row('Person 1')).toBeVisible();
  load.mockRejectedValueOnce(new Error('503'));
  refresh();
  await expect.element(page.getByText('This may be out of date')).toBeVisible();
  await expect.element(row('Person 1')).toBeVisible();
  await button('Try again').click();
  await expect.element(page.getByText('This may be out of date')).not.toBeInTheDocument();
});

test('Old results and messages disappear while a new search loads, and stay hidden if it fails', async () => {
  const answers: ReturnType<typeof promiseWithResolvers<Person[]>>[] = [];
  const load = (_: unknown, { search }: { search: string }) => {
    const answer = promiseWithResolvers<Person[]>();
    answers.push(answer);
    return answer.promise.then((found) => found.filter(({ name }) => name.includes(search)));
  };
  drawList(() => list<Person>()({ ...peopleList, load }));
  const search = page.getByRole('searchbox');
  const nothing = page.getByText('Nothing found.');
  await expect.poll(() => answers).toHaveLength(1);
  answers[0]!.resolve(people(3));
  await expect.element(row('Person 1')).toBeVisible();
  await search.fill('Nobody');
  await expect.element(row('Person 1')).not.toBeInTheDocument();
  expect(nothing.elements()).toEqual([]);
  await expect.poll(() => answers).toHaveLength(2);
  answers[1]!.resolve(people(3));
  await expect.element(nothing).toBeVisible();

  await search.fill('');
  await expect.element(nothing).not.toBeInTheDocument();
  await expect.element(search).toHaveFocus();
  await expect.poll(() => answers).toHaveLength(3);
  answers[2]!.reject(new Error('503'));
  await expect.element(button('Try again')).toBeVisible();
  expect(page.getByText('Nothing here yet.').elements()).toEqual([]);
  await button('Try again').click();
  answers[3]!.resolve(people(3));
  await expect.element(row('Person 3')).toBeVisible();
});

test('A retry restores the list after a record couldn’t be displayed', async () => {
  const load = vi.fn(async () => people(3));
  load.mockResolvedValueOnce([
    ...people(3),
    { id: '9', name: null as never, unit: 'Kitchen', hired: '2026-01-05' },
  ]);
  const columns = {
    ...peopleList.columns,
    initial: { text: 'Initial', value: ({ name }: Person) => name.charAt(0) },
  };
  drawList(() => list<Person>()({ ...peopleList, columns, load }));
  await button('Try again').click();
  await expect.element(row('Person 1')).toBeVisible();
});

test.each([1000, 390])(
  'At %i px, users can select all rows of a page, and then all rows of the list',
  async (width) => {
    drawList(
      () =>
        list<Person>()({ ...peopleList, load: async () => people(60), select: 'many', size: 25 }),
      {},
      width,
    );
    await page.getByRole('checkbox', { name: 'Select this page' }).click();
    await expect.element(page.getByText('25 selected · only this page')).toBeVisible();
    await button('Select all 60').click();
    await expect.element(page.getByText('60 selected · 35 not shown')).toBeVisible();
    await expectAccessible();
  },
);

test('The checkbox that selects a whole page is disabled until the next page has loaded', async () => {
  const nextAnswer = promiseWithResolvers();
  const pageOf = async (at: number, size: number) => {
    if (at > 1) await nextAnswer.promise;
    return { rows: people(50).slice((at - 1) * size, at * size), total: 50 };
  };
  const paged = {
    key: peopleList.key,
    columns: { name: { text: 'Name' } },
    select: 'many',
    size: 25,
  } as const;
  drawList(() => list<Person>()({ ...paged, load: (_, query) => pageOf(query.page, query.size) }));
  await expect.element(page.getByText('Person 1', { exact: true })).toBeVisible();
  await button(/next page/i).click();
  const all = page.getByRole('checkbox', { name: 'Select this page' });
  await expect.element(all).toBeDisabled();
  nextAnswer.resolve();
  await all.click();
  await expect.element(page.getByText('25 selected · only this page')).toBeVisible();
  await expect.element(page.getByRole('checkbox', { name: 'Select Person 26' })).toBeChecked();
});

test('A table keeps its scroll position when it is hidden and shown again', async () => {
  drawList(() => list<Person>()({ ...peopleList, load: async () => people(500) }));
  await expect.element(row('Person 1 Kitchen')).toBeVisible();
  const view = document.querySelector('main')!;
  const box = document.querySelector('.qel-list-box')!;
  // Rows are measured when they come into view, which can move the rows below them.
  const settle = () => delay(120);
  box.scrollTop = 3000;
  await settle();
  const { scrollTop } = box;
  view.hidden = true;
  await settle();
  view.hidden = false;
  await settle();
  expect(box.isConnected).toBe(true);
  expect(box.scrollTop).toEqual(scrollTop);
  await expect.element(row('Person 70')).toBeInViewport();
});

test('On a phone, the rows appear as a list instead of a table, and can still be sorted', async () => {
  const onOpen = vi.fn();
  drawList(
    () => list<Person>()({ ...peopleList, load: async () => people(500), select: 'many' }),
    { onOpen },
    390,
  );
  const item = page.getByRole('listitem').filter({ hasText: 'Kitchen · Jan 5, 2026' }).first();
  await item.getByText('Kitchen').click();
  expect(onOpen).toHaveBeenLastCalledWith(expect.objectContaining({ name: 'Person 1' }));
  expect(renderedRowCount()).toBeLessThan(40);
  await expectAccessible();
  await page.getByLabelText('Sort by').selectOptions('Name ↓');
  await expect.element(button('Person 500')).toBeVisible();
  document.querySelector('main')!.scrollTop = 20_000;
  await expect.element(button('Person 190')).toBeInTheDocument();
});

test('At 400% zoom, the actions for selected rows don’t cover the other rows', async () => {
  await page.viewport(320, 256);
  const actions = ['Download', 'Move', 'Share', 'Delete'].map((name) => (
    <button key={name} type="button" style={{ width: 160, height: 36 }}>
      {name}
    </button>
  ));
  drawList(
    () => list<Person>()({ ...peopleList, load: async () => people(60), select: 'many' }),
    { actions },
    320,
  );
  document.querySelector('main')!.style.height = '100dvh';
  await page.getByRole('checkbox', { name: 'Select Person 2', exact: true }).click();
  await expect.element(page.getByText('1 selected')).toBeInTheDocument();
  const next = page.getByRole('checkbox', { name: 'Select Person 3', exact: true }).element();
  next.scrollIntoView({ block: 'end' });
  const { x, y } = next.getBoundingClientRect();
  expect(document.elementFromPoint(x + 9, y + 9)).toBe(next);
});
