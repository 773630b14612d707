import { expect, test } from 'vitest';
import {
  button,
  chooseCompany,
  expectAccessible,
  heading,
  menuitem,
  openFromNavigation,
  row,
  signedInPage,
  tab,
} from './walk';

test('A job posting is saved as a draft, finished and published, and an applicant applies', async () => {
  const page = await signedInPage('admin');
  await openFromNavigation(page, 'Hiring');
  await row(page, 'Baker, early mornings').waitFor();
  await expectAccessible(page);

  await button(page, 'Add job').click();
  await page.getByLabel('Job title').fill('Night baker');
  await page.getByLabel('Job type').selectOption('Full time');
  await page.getByLabel('Location').selectOption('Harbor Market');
  await page.getByLabel('Description').fill('You bake while the city sleeps.');
  await button(page, 'Continue').click();
  await button(page, 'Save and finish later').click();

  await row(page, 'Night baker').getByText('Draft').waitFor();
  await row(page, 'Night baker').getByText('Night baker').click();
  await page.getByRole('heading', { name: 'Hiring process' }).waitFor();
  await button(page, 'Continue').click();
  await page.getByLabel('Indeed').check();
  await page.getByLabel('ZipRecruiter').check();
  await button(page, 'Continue').click();
  await button(page, 'Publish').click();
  await heading(page, 'Night baker').waitFor();
  await page.getByText('Publishing', { exact: true }).waitFor();

  await page.getByText('ZipRecruiter has refused the job').waitFor();
  await button(page, 'Send it again').click();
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
  await expectAccessible(page);
  await tab(page, /^Candidates/).click();
  await row(page, 'Ida Quist').waitFor();
  await expectAccessible(page);

  await page.getByRole('link', { name: 'Jobs' }).click();
  await page.getByRole('searchbox').fill('night');
  await row(page, 'Night baker').getByText('Published').waitFor();
  await expect.poll(() => page.getByRole('row').count()).toBe(2);
  await button(page, 'Options for Night baker').click();
  await menuitem(page, 'Duplicate').click();
  await expect.poll(() => page.getByLabel('Job title').inputValue()).toBe('Night baker');
  await page.getByRole('link', { name: 'Jobs' }).click();
  const [published, draft] = ['Published', 'Draft'].map((hasText) =>
    row(page, 'Night baker').filter({ hasText }),
  );
  await draft!.waitFor();
  await published!.getByRole('button', { name: /^Options/ }).click();
  await menuitem(page, 'Close job').click();
  await page.getByText(/^“Night baker · .*” is closed\.$/).waitFor();
  await page.reload();
  await page.getByRole('searchbox').fill('night');
  await row(page, 'Night baker').filter({ hasText: 'Closed' }).waitFor();
  await draft!.waitFor();
}, 90_000);

test('Switching to a company without hiring removes the previous company’s jobs from the page', async () => {
  const page = await signedInPage('admin', { path: '/#?app=HIRING&clients=A10071' });
  await page.getByText('Baker, early mornings').click();
  await heading(page, 'Baker, early mornings').waitFor();
  await chooseCompany(page, 'Finch Street Catering');
  await page.getByRole('navigation').getByRole('link', { name: 'Payroll', exact: true }).waitFor();
  await expect.poll(() => page.getByText('Baker, early mornings').count()).toBe(0);
  expect(
    await page.getByRole('navigation').getByRole('link', { name: 'Hiring', exact: true }).count(),
  ).toBe(0);
  await chooseCompany(page, 'Juniper');
  await openFromNavigation(page, 'Hiring');
  await row(page, 'Baker, early mornings').waitFor();
});
