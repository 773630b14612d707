import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  openFromNavigation,
  sentMessages,
  signedInPage,
  tab,
} from './walk';

const stage = (page: Page, number: number) => page.getByLabel(`Stage ${number}`, { exact: true });
const stages = (page: Page) =>
  page
    .getByLabel(/^Stage \d+$/)
    .evaluateAll((fields) => fields.map((field) => (field as HTMLInputElement).value));

async function addStage(page: Page, number: number, name: string) {
  await button(page, 'Add stage').click();
  await expect
    .poll(() => stage(page, number).evaluate((field) => field === document.activeElement))
    .toBe(true);
  await page.keyboard.type(name);
}
async function addAction(page: Page, kind: string) {
  await button(page, 'Add action').click();
  await button(page, kind).click();
  await page.getByLabel('When a candidate reaches').last().selectOption('Trial shift');
}
async function moveTo(page: Page, name: string) {
  await page.getByRole('button', { name: /^Stage: / }).click();
  await page.getByRole('option', { name }).click();
  await button(page, `Stage: ${name}`).waitFor();
}

test('A company creates its own hiring process, and its automatic steps run for a new job', async () => {
  const page = await signedInPage('admin');
  await openFromNavigation(page, 'Hiring');
  await button(page, 'Preferences').click();
  await page.getByText('The stages applicants go through').click();
  await button(page, 'Add hiring process').click();
  await page.getByLabel('Name', { exact: true }).fill('Night bakery');
  await addStage(page, 3, 'Trial shift');
  await addStage(page, 4, 'Meet the team');

  const row = (name: string) =>
    page.getByRole('listitem').and(page.locator(`[data-name="${name}"]`));
  const from = (await row('Trial shift').locator('.qel-order-handle').boundingBox())!;
  const to = (await row('New').boundingBox())!;
  await page.mouse.move(from.x + 10, from.y + 10);
  await page.mouse.down();
  await page.mouse.move(from.x + 10, to.y + 5, { steps: 10 });
  await page.mouse.up();
  await expect
    .poll(() => stages(page))
    .toEqual(['Trial shift', 'New', 'Interview', 'Meet the team', 'Hired', 'Not selected']);
  await row('Trial shift').focus();
  for (const key of ['Enter', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
  await expect
    .poll(() => stages(page))
    .toEqual(['New', 'Trial shift', 'Interview', 'Meet the team', 'Hired', 'Not selected']);
  await expectAccessible(page);

  await button(page, 'Choose actions').click();
  await addAction(page, 'Message to the applicant');
  await page
    .getByLabel('Message', { exact: true })
    .fill('Come to our bakery at four in the morning.');
  await addAction(page, 'Request for feedback');
  await button(page, 'Choose colleagues').click();
  await page.getByRole('option', { name: 'Tove Eriksen' }).click();
  await button(page, 'Apply').click();
  await expectAccessible(page);
  await button(page, 'Update').click();
  await button(page, 'Save').click();
  await page.getByText('Night bakery').waitFor();
  await page.keyboard.press('Escape');
  await page.keyboard.press('Escape');

  await button(page, 'Add job').click();
  await page.getByLabel('Job title').fill('Night baker');
  await page.getByLabel('Job type').selectOption('Full time');
  await page.getByLabel('Location').selectOption('Harbor Market');
  await page.getByLabel('Description').fill('You bake while the city sleeps.');
  await button(page, 'Continue').click();
  await page.getByLabel('Process to follow').selectOption('Night bakery');
  await button(page, 'Continue').click();
  await button(page, 'Continue').click();
  await button(page, 'Publish').click();
  await page.getByText('Published', { exact: true }).waitFor();
  await tab(page, 'Job details').click();
  const posting = page.waitForEvent('popup');
  await button(page, 'View posting').click();
  const applicant = await posting;
  await applicant.getByLabel('First name').fill('Ida');
  await applicant.getByLabel('Last name').fill('Quist');
  await applicant.getByLabel('Email').fill('ida@example.com');
  await applicant.getByRole('button', { name: 'Apply' }).click();
  await applicant.getByText('Thank you, Ida').waitFor();

  await tab(page, /^Candidates/).click();
  await page.getByText('Quist, Ida').click();
  await moveTo(page, 'Meet the team');
  await page.getByText('Request feedback?').waitFor();
  await button(page, 'Skip').click();
  await page.getByText('Send an offer?').waitFor();
  await button(page, 'Skip').click();
  await moveTo(page, 'Trial shift');
  await tab(page, 'Rating').click();
  await page.getByText('Tove Eriksen').waitFor();
  expect(await sentMessages(page)).toContainEqual(
    expect.objectContaining({
      to: 'ida@example.com',
      text: 'Come to our bakery at four in the morning.',
    }),
  );
});
