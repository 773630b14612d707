import { delay } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { useController } from '../controller/controller';
import { button, draw } from '../fixtures/fixtures';
import { type PageQuery, Pages } from '../pages/pages';
import { QelProgressiveSelector, type QelProgressiveSelectorProps } from './progressive-selector';
import { type Option, openSelector } from './selector';

const people: Option[] = Array.from({ length: 40 }, (_, id) => ({
  id,
  displayName: `Person ${id + 1}`,
}));
const option = (name: string) => page.getByRole('option', { name, exact: true });

/** Renders a selector that loads 20 people at a time. Tests can make its requests fail or wait. */
function show(props: Partial<QelProgressiveSelectorProps> = {}) {
  const loadPage = vi.fn(async ({ skip, search }: PageQuery) => {
    const found = people.filter(({ displayName }) => displayName!.includes(search));
    return { rows: found.slice(skip, skip + 20), total: found.length };
  });
  const onApplied = vi.fn();
  const People = () => {
    const pages = useController(() => new Pages(loadPage));
    return (
      <QelProgressiveSelector
        header="People"
        pages={pages}
        value={[]}
        onApply={onApplied}
        {...props}
      />
    );
  };
  draw(<People />);
  return { loadPage, onApplied };
}

test('A selector that the page opens can load the next page, and searches with the service', async () => {
  const onUse = vi.fn();
  const onCancel = vi.fn();
  const { loadPage } = show({ id: 'people', launcher: null, multiple: true, onUse, onCancel });
  openSelector('people');
  await expect.element(option('Person 1')).toBeVisible();
  const search = page.getByRole('combobox');
  await expect.element(search).toHaveFocus();

  button('Load more').element().focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(button('Load more')).not.toBeInTheDocument();
  await expect.element(page.getByRole('listbox')).toHaveFocus();
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(option('Person 21')).toHaveAttribute('data-active');
  // The active option needs an outline, because high-contrast modes of the system remove shadows.
  expect(getComputedStyle(option('Person 21').element()).outlineStyle).toBe('solid');

  loadPage.mockRejectedValueOnce(new Error('Offline'));
  // A letter typed in the list moves the focus to the search field, and is entered there.
  await userEvent.keyboard('40');
  await expect.element(search).toHaveValue('40');
  await button('Try again').click();
  await expect.element(option('Person 40')).toBeVisible();
  await expect.element(option('Person 1')).not.toBeInTheDocument();
  await search.fill('');
  await expect.element(option('Person 1')).toBeVisible();

  await button('Close').click();
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  expect(onCancel).toHaveBeenCalledOnce();
  expect(onUse.mock.calls.flat()).toEqual(['open', 'more', 'search', 'search']);
  expect(loadPage.mock.calls.map(([{ page: at, search: text }]) => [at, text])).toEqual([
    [0, ''],
    [1, ''],
    [0, '40'],
    [0, '40'],
  ]);
});

test('After a failed search, the results of the next search can be chosen', async () => {
  const { loadPage } = show();
  await button('People: Select').click();
  await expect.element(option('Person 8')).toBeVisible();
  const search = page.getByRole('combobox');
  for (const next of ['Person 8', '']) {
    loadPage.mockRejectedValueOnce(new Error('Offline'));
    await search.fill('Person 7');
    await expect.element(button('Try again')).toBeVisible();
    await search.fill(next);
    await expect.element(option('Person 8')).toBeVisible();
  }
});

test('Pressing Enter before the response arrives chooses the new result, not an old one', async () => {
  const { loadPage, onApplied } = show();
  await button('People: Select').click();
  await expect.element(page.getByRole('combobox')).toHaveFocus();
  loadPage.mockImplementation(async ({ search }) => {
    await delay(100);
    if (search === 'Person 7') throw new Error('Offline');
    return { rows: people.filter(({ displayName }) => displayName === search), total: 1 };
  });
  await userEvent.keyboard('Person 7{Enter}');
  await expect.element(button('Try again')).toBeVisible();
  await page.getByRole('combobox').click();
  await userEvent.keyboard('{Backspace}8{Enter}');
  await expect.poll(() => onApplied).toHaveBeenCalledExactlyOnceWith([people[7]]);
});

test('Nested options load page by page when their parent is opened, and can be retried after a failure', async () => {
  const departments: Option[] = [{ id: 'kitchen', displayName: 'Kitchen', hasChildren: true }];
  const loadChildren = vi.fn(async ({ page: at }: PageQuery) => ({
    rows: [{ id: `team${at}`, displayName: `Team ${at + 1}` }],
    hasMore: at === 0,
  }));
  const line = (name: string) => page.getByRole('treeitem', { name, exact: true });
  const { loadPage, onApplied } = show({ childPagesOf: () => new Pages(loadChildren) });
  loadPage.mockResolvedValue({ rows: departments, total: 1 });
  await button('People: Select').click();
  await expect.element(line('Kitchen')).toBeVisible();
  loadChildren.mockRejectedValueOnce(new Error('Offline'));
  await userEvent.keyboard('{ArrowDown}{ArrowRight}');
  await button('Try again').click();
  await expect.element(line('Kitchen')).toHaveAttribute('aria-expanded', 'false');
  await page.getByRole('combobox').click();
  await userEvent.keyboard('{ArrowRight}');
  await expect.element(line('Team 1')).toBeVisible();
  await userEvent.keyboard('{ArrowDown}{ArrowDown}{Enter}');
  await line('Team 2').click();
  expect(onApplied.mock.calls).toEqual([[[{ id: 'team1', displayName: 'Team 2' }]]]);
});
