import { addDays, today } from '@vandrel/core/day';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { button, expectAccessible, menuitem, signedInPage, tab } from './walk';

const unit = (page: Page, name: string | RegExp) => page.getByRole('treeitem', { name });
const expandUnit = (page: Page, name: string) =>
  unit(page, name).locator('.qel-option-arrow').click();
const chooseAction = async (page: Page, name: string, action: string) => {
  await button(page, `Actions for ${name}`).click();
  await menuitem(page, action).click();
};

test('A unit is added, moved and ended on different dates, and each date shows its own structure', async () => {
  const page = await signedInPage('group');
  await page.goto('/#?app=COMPANY_HTML&clients=A10120');
  await tab(page, 'Organizations').click();
  await chooseAction(page, '002 - Branch 002', 'Add unit below');
  await page.getByLabel(/^Number/).fill('K-1');
  await page.getByLabel(/^Name/).fill('Kiosk');
  await expectAccessible(page);
  await button(page, 'Add unit').last().click();

  const kiosk = 'K-1 - Kiosk';
  const moveDay = addDays(today(), 20);
  const lastDay = addDays(today(), 40);
  await chooseAction(page, kiosk, 'Move');
  await page.getByRole('searchbox').last().fill('branch 004');
  await page.keyboard.press('Enter');
  await page.getByRole('radio', { name: /^004/ }).click();
  await page.getByLabel(/^Effective date/).fill(moveDay);
  await button(page, 'Move').click();
  await page.getByText('The unit is moved.').waitFor();
  await chooseAction(page, kiosk, 'End');
  await page.getByLabel(/^Last day/).fill(lastDay);
  await button(page, 'End').click();
  await page.getByText('The unit’s last day is saved.').waitFor();

  await page.getByLabel('View as of').fill(moveDay);
  await button(page, 'Show').click();
  await page.getByText('To change it, go back to today.').waitFor();
  await expandUnit(page, '004 - Branch 004');
  await unit(page, kiosk).waitFor();
  await page.reload();
  await expandUnit(page, '002 - Branch 002');
  await unit(page, /^002-01/).waitFor();
  expect(await unit(page, kiosk).count()).toBe(0);
  await button(page, 'Back to today').click();
  await expandUnit(page, '002 - Branch 002');
  await unit(page, kiosk).click();
  await expectAccessible(page);
  await button(page, 'Go to timeline').click();
  await page.getByText('Added as K-1 - Kiosk').waitFor();
  await expect
    .poll(() => page.locator('quon-activity-group').allInnerTexts())
    .toMatchObject(
      [/Last day/, /Moved below 004 - Branch 004/, /Added as/].map((text) =>
        expect.stringMatching(text),
      ),
    );
  await page.goBack();
  await page.goBack();
  await unit(page, kiosk).waitFor();
});
