import { type BenchAction, type BenchVisit, benchActionFactory } from '../../scripts/bench-action';

const settled = ({ page }: BenchVisit) =>
  page.locator('.time-cards .qel-list[aria-busy=false] .qel-list-name').first().waitFor();
const press = ({ page }: BenchVisit, name: string) =>
  page.getByRole('button', { name, exact: true }).click();

/** Opens the time cards of a company with 500 employees. */
async function openTimeCards(visit: BenchVisit) {
  const { page } = visit;
  if ((await page.locator('.time-cards').count()) === 0) {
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

const action = (name: string, button: string): BenchAction => ({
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
async function widen(visit: BenchVisit) {
  const { page } = visit;
  await openTimeCards(visit);
  if ((await page.getByRole('button', { name: 'Columns: Wide' }).count()) > 0) return;
  await page.getByRole('button', { name: /^Columns/ }).click();
  for (const name of ['Manage columns', 'New column layout']) await press(visit, name);
  await page.getByRole('textbox', { name: 'Name' }).fill('Wide');
  await press(visit, 'Choose columns');
  await page.locator('input:focus').waitFor();
  for (let at = 0; at < 20; at += 1) {
    await page.keyboard.press('ArrowDown');
    await page.keyboard.press('Enter');
  }
  for (const name of ['Apply', 'Save', 'Close']) await press(visit, name);
  await page.getByRole('button', { name: 'Columns: Wide' }).waitFor();
  await settled(visit);
  await page.waitForTimeout(1000);
}
const wide = (name: string, act: BenchAction['act']): BenchAction => ({
  name,
  username: 'group',
  prepare: widen,
  act,
  maxRelativeCost: 1.5,
});

const openCard = async (visit: BenchVisit) => {
  const { page } = visit;
  if ((await page.locator('.card-grid').count()) > 0) return;
  const on = ['ADMINUNIFICATIONTIMECARDSUMMARY', 'ADMINUNIFICATIONTIMECARDDETAILEDIT'];
  await page.request.post(new URL('/sandbox/features', page.url()).href, {
    data: { caid: 'A10120', on },
  });
  await openTimeCards(visit);
  await page.locator('.time-cards .qel-list-name').first().click();
  await page.locator('.card-grid').waitFor();
};
const card = (
  name: string,
  act: BenchAction['act'],
  prepare?: BenchAction['prepare'],
  atMost = 1.5,
): BenchAction => ({
  name,
  username: 'group',
  act,
  maxRelativeCost: atMost,
  async prepare(visit) {
    await openCard(visit);
    await prepare?.(visit);
  },
});

const people = ({ page }: BenchVisit) => page.locator('.many-people .qel-list');
const change = benchActionFactory('group', async (visit) => {
  const { page } = visit;
  if ((await people(visit).count()) === 0) {
    await page.goto(new URL('/#?app=TAA_ADMIN_TIMECARD_BATCHACTION', page.url()).href);
    await page.reload();
    await page.getByRole('link', { name: /^Add punch/ }).click();
  }
  await people(visit).locator('.qel-list-name').first().waitFor();
});

export const actions: BenchAction[] = [
  change('One change for five hundred people: all ticked, or none', 0.5, async (visit) => {
    const all = people(visit).getByRole('checkbox').first();
    await all.click();
    await people(visit)
      .getByText(/^(500|0) selected/)
      .waitFor();
  }),
  change('… a letter of a search', 0.5, async (visit) => {
    const search = people(visit).getByRole('searchbox');
    const isWhole = (await search.inputValue()) === '';
    await search.fill(isWhole ? 'a' : '');
    await people(visit).locator('.qel-list-name').first().waitFor();
  }),
  action('Time cards of five hundred people: another page', 'next page'),
  action('… those with missing punches, and all again', 'Missing punches'),
  action('… the other way round', 'Employee'),
  wide('With twenty columns: the other way round', async (visit) => {
    await press(visit, 'Employee');
    await settled(visit);
  }),
  wide('… a search', async (visit) => {
    const search = visit.page.locator('.time-cards input[type=search]');
    const isWhole = (await search.inputValue()) === '';
    await search.fill(isWhole ? 'Ash' : '');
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
      isWhole,
    );
  }),
  card('One time card of five hundred: the next one', async (visit) => {
    const { page } = visit;
    const name = await page.getByRole('heading', { level: 1 }).innerText();
    await press(visit, 'Next employee');
    await page.getByRole('heading', { name, level: 1 }).waitFor({ state: 'detached' });
    await page.locator('.card-grid').waitFor();
  }),
  card(
    '… a key in an entry of it',
    ({ page }) => page.keyboard.type('1'),
    async ({ page }) => {
      const note = page.getByLabel('Note').first();
      if (!(await note.isVisible()))
        await page
          .getByRole('button', { name: /^In punch/ })
          .first()
          .click();
      await note.fill('');
      await note.focus();
    },
    0.3,
  ),
];
