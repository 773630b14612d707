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

export const actions: Action[] = [
  action('Time cards of five hundred people: another page', 'next page'),
  action('… those with missing punches, and all again', 'Missing punches'),
  action('… the other way round', 'Employee'),
];
