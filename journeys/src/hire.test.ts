import { expect, test } from 'vitest';
import {
  button,
  chooseCompany,
  expectAccessible,
  openFromNavigation,
  row,
  signedInPage,
} from './walk';

test('An applicant is hired for another company, and is listed there after an interrupted setup is finished', async () => {
  const page = await signedInPage('admin');
  await openFromNavigation(page, 'Hiring');
  await page.getByText('Baker, early mornings').first().click();
  const abel = row(page, 'Claywell, Abel');
  await abel.getByText('Claywell, Abel').click();
  await button(page, 'Hire').click();
  await page.getByLabel('Company', { exact: true }).selectOption('Finch Street Catering');
  await page.getByText('Close the job so no one else can apply').click();
  await expectAccessible(page);
  await button(page, 'Hire').last().click();
  await page.getByText('Hire this candidate?').waitFor();
  await button(page, 'Hire').last().click();

  await page.getByText('Abel Claywell is hired.').waitFor();
  await expectAccessible(page);
  await button(page, 'Cancel').click();
  await page.getByText('Hired, but not in People yet').waitFor();
  await page.keyboard.press('Escape');
  await abel.getByText('To be added to People').waitFor();
  await page.getByText('Closed', { exact: true }).waitFor();
  await abel.getByText('Claywell, Abel').click();
  await button(page, 'Add to People').click();
  await page.getByLabel('Hire date').fill('2027-01-05');
  await page.getByLabel('Social Security number').fill('900-12-3456');
  await button(page, 'Add').click();
  await page.getByText('Hired and added to People.').waitFor();
  await page.keyboard.press('Escape');
  await abel.getByText('To be added to People').waitFor({ state: 'detached' });

  await chooseCompany(page, 'Finch Street Catering');
  await openFromNavigation(page, 'People');
  await page.getByText('Claywell, Abel').waitFor();
  await expect.poll(() => page.getByText('Claywell, Abel').count()).toBe(1);
  const stored = await page.evaluate(() =>
    JSON.stringify([{ ...localStorage }, { ...sessionStorage }]),
  );
  expect(stored).not.toMatch(/900-?12-?3456/);
});
