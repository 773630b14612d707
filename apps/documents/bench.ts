import { PDFDocument } from '@cantoo/pdf-lib';
import { type BenchAction, type BenchVisit, benchActionFactory } from '../../scripts/bench-action';

const settled = ({ page }: BenchVisit) =>
  page.locator('.documents-list[aria-busy=false] .qel-list-open').first().waitFor();

/** Opens the list of company documents, which has 5,000 entries. */
async function openDocuments(visit: BenchVisit) {
  const close = visit.page
    .locator('.qel-drawer')
    .getByRole('button', { name: 'Close', exact: true });
  if ((await close.count()) > 0) await close.click();
  if ((await visit.page.locator('.documents-list').count()) === 0)
    await visit.open('Documents', 'Company documents');
  await settled(visit);
}

async function openAdding(visit: BenchVisit) {
  await openDocuments(visit);
  await visit.page.getByRole('button', { name: 'Add documents' }).click();
  await visit.page.getByLabel('Files to add').waitFor();
}

const action = benchActionFactory('group', openDocuments);

/** Opens the drawer that shows which of 500 people have read the handbook. */
async function openReaders(visit: BenchVisit) {
  const { page } = visit;
  const search = page.locator('.documents-activity [type=search]');
  if ((await search.count()) === 0) {
    await openDocuments(visit);
    await page.getByRole('searchbox').fill('handbook');
    await page.getByRole('button', { name: 'Actions for Employee handbook' }).click();
    await page.getByRole('menuitem', { name: 'Recipients' }).click();
  }
  await search.fill('');
  await page.getByRole('button', { name: 'Remind Ashby, Abel' }).waitFor();
}

/** Measures the bookkeeper's own documents, of which there are 300. */
const ownAction = benchActionFactory('bookkeeper', async (visit) => {
  if ((await visit.page.locator('.documents-attention').count()) === 0)
    await visit.page.evaluate(() => {
      location.hash = '?app=MY_DOCS&mode=employee';
    });
  await visit.page.locator('.documents-attention').waitFor();
  await settled(visit);
  await visit.page.getByRole('searchbox').fill('');
});

/** Draws a zigzag line across the signature field. `steps` is the number of its points. */
async function scribble({ page }: BenchVisit, steps: number) {
  const { x, y, width, height } = (await page
    .getByRole('img', { name: 'Place for your signature' })
    .boundingBox())!;
  await page.mouse.move(x + 10, y + 10);
  await page.mouse.down();
  for (let line = 1; line <= steps / 100; line += 1) {
    const isToRight = line % 2 === 1;
    const end = { x: x + (isToRight ? width - 10 : 10), y: y + (line * height) / 30 };
    await page.mouse.move(end.x, end.y, { steps: 100 });
  }
  await page.mouse.up();
}

/** Opens the signature field and draws 2,000 points before the measurement starts. */
async function beginSignature(visit: BenchVisit) {
  const { page } = visit;
  if ((await page.locator('.documents-pad').count()) > 0) return;
  await visit.open('My documents', 'My documents');
  await page
    .getByRole('listitem')
    .filter({ hasText: 'Confidentiality agreement' })
    .getByRole('button')
    .click();
  await page.getByRole('button', { name: 'Sign', exact: true }).click();
  await page.locator('.documents-pad canvas').waitFor();
  await scribble(visit, 2000);
}

async function longForm(): Promise<Buffer> {
  const document = await PDFDocument.create();
  for (let pageNumber = 1; pageNumber <= 40; pageNumber += 1) {
    const page = document.addPage();
    for (let line = 0; line < 5; line += 1) {
      const field = document.getForm().createTextField(`line-${pageNumber}-${line}`);
      field.addToPage(page, { x: 72, y: 650 - line * 60, width: 200, height: 22 });
    }
  }
  return Buffer.from(await document.save());
}

/** Opens the form editor with a form of 200 fields on 40 pages. */
async function openEditor(visit: BenchVisit) {
  const { page } = visit;
  if ((await page.locator('.forms-placed').count()) > 0) return;
  await openDocuments(visit);
  await page.getByRole('button', { name: 'More options' }).first().click();
  await page.getByRole('menuitem', { name: 'Create form' }).click();
  const file = { name: 'Long.pdf', mimeType: 'application/pdf', buffer: await longForm() };
  await page.getByLabel('File for the form').setInputFiles(file);
  await page.locator('.forms-placed').first().click();
  await page.locator('canvas').first().waitFor();
}

export const actions: BenchAction[] = [
  action(
    'One of two hundred fields across a page of a form, in twenty steps',
    1.8,
    async ({ page }) => {
      const { x, y } = (await page.locator('.forms-placed').first().boundingBox())!;
      await page.mouse.move(x + 20, y + 8);
      await page.mouse.down();
      await page.mouse.move(x + 80, y + 48, { steps: 10 });
      await page.mouse.move(x + 20, y + 9, { steps: 10 });
      await page.mouse.up();
    },
    openEditor,
  ),
  // Nearly all of this time is the browser's painting, which happens a hundred times.
  benchActionFactory('employee', beginSignature)(
    'A hundred more points of a long signature',
    5,
    (visit) => scribble(visit, 100),
  ),
  ownAction('One of three hundred documents of one’s own', 0.5, async ({ page }) => {
    await page.getByRole('searchbox').fill('offer');
    await page
      .getByRole('button', { name: /^Timesheet/ })
      .first()
      .waitFor({ state: 'detached' });
  }),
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
  action(
    'Twelve files chosen for upload',
    0.6,
    async ({ page }) => {
      const files = Array.from({ length: 12 }, (_, index) => ({
        name: `${index}.pdf`,
        mimeType: 'application/pdf',
        buffer: Buffer.from('%PDF-1.7'),
      }));
      await page.getByLabel('Files to add').setInputFiles(files);
      // This waits for the last row by its position. Searching the whole page for a text would add
      // to the measured time.
      await page.locator('.documents-files > :nth-child(12)').waitFor();
    },
    openAdding,
  ),
  action(
    'One of five hundred people chosen for a document',
    0.8,
    async ({ page }) => {
      await page.getByRole('dialog').getByRole('option').nth(3).click();
      await page.getByRole('button', { name: 'Apply', exact: true }).click();
      await page.locator('.documents-chosen').last().getByRole('button').waitFor();
    },
    async (visit) => {
      await openAdding(visit);
      const { page } = visit;
      await page.getByLabel('Files to add').setInputFiles({
        name: 'Plan.pdf',
        mimeType: 'application/pdf',
        buffer: Buffer.from('%PDF-1.7'),
      });
      await page.getByRole('button', { name: 'Choose people' }).click();
      await page.getByRole('dialog').getByRole('option').nth(3).waitFor();
    },
  ),
  action(
    'One reader found among five hundred',
    0.5,
    async ({ page }) => {
      await page.locator('.documents-activity [type=search]').fill('30141');
      await page.getByRole('button', { name: 'Remind Ashby, Abel' }).waitFor({ state: 'detached' });
    },
    openReaders,
  ),
];
