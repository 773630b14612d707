import { addDays, today } from '@vandrel/core/day';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  chooseClient,
  expectAccessible,
  expectFitsWidth,
  heading,
  menuitem,
  openFromNavigation,
  phoneSize,
  removeServiceConditions,
  row,
  signedInPage,
  waitForText,
} from './walk';

const path = '/#?app=HRO_ADM&clients=A10071';
const inDays = (count: number) => addDays(today(), count);
const questionRow = (page: Page, text: string) =>
  page.getByRole('listitem').filter({ hasText: text });

async function openReviews(username = 'admin', options = {}) {
  const page = await signedInPage(username, { path, ...options });
  await button(page, 'View all reviews').click();
  await heading(page, 'Performance reviews').waitFor();
  return page;
}

/** Fills in the first steps of a new review, up to the questions. */
async function fillInReview(page: Page, title: string) {
  await button(page, 'Create a review').click();
  await page.getByText('What type of review is it?').waitFor();
  await button(page, 'Continue').click();
  await page.getByLabel('Title').fill(title);
  await page.getByLabel('Reviewed from').fill(inDays(-90));
  await page.getByLabel('Reviewed until').fill(inDays(0));
  await button(page, 'Positions').click();
  await page.getByRole('option', { name: 'Baker', exact: true }).click();
  await button(page, 'Apply').click();
  await page.getByLabel('Their managers').check();
  await button(page, 'Continue').click();
  await page.getByLabel('First day').fill(inDays(3));
  await page.getByLabel('Last day').fill(inDays(10));
  await button(page, 'Continue').click();
  await button(page, /^Manager/).click();
  await button(page, 'Add questions').click();
  await page.getByLabel('Follows recipes').check();
  await page.getByLabel('Arrives on time').check();
  await button(page, 'Apply').click();
  await questionRow(page, 'Arrives on time').waitFor();
}

async function activate(page: Page) {
  await button(page, 'Done').click();
  await button(page, 'Continue').click();
  await button(page, 'Save and activate').click();
}

test('An administrator sets up a weighted review, finds it, follows its progress, copies and deletes it', async () => {
  const page = await openReviews();
  await expectAccessible(page);
  await fillInReview(page, 'How it went');

  await button(page, 'Write a question').click();
  await page.getByLabel('Question', { exact: true }).fill('What should she learn next?');
  await page.getByLabel('Topic').fill('Plans');
  await button(page, 'Save').click();
  // Moves the question to the top by keyboard.
  await questionRow(page, 'What should she learn next?').focus();
  for (const key of ['Enter', 'ArrowUp', 'ArrowUp', 'Enter']) await page.keyboard.press(key);
  await expect
    .poll(() =>
      page.getByRole('listitem').filter({ hasText: 'Written answer' }).first().innerText(),
    )
    .toContain('learn next');

  await button(page, 'Add section').click();
  await page.getByLabel('Section name').first().fill('Work');
  await page.getByLabel('Section name').last().fill('Total');
  await button(page, 'Add questions').last().click();
  await page.getByLabel('Helps others').check();
  await button(page, 'Apply').click();
  await button(page, 'Order and weights').click();
  await page.getByLabel('Weight sections differently').check();
  await page.getByLabel('Percent').first().fill('70');
  await button(page, 'Save').click();
  await page.getByText('have to add up to 100%').waitFor();
  await page.getByLabel('Percent').last().fill('30');
  await expectAccessible(page);
  await button(page, 'Save').click();
  await button(page, '70%').waitFor();
  await expectAccessible(page);

  // The selection must be kept while the user reads the explanation.
  await button(page, 'Choose scores').click();
  await page.getByLabel(/^How often/).check();
  await button(page, 'What they mean').nth(1).click();
  await page.getByText('1 - Never').waitFor();
  await button(page, 'Back').last().click();
  await button(page, 'Apply').click();
  await page.getByText('1 - 4, How often').waitFor();
  await activate(page);
  await page.getByText('It opens for answers').waitFor();

  await row(page, 'How it went').getByText('Upcoming').waitFor();
  await page.getByRole('link', { name: 'HR Center', exact: true }).last().click();
  await page
    .getByRole('region', { name: 'Performance reviews' })
    .getByText('How it went')
    .waitFor();
  await button(page, 'View all reviews').click();

  await row(page, 'How it went').getByRole('button').first().click();
  await page.getByText('0 of 7 done').waitFor();
  await page.getByRole('searchbox').fill('marisol');
  await expect.poll(() => page.getByRole('row').count()).toBe(2);
  await expectAccessible(page);

  await button(page, 'Copy').click();
  await button(page, 'Continue').click();
  await page.getByLabel('Title').fill('How it went since');
  await button(page, 'Continue').click();
  await page.getByLabel('Last day').fill(inDays(20));
  await button(page, 'Continue').click();
  await button(page, 'Continue').click();
  await expectAccessible(page);
  await button(page, 'Save and activate').click();
  await row(page, 'How it went since')
    .getByRole('button', { name: /^Options/ })
    .click();
  await menuitem(page, 'Delete').click();
  await button(page, 'Delete').last().click();
  await expect.poll(() => row(page, 'How it went').count()).toBe(1);
}, 90_000);

test('A review is stored once despite a lost response, and isn’t reported as saved too early', async () => {
  const page = await openReviews();
  await fillInReview(page, 'Lost on the way');
  // The service saves the review. But its response is lost, and so is that of the request that
  // checks it.
  await addServiceCondition(page, {
    address: 'rest_performancemanagement',
    status: 504,
    isDone: true,
  });
  await activate(page);
  await page.getByText('We’re not sure whether the review was saved.').waitFor();
  expect(await page.getByText('It opens for answers').count()).toBe(0);
  await removeServiceConditions(page);
  await button(page, 'Save and activate').click();
  await page.getByText('It opens for answers').waitFor();
  await row(page, 'Lost on the way').waitFor();
  await expect.poll(() => row(page, 'Lost on the way').count()).toBe(1);
}, 60_000);

test('In a running review, only unanswered parts can be changed', async () => {
  const page = await openReviews();
  await button(page, /^Craft and care/).click();
  await page.getByText('5 of 14 done').waitFor();
  await button(page, 'Manage review').click();
  await expect.poll(() => page.getByLabel('Title').isDisabled()).toBe(true);
  await button(page, 'People').click();
  await page.keyboard.type('luca');
  await page.getByRole('option', { name: /Luca Haas/ }).click();
  await button(page, 'Apply').click();
  await button(page, 'Continue').click();
  await page.getByLabel('Last day').first().fill(inDays(30));
  await button(page, 'Save changes').click();
  await page.getByText('5 of 16 done').waitFor();
}, 60_000);

test('Leaving an unfinished review asks for confirmation once, whichever way the user leaves', async () => {
  const page = await openReviews();
  await fillInReview(page, 'Half-done');
  await button(page, 'Write a question').click();
  await page.getByLabel('Question', { exact: true }).fill('What else?');
  const stayButton = button(page, 'Stay').last();
  await page.goBack();
  await stayButton.click();
  await page.getByLabel('Question', { exact: true }).waitFor();
  await page.evaluate(() => {
    location.hash = '#?app=TASKS&clients=A10071';
  });
  await button(page, 'Leave without saving').last().click();
  await heading(page, 'Tasks').waitFor();
  expect(await page.getByText('Leave without saving?').count()).toBe(0);
}, 60_000);

test('On a phone, each step of setting up a review fits the screen', async () => {
  const page = await openReviews('admin', phoneSize);

  await expectFitsWidth(page);
  await fillInReview(page, 'From a phone');
  await expectFitsWidth(page);
  await expectAccessible(page);
  await activate(page);
  await waitForText(page, 'From a phone');
  await expectFitsWidth(page);
}, 60_000);

test('Staff can open all reviews of a client from the dashboard of an employee without a review', async () => {
  const page = await signedInPage('staff', { path: '/#?app=HRO_ADMINT' });
  await chooseClient(page, 'Juniper');
  await openFromNavigation(page, 'People');
  await button(page, 'Farouk, Samir').click();
  await button(page, 'Dashboard').click();
  await button(page, 'Go to performance reviews').click();
  await heading(page, 'Performance reviews').waitFor();
});
