import { addDays, today } from '@vandrel/core/day';
import { type BenchAction, type BenchVisit, benchActionFactory } from '../../scripts/bench-action';

/** Opens the events calendar of a company with 500 employees. */
async function openCalendar({ page }: BenchVisit) {
  const title = page.getByRole('heading', { name: 'Events calendar', level: 1 });
  if ((await title.count()) === 0) {
    const context = JSON.stringify({ viewId: 'hrEventsCalendarView' });
    await page.goto(
      new URL(`/#?app=HRO_ADM&clients=A10120&appContext=${context}`, page.url()).href,
    );
  }
  await page.locator('.month-table .hr-event-line').first().waitFor();
  await page.getByRole('button', { name: 'Today', exact: true }).click();
}

async function openReviews({ page }: BenchVisit) {
  await page.goto(new URL('/#?app=HRO_PERF&clients=A10120', page.url()).href);
  await page.getByRole('button', { name: /^Yearly review/ }).waitFor();
}
async function openReviewOfMany(page: BenchVisit['page']) {
  await page.getByRole('button', { name: /^Yearly review/ }).click();
  await page.getByText(/\d+ of \d+ done/).waitFor();
}

/** Opens the record of an employee with 500 notes. */
async function openPersonRecord({ page }: BenchVisit) {
  await page.goto(new URL('/#?app=COMPANY_DIR_ADM&clients=A10120', page.url()).href);
  await page.reload();
  await page.getByRole('searchbox').fill('Linh Nguyen');
  await page
    .getByRole('row', { name: /Nguyen/ })
    .getByRole('button')
    .first()
    .click();
  await page.getByRole('button', { name: '1:1 notes' }).waitFor();
}

/** Opens a review with 60 questions, as the supervisor who fills it in. */
async function openSixtyQuestions({ page }: BenchVisit) {
  const answer = page.getByLabel('Your answer').nth(30);
  if ((await answer.count()) === 0) {
    const cookies = await page.context().cookies();
    const token = cookies.find(({ name }) => name === 'XSRF-TOKEN')!.value;
    // Yesterday, because in the company's time zone today may not have begun yet.
    const day = addDays(today(), -1);
    const question = {
      text: 'How was it?',
      isScoringRequired: true,
      isWrittenResponseRequired: true,
    };
    const data = {
      caId: 'A10071',
      title: 'Sixty questions',
      description: '',
      reviewPeriod: { startDate: day, endDate: day },
      reviewees: { isAllEmployees: false, WEIds: ['W1000'], positionEntIds: [] },
      schedules: { scheduleType: 'instance', manager: { startDate: day, duration: '3.23:59:59' } },
      definitions: {
        manager: { sections: [{ name: 'All', questions: Array(60).fill(question) }] },
      },
      reviewAdditionalReminders: [],
    };
    const address = new URL('/rest_performancemanagement/companies/A10071/reviews', page.url())
      .href;
    await page.request.post(address, { data, headers: { 'x-xsrf-token': token } });
    await page.goto(new URL('/#?app=HRO_PERF&clients=A10071', page.url()).href);
    await page.getByRole('tab', { name: 'Assigned to me' }).click();
    await page.getByRole('button', { name: /Sixty questions/ }).click();
  }
  await answer.fill('');
}

const action = benchActionFactory('group', openCalendar);

export const actions = [
  action('The next month of five hundred people', 0.9, async ({ page }) => {
    await page.getByRole('button', { name: 'Next month' }).click();
    await page.locator('.month-table').waitFor();
  }),
  action('A review of five hundred people', 1.5, ({ page }) => openReviewOfMany(page), openReviews),
  action(
    'Somebody among the five hundred',
    0.5,
    async ({ page }) => {
      await page.getByRole('searchbox').pressSequentially('an');
      await page.getByRole('row').nth(1).waitFor();
    },
    async (visit) => {
      await openReviews(visit);
      await openReviewOfMany(visit.page);
      await visit.page.getByRole('searchbox').fill('');
    },
  ),
  action(
    'Five hundred notes on talks',
    2,
    async ({ page }) => {
      await page.getByRole('button', { name: '1:1 notes' }).click();
      await page.getByText('500 notes').waitFor();
    },
    openPersonRecord,
  ),
  {
    name: 'Ten keys among sixty questions',
    username: 'supervisor',
    prepare: openSixtyQuestions,
    act: ({ page }: BenchVisit) => page.keyboard.type('Very well!'),
    maxRelativeCost: 1.2,
  } satisfies BenchAction,
];
