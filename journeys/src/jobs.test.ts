import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { addServiceCondition, button, expectAccessible, heading, row, signedInPage } from './walk';

/** Answers the question of the job board, which opens in a new window. */
async function answerJobBoard(page: Page, openButton: string, answer: 'Allow' | 'Don’t allow') {
  const opening = page.waitForEvent('popup');
  await button(page, openButton).click();
  const boardWindow = await opening;
  await boardWindow.getByRole('button', { name: answer, exact: true }).click();
  await boardWindow.getByText(/^You can close/).waitFor();
  await boardWindow.close();
}
const jobBoard = (page: Page) => page.getByRole('region', { name: 'Job board' });

async function fillInJob(page: Page, title: string) {
  await page.getByLabel('Job title').fill(title);
  await page.getByLabel('Location').fill('Columbus, OH');
  await page.getByLabel('Description').fill('Runs our shop on Main Street.');
  await page.getByLabel('Email address').fill('jobs@juniper.example');
}

test('An administrator connects the job board, posts and pays for a job, sees applicants and disconnects', async () => {
  const page = await signedInPage('group', { path: '/#?app=HRO_ADM&clients=A10150' });
  await button(page, 'Connect to the job board').click();
  await expectAccessible(page);
  await answerJobBoard(page, 'Accept and continue', 'Don’t allow');
  await page.getByText('Waiting for the job board').waitFor();
  await answerJobBoard(page, 'Open the window again', 'Allow');

  // The form opens automatically.
  await fillInJob(page, 'R&D manager, Main Street');
  await page.getByLabel('Show what the job pays').check();
  await page.getByLabel('Per', { exact: true }).selectOption('Week');
  await page.getByLabel('From ($)').fill('$1,200.50');
  await page.getByLabel('To ($)').fill('1,000');
  await button(page, 'Post job').click();
  await page.getByText('The lowest pay can’t be more than the highest.').waitFor();
  await page.getByLabel('To ($)').fill('1,450.75');
  await button(page, 'Set an amount').click();
  await page.getByLabel('Amount ($)').fill('$25');
  await expectAccessible(page);
  await button(page, 'Save').click();
  await page.getByText('$25.00/day').waitFor();
  await expectAccessible(page);
  const posting = page.waitForRequest(
    (request) => request.method() === 'POST' && /rest_hiring\/jobs/.test(request.url()),
  );
  await button(page, 'Post job').dblclick();
  const request = await posting;
  expect(request.postDataJSON().salary).toEqual({
    payPeriod: 'WEEK',
    minimumPay: '1200.50',
    maximumPay: '1450.75',
  });
  await page.getByText('“R&D manager, Main Street” is posted').waitFor();
  await button(page, 'Done').click();

  await jobBoard(page).getByRole('button', { name: 'Posted jobs' }).click();
  await heading(page, 'Posted jobs').waitFor();
  await page.getByRole('searchbox').fill('m');
  await expect.poll(() => page.locator('mark').allInnerTexts()).toContain('m');
  const manager = row(page, 'Main Street');
  await expect.poll(() => manager.innerText()).toContain('$25.00/day');
  expect(await manager.locator('.qel-list-name').innerHTML()).toMatch(
    /^R&amp;D <mark[^>]*>m<\/mark>anager/,
  );
  await page.getByRole('columnheader', { name: 'Job title' }).getByRole('button').click();
  const names = () => page.locator('.qel-list-name').allInnerTexts();
  await expect.poll(async () => (await names())[0]).toMatch(/^Baker|^R&D/);
  const namesBefore = await names();
  await expectAccessible(page);

  await page.getByRole('button', { name: 'Shop manager' }).click();
  await heading(page, 'Shop manager').waitFor();
  await page.getByRole('row').nth(1).waitFor();
  await expectAccessible(page);
  await page.getByRole('main').getByText('Posted jobs').first().click();
  await heading(page, 'Posted jobs').waitFor();
  await expect.poll(() => page.getByRole('searchbox').inputValue()).toBe('m');
  await expect.poll(names).toEqual(namesBefore);

  await page.getByRole('main').getByText('HR Center').first().click();
  await button(page, 'Disconnect').click();
  await button(page, 'Disconnect').last().click();
  await button(page, 'Connect to the job board').waitFor();
}, 90_000);

test('An administrator opens the posted jobs from the dashboard and posts another one', async () => {
  const page = await signedInPage('group', { path: '/#?clients=A10124' });
  await jobBoard(page).getByRole('button', { name: 'Posted jobs' }).click();
  await page.getByText('You haven’t posted any jobs yet').waitFor();
  await expectAccessible(page);
  await page.getByRole('dialog').getByRole('button', { name: 'Post a job' }).click();
  await fillInJob(page, 'Night baker');
  await button(page, 'Post job').click();
  await button(page, 'Done').click();
  await page.getByRole('dialog').getByText('Night baker').waitFor();
  await page.keyboard.press('Escape');
  await expect.poll(() => jobBoard(page).innerText()).toMatch(/Open jobs\s+1\b/);
});

test('An expired connection, a locked account and a refused sponsorship each tell the user what to do', async () => {
  const page = await signedInPage('group', { path: '/#?app=HRO_ADM&clients=A10121' });
  await jobBoard(page).getByText('The job board has to be connected again').waitFor();
  await expectAccessible(page);
  await button(page, 'Connect again').click();
  await answerJobBoard(page, 'Accept and continue', 'Allow');
  await fillInJob(page, 'Evening baker');
  await button(page, 'Set an amount').click();
  await page.getByLabel('Amount ($)').fill('1');
  await button(page, 'Save').click();
  await button(page, 'Post job').click();
  await page.getByText('“Evening baker” is posted, but not sponsored').waitFor();
  await page.getByText('The job board sponsors jobs from $5.00 a day').waitFor();
  await expectAccessible(page);
  await button(page, 'Post another job').click();
  expect(await page.getByLabel('Job title').inputValue()).toBe('');
  await button(page, 'Cancel').click();

  await page.goto('/#?app=HRO_ADM&clients=A10122&appContext={"viewId":"pjPostedJobsView"}');
  await page.getByText('The job board has locked your account').waitFor();
  await page.getByText(/invoice/).waitFor();
  // Without a job board, no job can be posted, so none can be written.
  expect(await button(page, 'Post a job').count()).toBe(0);
  await expectAccessible(page);
}, 60_000);

test('Pay comparison credits are bought only once, and each comparison uses one', async () => {
  const page = await signedInPage('group', { path: '/#?app=HRO_ADM&clients=A10121' });
  await button(page, 'Compare pay').click();
  await page.getByLabel(/^I have read the terms/).check();
  await expectAccessible(page);
  await button(page, 'Accept').click();
  await button(page, 'Show pay: Shop manager').click();
  await page.getByText('5 credits for $249.95').waitFor();
  await expectAccessible(page);
  await button(page, 'Buy credits').click();
  const purchases: string[] = [];
  page.on(
    'request',
    (request) => request.url().endsWith('/purchase') && purchases.push(request.url()),
  );
  await addServiceCondition(page, { address: '/purchase', status: 504, isDone: true, times: 1 });
  await button(page, 'Buy now').dblclick();
  await page.getByText('$28.75').waitFor();
  await page.getByText('4 credits left').waitFor();
  expect(purchases).toHaveLength(1);
  await button(page, 'Show pay: Cashier').click();
  await page.getByText('3 credits left').waitFor();
  expect(purchases).toHaveLength(1);
}, 60_000);

test('A comparison that a colleague has already paid for doesn’t use another credit', async () => {
  const path = '/#?app=HRO_ADM&clients=A10122';
  const page = await signedInPage('group', { path });
  await button(page, 'Compare pay').click();
  await page.getByLabel(/^I have read the terms/).check();
  await button(page, 'Accept').click();
  await page.getByText('1 credit left').waitFor();
  const colleague = await signedInPage('group', { path, sameSandboxAs: page });
  await button(colleague, 'Compare pay').click();
  for (const one of [colleague, page]) {
    await button(one, 'Show pay: Driver').click();
    await one.getByText('$22.40').waitFor();
  }
  await button(page, 'Show pay: Cashier').click();
  await page.getByText('5 credits for $249.95').waitFor();
}, 60_000);
