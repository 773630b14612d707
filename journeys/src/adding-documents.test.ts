import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { afterAll, expect, test } from 'vitest';
import {
  button,
  chooseClient,
  expectAccessible,
  expectFitsWidth,
  heading,
  openFromNavigation,
  phoneSize,
  row,
  signedInPage,
  type VisitOptions,
  waitForText,
} from './walk';

const pdf = (name: string, bytes = 2000) => ({
  name,
  mimeType: 'application/pdf',
  buffer: Buffer.alloc(bytes, '%PDF'),
});
/**
 * The files are written to disk, so that the browser reads them itself. Sending large files to the
 * browser would take seconds.
 */
const folder = mkdtempSync(join(tmpdir(), 'documents-'));
const fileOnDisk = (name: string, bytes?: number) => {
  writeFileSync(join(folder, name), pdf(name, bytes).buffer);
  return join(folder, name);
};
afterAll(() => rmSync(folder, { recursive: true, force: true }));
const drawer = (page: Page) => page.locator('.qel-drawer');

async function openAddDrawer(options?: VisitOptions) {
  const page = await signedInPage('admin', { path: '/#?app=COMPANY_DOCS', ...options });
  await button(page, 'Add documents').click();
  return page;
}
async function chooseCategory(page: Page, category: string) {
  await drawer(page)
    .getByRole('button', { name: /^(Category|Categoría)/ })
    .click();
  await page.getByRole('option', { name: category }).click();
}
async function shareWith(page: Page, location: string) {
  await button(page, 'Choose groups').click();
  await page.getByRole('treeitem', { name: location }).click();
  await button(page, 'Apply').click();
}
const countQuinceDocuments = async (username: string, sameSandboxAs: Page) => {
  const page = await signedInPage(username, { sameSandboxAs });
  await openFromNavigation(page, 'My documents');
  await row(page, 'Offer letter').waitFor();
  return row(page, 'Quince').count();
};

test('Files for one location are visible to its employees only, and an infected file is rejected', async () => {
  const page = await openAddDrawer();
  await page
    .getByLabel('Files to add')
    .setInputFiles([
      pdf('Quince pie.pdf'),
      pdf('Quince pie.pdf'),
      pdf('Quince jam.pdf'),
      pdf('Quince tea.PDF'),
      pdf('Infected list.pdf'),
    ]);
  await page.getByText('Another file has this name').waitFor();
  await chooseCategory(page, 'General');
  await page.getByLabel('None', { exact: true }).check();
  await shareWith(page, 'Harbor Market');
  await expectAccessible(page);
  await button(page, 'Rename').nth(1).click();
  await page.getByRole('textbox', { name: 'Name' }).fill('Quince pie on Sundays');
  await button(page, 'Save').click();
  await button(page, 'Upload').click();
  await page.getByText('Virus found').waitFor();
  await expectAccessible(page);
  await button(page, 'Remove Infected list.pdf').click();
  await waitForText(page, '4 documents are added.');
  for (const name of ['Quince pie', 'Quince pie on Sundays', 'Quince jam', 'Quince tea']) {
    await page.getByRole('searchbox').fill(name);
    await page.getByRole('button', { name: `${name} PDF`, exact: true }).waitFor();
  }
  expect(await countQuinceDocuments('colleague', page)).toBe(4);
  expect(await countQuinceDocuments('employee', page)).toBe(0);
});

test('On a phone, files can be picked and uploaded within the size limits while the page stays usable', async () => {
  const page = await openAddDrawer({ ...phoneSize, hasTouch: true, isMobile: true });
  const choosing = page.waitForEvent('filechooser');
  await page.getByLabel('Files to add').click();
  const megabyte = 1024 * 1024;
  const fileChooser = await choosing;
  await fileChooser.setFiles(fileOnDisk('Large.pdf', 25 * megabyte));
  await page
    .getByLabel('Files to add')
    .setInputFiles([fileOnDisk('Larger.pdf', 25 * megabyte + 1), fileOnDisk('Small.pdf')]);
  await page.getByText('Each file can be up to 25 MB').waitFor();
  await button(page, 'Dismiss').click();
  await page
    .getByLabel('Files to add')
    .setInputFiles([fileOnDisk('One.pdf', 3 * megabyte), fileOnDisk('Two.pdf', 3 * megabyte)]);
  await page.getByText('These files are too large in total').waitFor();
  await button(page, 'Dismiss').click();
  await expect.poll(() => page.locator('.documents-files > li').count()).toBe(2);
  // A selected file must still be uploaded after it was deleted from the device.
  rmSync(join(folder, 'Small.pdf'));

  await chooseCategory(page, 'General');
  await page.getByLabel('None', { exact: true }).check();
  await button(page, 'Choose groups').click();
  await expectAccessible(page);
  await page.getByRole('treeitem', { name: 'Harbor Market' }).click();
  await button(page, 'Apply').click();
  await expectFitsWidth(page);
  const longestFrame = page.evaluate(
    () =>
      new Promise<number>((resolve) => {
        let lastFrameAt = performance.now();
        let longestTime = 0;
        const checkFrame = (now: number) => {
          longestTime = Math.max(longestTime, now - lastFrameAt);
          lastFrameAt = now;
          if (document.querySelector('.qel-drawer')) requestAnimationFrame(checkFrame);
          else resolve(longestTime);
        };
        requestAnimationFrame(checkFrame);
      }),
  );
  await button(page, 'Upload').click();
  await waitForText(page, '2 documents are added.');
  expect(await longestFrame).toBeLessThan(300);
});

test('Staff add a document to the library in Spanish, and their clients find it there', async () => {
  const page = await signedInPage('staff', { path: '/?lang=es' });
  await button(page, 'Buscar un cliente').last().click();
  await chooseClient(page, 'Juniper');
  await openFromNavigation(page, 'Documentos');
  await button(page, 'Biblioteca de documentos').click();
  await button(page, 'Agregar documentos').click();
  await page.getByLabel('Archivos para agregar').setInputFiles(pdf('Sick leave.pdf'));
  await chooseCategory(page, 'Carteles');
  await button(page, 'Subir').click();
  await row(page, 'Sick leave').waitFor();

  const client = await signedInPage('admin', { path: '/#?app=COMPANY_DOCS', sameSandboxAs: page });
  await button(client, 'Document library').click();
  await heading(client, 'Document library').waitFor();
  await row(client, 'Sick leave').waitFor();
  expect(await button(client, 'Add documents').count()).toBe(0);
});
