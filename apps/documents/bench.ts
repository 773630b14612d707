import { type Action, actionsOf, type Visit } from '../../scripts/action';

const settled = ({ page }: Visit) => page.locator('.documents-list[aria-busy=false] .qel-list-open').first().waitFor();

/** Of five thousand. */
async function openDocuments(visit: Visit) {
  if ((await visit.page.locator('.documents-list').count()) === 0) await visit.open('Documents', 'Company documents');
  await settled(visit);
}

const action = actionsOf('group', openDocuments);

export const actions: Action[] = [
  action('Documents the other way round', 0.8, async (visit) => {
    await visit.page.getByRole('columnheader', { name: 'Name' }).getByRole('button').click();
    await settled(visit);
  }),
  action(
    'Documents filtered by their status',
    0.9,
    async (visit) => {
      await visit.page.getByRole('button', { name: 'Apply', exact: true }).click();
      await settled(visit);
    },
    async (visit) => {
      await openDocuments(visit);
      await visit.page.getByRole('button', { name: 'Filter' }).click();
      await visit.page.getByLabel('Select Ended').click();
    },
  ),
  action(
    'The next page of a document',
    0.6,
    async ({ page }) => {
      const next = Number(await page.locator('canvas[data-page]').getAttribute('data-page')) + 1;
      await page.getByRole('button', { name: 'next page' }).click();
      await page.locator(`canvas[data-page="${next}"]`).waitFor();
    },
    async (visit) => {
      const { page } = visit;
      if ((await page.locator('canvas').count()) > 0) return;
      await openDocuments(visit);
      await page.getByRole('searchbox').fill('Photographed');
      await page.getByRole('button', { name: /^Photographed/ }).click();
      await page.locator('canvas[data-page]').waitFor();
    },
  ),
];
