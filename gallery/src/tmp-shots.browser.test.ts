/*
 * Draws chosen gallery pages in a browser and saves screenshots of them, each in the listed
 * language and direction. Two tags get more steps: the micro app is saved with an empty name
 * before its main shot, and the error dialog is opened after it.
 */
import { test } from 'vitest';
import { page } from 'vitest/browser';
import { showGallery } from './gallery';

test.each([
  ['view-ai-inputs', 'en', 'ltr'],
  ['view-ai-inputs', 'es', 'rtl'],
  ['view-error-boundary', 'en', 'ltr'],
  ['view-stage-header', 'es', 'rtl'],
  ['view-error-dialog', 'en', 'ltr'],
  ['view-errors-wrapper', 'en', 'ltr'],
  ['view-micro-app', 'en', 'ltr'],
] as const)('%s %s', async (tag, lang, dir) => {
  const container = document.body.appendChild(document.createElement('div'));
  await showGallery(container, tag, { lang, dir });
  await new Promise((r) => setTimeout(r, 900));
  if (tag === 'view-micro-app') {
    // Has to come before the click on Edit, because the shot further down shows the result of
    // saving.
    await page.screenshot({ path: `__screenshots__/helper/${tag}-read.png` });
    await page.getByRole('button', { name: 'Edit' }).click();
    await page.getByRole('textbox', { name: 'Name' }).fill('');
    await page.getByRole('button', { name: 'Save' }).click();
    await new Promise((r) => setTimeout(r, 300));
  }
  // The language in the name keeps the two shots of view-ai-inputs apart.
  await page.screenshot({ path: `__screenshots__/helper/${tag}-${lang}.png` });
  if (tag === 'view-error-dialog') {
    await page.getByRole('button', { name: 'Open' }).click();
    await new Promise((r) => setTimeout(r, 500));
    await page.screenshot({ path: `__screenshots__/helper/dialog.png` });
  }
});
