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
  openFromNavigation,
  phoneSize,
  postToService,
  row,
  setServiceTime,
  signedInPage,
  tab,
  type VisitOptions,
  waitForText,
  waitForTile,
} from './walk';

const title = 'Talk about a year';
const questions = [
  { text: 'How is the bread?', isScoringRequired: true, isWrittenResponseRequired: false },
  { text: 'What comes next?', isScoringRequired: false, isWrittenResponseRequired: true },
];
const schedule = { startDate: today(), duration: '13.23:59:59' };

/**
 * Marisol's review starts today. Two days later, she can read what her supervisor has written. Each
 * round asks the same two questions.
 */
const review = (roundsOfQuestions: number) => {
  const sections = [{ name: 'Work', questions: Array(roundsOfQuestions).fill(questions).flat() }];
  return {
    caId: 'A10071',
    title,
    description: '',
    reviewPeriod: { startDate: today(), endDate: addDays(today(), 14) },
    reviewees: { isAllEmployees: false, WEIds: ['W1000'], positionEntIds: [] },
    schedules: { scheduleType: 'instance', self: schedule, manager: schedule, peer: schedule },
    definitions: {
      self: { sections },
      manager: {
        sections,
        acknowledgmentPeriodValue: 7,
        effectiveVisibilityDate: addDays(today(), 2),
      },
      peer: { sections, revieweeToReviewers: [] },
    },
    reviewAdditionalReminders: [],
  };
};

async function atReviews(username: string, options: VisitOptions = {}) {
  const page = await signedInPage(username, { path: '/#?app=HRO_PERF&clients=A10071', ...options });
  await heading(page, /Performance reviews|Evaluaciones/).waitFor();
  return page;
}
const card = (page: Page, name: string) => page.getByRole('region', { name });
const createReview = (page: Page, { roundsOfQuestions = 1 } = {}) =>
  postToService(
    page,
    '/rest_performancemanagement/companies/A10071/reviews',
    review(roundsOfQuestions),
  );
const openReview = (page: Page, name: RegExp) =>
  page.getByRole('button', { name }).filter({ hasText: title });

test('A supervisor chooses peers and writes a review, which the employee reads and confirms', async () => {
  const admin = await atReviews('admin');
  await createReview(admin);

  const supervisor = await atReviews('supervisor', { sameSandboxAs: admin });
  await tab(supervisor, 'Assigned to me').click();
  await card(supervisor, 'Choose peers').getByRole('button', { name: title }).click();
  await button(supervisor, '+ Add').click();
  await supervisor.getByRole('option', { name: /Mathieu Dubois/ }).click();
  await button(supervisor, 'Apply').click();
  await expectAccessible(supervisor);
  await button(supervisor, 'Save').click();
  await card(supervisor, 'Choose peers').getByText('Chosen for 1 of 1').waitFor();

  await openReview(supervisor, /^Marisol/).click();
  await supervisor.getByLabel('Your answer').fill('Rye and spelt.');
  await button(supervisor, 'Save').click();
  await supervisor.getByText('Saved.').waitFor();
  await supervisor.reload();
  await expect.poll(() => supervisor.getByLabel('Your answer').inputValue()).toBe('Rye and spelt.');
  await button(supervisor, 'Submit').click();
  await supervisor.getByText('Choose a score.').waitFor();
  await expectAccessible(supervisor);
  await supervisor.getByRole('radio', { name: /^4/ }).check();
  await supervisor.getByText('80%').waitFor();
  const opening = supervisor.context().waitForEvent('page');
  await button(supervisor, 'Save and print').click();
  const printout = await opening;
  await printout.getByText('Rye and spelt.').waitFor();
  await button(supervisor, 'Submit').click();
  await button(supervisor, 'Yes, submit').dblclick();
  await supervisor.getByText('The review is submitted.').waitFor();
  await card(supervisor, 'To complete').waitFor();
  expect(await openReview(supervisor, /^Marisol/).count()).toBe(0);

  const employee = await signedInPage('employee', { sameSandboxAs: admin });
  const reviewsButton = await waitForTile(button(employee, 'Open my reviews'));
  await reviewsButton.click();
  await openReview(employee, /^Self-review/).click();
  await employee.getByRole('radio', { name: /^5/ }).check();
  await button(employee, 'Submit').click();
  await button(employee, 'Yes, submit').click();
  await employee.getByText('No reviews to complete').waitFor();
  expect(await employee.getByRole('button', { name: title }).count()).toBe(0);

  const twoDaysLater = new Date(Date.now() + 2 * 86_400_000);
  await setServiceTime(admin, twoDaysLater);
  await employee.reload();
  await card(employee, 'To read and confirm').getByRole('button', { name: title }).click();
  await employee.getByText('4, Above expectations').waitFor();
  await employee.getByLabel('Your comment').fill('Thank you!');
  await expectAccessible(employee);
  await button(employee, 'Confirm').click();
  await employee.getByText('can see that you’ve read it').waitFor();

  await admin.goto(
    `/#?app=TALENT_DASHBOARD_ADM&clients=A10071&appContext=${JSON.stringify({ weid: 'W1000' })}`,
  );
  await waitForText(card(admin, 'Performance reviews'), '80%');
  await button(admin, 'All reviews').click();
  await admin.getByRole('dialog').getByRole('button', { name: title }).click();
  await button(admin, 'Read').last().click();
  await admin.getByText('Thank you!').waitFor();
  await expectAccessible(admin);
  await button(admin, 'Reopen').click();
  await admin.getByText('The review is open again.').waitFor();
  await supervisor.reload();
  await openReview(supervisor, /^Marisol/)
    .getByText('Continue')
    .waitFor();
}, 90_000);

test('On a phone and in Spanish, no answer of a long review is lost when saving fails', async () => {
  const admin = await atReviews('admin');
  await createReview(admin, { roundsOfQuestions: 30 });
  const page = await signedInPage('employee', {
    sameSandboxAs: admin,
    path: '/?lang=es',
    ...phoneSize,
  });
  await page.getByRole('heading', { level: 1 }).first().waitFor();
  await page.goto(
    `/?lang=es#?app=HRO_EMP&clients=A10071&appContext=${JSON.stringify({ viewId: 'prEmployeeView' })}`,
  );
  await openReview(page, /^Autoevaluación/).click();
  const answers = page.getByLabel('Su respuesta');
  await answers.first().fill('Pan de centeno.');
  await answers.last().fill('Más de lo mismo.');
  await addServiceCondition(page, { address: '/assessments/', status: 500, times: 1 });
  await button(page, 'Guardar').click();
  await page
    .getByRole('status')
    .or(page.getByRole('alert'))
    .or(page.locator('.qel-alert'))
    .first()
    .waitFor();
  expect(await answers.first().inputValue()).toBe('Pan de centeno.');
  expect(await answers.last().inputValue()).toBe('Más de lo mismo.');
  await page.goBack();
  await button(page, 'Quedarse').click();
  await button(page, 'Guardar').click();
  await page.getByText('Guardado.').waitFor();
  await expectAccessible(page);
  await expectFitsWidth(page);
  await page.goBack();
  await openReview(page, /^Autoevaluación/)
    .getByText('Continuar')
    .waitFor();
}, 60_000);

test('Past reviews are imported from a file after wrong cells are corrected and a failure is retried', async () => {
  const page = await atReviews('admin');
  await button(page, 'Past reviews').click();
  await button(page, 'Import').click();
  await page.getByLabel('Title').fill('Before us');
  await page.getByLabel('Reviewed from').fill('2024-01-01');
  await page.getByLabel('Reviewed until').fill('2024-12-31');
  await page.getByLabel('Their managers').check();
  await page.getByLabel('Highest possible score').fill('5');
  await expectAccessible(page);
  await button(page, 'Continue').click();
  const chooseFileWith = async (line: string) => {
    const lines = ['Employee ID,Review Date,Reviewer Type,Score,Reviewer ID', line];
    const file = {
      name: 'reviews.csv',
      mimeType: 'text/csv',
      buffer: Buffer.from(lines.join('\n')),
    };
    await page.locator('input[type=file]').setInputFiles(file);
    await button(page, 'Continue').click();
  };
  await chooseFileWith('101,3/15/2024,Manager,9,105');
  await page.getByText('Checking …').waitFor();
  await page.reload();
  await row(page, /^D2.*Alvarez.*from 0 to 5/).waitFor();
  await expectAccessible(page);
  expect(await button(page, 'Add the reviews').count()).toBe(0);
  await button(page, 'Remove').click();
  await button(page, 'Delete').click();
  await button(page, 'Add more data').click();
  await chooseFileWith('101,3/15/2024,Manager,4,105');
  await page.getByText('Checked', { exact: true }).waitFor();

  await addServiceCondition(page, { address: '/post', status: 500, times: 1 });
  const addReviews = async () => {
    await button(page, 'Add the reviews').click();
    await button(page, 'Add the reviews').last().click();
  };
  await addReviews();
  await page.locator('.qel-alert').waitFor();
  await addReviews();
  await heading(page, 'Past reviews').waitFor();
  await row(page, /^Before us/)
    .getByRole('button')
    .first()
    .click();
  await page.getByText('1 of 1 done').waitFor();
}, 90_000);

test('Staff start a new review import with an empty form after viewing an earlier one', async () => {
  const page = await signedInPage('staff', { path: '/#?app=PAYROLL_HTML' });
  await chooseClient(page, 'Juniper');
  await openFromNavigation(page, 'HR Center');
  await button(page, 'View all reviews').click();
  await button(page, 'Past reviews').click();
  await button(page, /^From the former system/).click();
  await button(page, 'Manage data').click();
  await button(page, 'Save and exit').click();
  await button(page, 'Import').click();
  await expect.poll(() => page.getByLabel('Title').inputValue()).toBe('');
}, 30_000);
