import type { Action, Visit } from '../../scripts/action';

const settled = ({ page }: Visit) => page.locator('.time-cards .qel-list[aria-busy=false] .qel-list-name').first().waitFor();
const press = ({ page }: Visit, name: string) => page.getByRole('button', { name, exact: true }).click();

/** Of five hundred people. */
async function openTimeCards(visit: Visit) {
  const { page } = visit;
  if ((await page.locator('.time-cards').count()) === 0) {
    await page.goto(new URL('/#?app=TAA_ADMIN', page.url()).href);
    await page.reload();
    await page.getByRole('tab', { name: 'Time cards' }).click();
  }
  await settled(visit);
  // What sums them up comes after them.
  await page.waitForTimeout(1000);
}

const action = (name: string, button: string): Action => ({
  name,
  username: 'group',
  prepare: openTimeCards,
  async act(visit) {
    await press(visit, button);
    await settled(visit);
  },
  atMost: 1.5,
});

const openCard = async (visit: Visit) => {
  const { page } = visit;
  if ((await page.locator('.card-grid').count()) > 0) return;
  await openTimeCards(visit);
  await page.locator('.time-cards .qel-list-name').first().click();
  await page.locator('.card-grid').waitFor();
};
const card = (name: string, act: Action['act'], prepare?: Action['prepare'], atMost = 1.5): Action => ({
  ...{ name, username: 'group', act, atMost },
  async prepare(visit) {
    await openCard(visit);
    await prepare?.(visit);
  },
});

export const actions: Action[] = [
  action('Time cards of five hundred people: another page', 'next page'),
  action('… those with missing punches, and all again', 'Missing punches'),
  action('… the other way round', 'Employee'),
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
