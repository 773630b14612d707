import { type BenchAction, type BenchVisit, benchActionFactory } from '../../scripts/bench-action';

const settled = ({ page }: BenchVisit) =>
  page.locator('.time-cards .qel-list[aria-busy=false] .qel-list-name').first().waitFor();
const press = ({ page }: BenchVisit, name: string) =>
  page.getByRole('button', { name, exact: true }).click();

/** Opens the time cards of a company with 500 employees. */
async function openTimeCards(visit: BenchVisit) {
  const { page } = visit;
  const shownSummaries = await page.locator('.time-cards').count();
  if (shownSummaries === 0) {
    await page.goto(new URL('/#?app=TAA_ADMIN', page.url()).href);
    await page.reload();
    await page.getByRole('tab', { name: 'Time cards' }).click();
    await settled(visit);
    // The current pay period may have started today, so it may have no entries yet.
    await press(visit, 'Previous period');
  }
  await settled(visit);
  // The totals are loaded after the cards.
  await page.waitForTimeout(1000);
}

/** The user presses a button and waits for the list. */
const pressAction = (name: string, button: string): BenchAction => ({
  name,
  username: 'group',
  prepare: openTimeCards,
  async act(visit) {
    await press(visit, button);
    await settled(visit);
  },
  maxRelativeCost: 1.5,
});

/** Shows all columns that the company has. */
async function showAllColumns(visit: BenchVisit) {
  const { page } = visit;
  await openTimeCards(visit);
  const wideButton = page.getByRole('button', { name: 'Columns: Wide' });
  const wideButtons = await wideButton.count();
  if (wideButtons > 0) return;
  await page.getByRole('button', { name: /^Columns/ }).click();
  for (const name of ['Manage columns', 'New column layout']) await press(visit, name);
  await page.getByRole('textbox', { name: 'Name' }).fill('Wide');
  await press(visit, 'Choose columns');
  await page.locator('input:focus').waitFor();
  for (let count = 0; count < 20; count += 1) {
    await page.keyboard.press('ArrowDown');
    await page.keyboard.press('Enter');
  }
  for (const name of ['Apply', 'Save', 'Close']) await press(visit, name);
  await wideButton.waitFor();
  await settled(visit);
  await page.waitForTimeout(1000);
}
const allColumnsAction = (name: string, act: BenchAction['act']): BenchAction => ({
  name,
  username: 'group',
  prepare: showAllColumns,
  act,
  maxRelativeCost: 1.5,
});

const openCard = async (visit: BenchVisit) => {
  const { page } = visit;
  const shownCards = await page.locator('.card-grid').count();
  if (shownCards > 0) return;
  const on = ['ADMINUNIFICATIONTIMECARDSUMMARY', 'ADMINUNIFICATIONTIMECARDDETAILEDIT'];
  await page.request.post(new URL('/sandbox/features', page.url()).href, {
    data: { caid: 'A10120', on },
  });
  await openTimeCards(visit);
  await page.locator('.time-cards .qel-list-name').first().click();
  await page.locator('.card-grid').waitFor();
};
const cardAction = (
  action: Pick<BenchAction, 'name' | 'act' | 'maxRelativeCost'> & Partial<BenchAction>,
): BenchAction => ({
  ...action,
  username: 'group',
  async prepare(visit) {
    await openCard(visit);
    await action.prepare?.(visit);
  },
});

const people = ({ page }: BenchVisit) => page.locator('.many-people .qel-list');
const batchAction = benchActionFactory('group', async (visit) => {
  const { page } = visit;
  const shownLists = await people(visit).count();
  if (shownLists === 0) {
    await page.goto(new URL('/#?app=TAA_ADMIN_TIMECARD_BATCHACTION', page.url()).href);
    await page.reload();
    await page.getByRole('link', { name: /^Add punch/ }).click();
  }
  await people(visit).locator('.qel-list-name').first().waitFor();
});

export const actions: BenchAction[] = [
  batchAction('One change for five hundred people: select or clear all', 0.5, async (visit) => {
    const all = people(visit).getByRole('checkbox').first();
    await all.click();
    await people(visit)
      .getByText(/^(500|0) selected/)
      .waitFor();
  }),
  batchAction(
    'One change for five hundred people: type a letter of a search',
    0.5,
    async (visit) => {
      const search = people(visit).getByRole('searchbox');
      const value = await search.inputValue();
      await search.fill(value === '' ? 'a' : '');
      await people(visit).locator('.qel-list-name').first().waitFor();
    },
  ),
  pressAction('Time cards of five hundred people: next page', 'next page'),
  pressAction('Time cards of five hundred people: filter by missing punches', 'Missing punches'),
  pressAction('Time cards of five hundred people: reverse the order', 'Employee'),
  allColumnsAction('Time cards with twenty columns: reverse the order', async (visit) => {
    await press(visit, 'Employee');
    await settled(visit);
  }),
  allColumnsAction('Time cards with twenty columns: search', async (visit) => {
    const search = visit.page.locator('.time-cards input[type=search]');
    const value = await search.inputValue();
    const isSearch = value === '';
    await search.fill(isSearch ? 'Ash' : '');
    // A Playwright locator, or a check in every frame, would add up to a fifth to the measured
    // time.
    await visit.page.evaluate(
      (isFound) =>
        new Promise<void>((resolve) => {
          const watch = new MutationObserver(() => {
            const name = document.querySelector(
              '.time-cards .qel-list[aria-busy=false] .qel-list-name',
            );
            if (name?.textContent.startsWith('Ash') === isFound) resolve(watch.disconnect());
          });
          watch.observe(document.querySelector('.time-cards')!, {
            attributes: true,
            childList: true,
            subtree: true,
          });
        }),
      isSearch,
    );
  }),
  cardAction({
    name: 'One time card of five hundred: open the next one',
    async act(visit) {
      const { page } = visit;
      const name = await page.getByRole('heading', { level: 1 }).innerText();
      await press(visit, 'Next employee');
      await page.getByRole('heading', { name, level: 1 }).waitFor({ state: 'detached' });
      await page.locator('.card-grid').waitFor();
    },
    maxRelativeCost: 1.5,
  }),
  cardAction({
    name: 'One time card of five hundred: type a letter of a note',
    async prepare({ page }) {
      const note = page.getByLabel('Note').first();
      const isEditing = await note.isVisible();
      if (!isEditing)
        await page
          .getByRole('button', { name: /^In punch/ })
          .first()
          .click();
      await note.fill('');
      await note.focus();
    },
    act: ({ page }) => page.keyboard.type('1'),
    maxRelativeCost: 0.3,
  }),
];
