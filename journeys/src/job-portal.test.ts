import { addDays, today } from '@vandrel/core/day';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  menuitem,
  openFromNavigation,
  sentMessages,
  signedInPage,
  tab,
} from './walk';

/** A small image in one color. */
const logo = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAgAAAAECAYAAACzzX7wAAAAFklEQVR4nGNggIITUSL/kTEDOqCdAgAYsyNRM3mxAwAAAABJRU5ErkJggg==',
  'base64',
);

test('Applicants see the company’s logo, color and questions, and a candidate accepts the job offer', async () => {
  const page = await signedInPage('admin');
  await openFromNavigation(page, 'Hiring');
  await button(page, 'Set up').click();
  await page.getByLabel('Color', { exact: true }).fill('#c85a14');
  await button(page, 'Upload logo').click();
  await page
    .getByLabel('Logo', { exact: true })
    .last()
    .setInputFiles({ name: 'logo.png', mimeType: 'image/png', buffer: logo });
  await button(page, 'Upload').click();
  await page.getByRole('img', { name: 'Logo', exact: true }).waitFor();
  await expectAccessible(page);
  await button(page, 'Save').click();
  const popup = page.waitForEvent('popup');
  await button(page, 'Open job portal').click();
  const applicant = await popup;
  const shownLogo = applicant.getByRole('img', { name: 'Juniper & Finch Bakery' });
  await expect
    .poll(() => shownLogo.evaluate((image) => (image as HTMLImageElement).naturalWidth))
    .toBeGreaterThan(0);
  const shownColor = await applicant
    .locator('header')
    .evaluate((header) => getComputedStyle(header).borderTopColor);
  expect(shownColor).toBe('rgb(200, 90, 20)');

  await button(page, 'Options for Baker, early mornings').click();
  await menuitem(page, 'Edit').click();
  await button(page, 'Save and continue').click();
  await button(page, 'Add questionnaire').click();
  await page.getByRole('textbox', { name: /^Title/ }).fill('Sourdough');
  await page.getByRole('textbox', { name: /^Question 1/ }).fill('How old is your starter?');
  await expectAccessible(page);
  await button(page, 'Save').click();
  await expect
    .poll(() => page.getByLabel('Questions to ask').locator('option:checked').textContent())
    .toBe('Sourdough');
  await button(page, 'Save and close').click();

  await tab(page, /^Candidates/).waitFor();
  await applicant.getByText('Baker, early mornings').click();
  await applicant.getByLabel('First name').fill('Ida');
  await applicant.getByLabel('Last name').fill('Quist');
  await applicant.getByLabel('Email').fill('ida@example.com');
  await applicant.getByLabel('How old is your starter?').fill('Nine years.');
  await applicant.getByRole('button', { name: 'Apply' }).click();
  await applicant.getByText('Thank you, Ida').waitFor();

  await tab(page, /^Candidates/).click();
  await page.getByText('Quist, Ida').click();
  await page.getByText('Nine years.').waitFor();
  await button(page, 'Send offer').click();
  await page.getByLabel('First day').fill(addDays(today(), 30));
  await expectAccessible(page);
  await button(page, 'Send').click();
  await page.getByText('Waiting for an answer').waitFor();
  const messages = await sentMessages(page);
  const offer = messages.findLast(
    ({ to, text }) => to === 'ida@example.com' && text?.includes('/offers/'),
  );
  const [offerLink] = offer!.text!.match(/\/sandbox\S+/)!;
  await applicant.goto(offerLink);
  await applicant.getByRole('button', { name: 'Accept' }).click();
  await page.reload();
  await page.getByText('Quist, Ida').click();
  await page.getByText('Accepted', { exact: true }).waitFor();
}, 90_000);
