import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { messageTextOf } from '@vandrel/framework/messages';
import { sum } from 'es-toolkit';
import { beforeEach, expect, test, vi } from 'vitest';
import { activitySumOf, contributionsIn, othersIn } from './groups';
import { initialActivityFilter } from './period';
import { activityOf, type Scope } from './plan-activity';

const filter = { ...initialActivityFilter(), from: '2026-01-01', to: '2026-03-31' };
const down = { code: ' SGscheduledDowntime ', description: 'Back at noon' };
const tooMany = { code: 'sgTransactHistoryDataThresholdExceeded' };
const content = { summary: [{ activity: 'GAINS_LOSSES', value: 100 }] };

function loadActivity(body: object, scope: Scope = 'CLIENT') {
  const fetch = vi.fn(async (_address: string) => Response.json(body));
  vi.stubGlobal('fetch', fetch);
  vi.stubGlobal('location', new URL('https://portal.example/'));
  const links = ['recordKeeperPlanSummary', 'recordKeeperParticipantSummary'].map((rel) => ({
    rel,
    href: `https://a.example/${rel}`,
  }));
  return {
    activity: activityOf(scope, { links }, filter),
    query: () => fetch.mock.lastCall![0].replace(/^[^?]*/, ''),
  };
}
// Texts are only loaded with a page, so the test provides its own service.
beforeEach(() => provide(LocaleService, { getLocaleId: () => 'en' }));

test.each([
  [
    'the recordkeeper is down, whatever else it says',
    { content, errors: [tooMany, down] },
    'Back at noon',
  ],
  ['it is down without a word', { errors: [{ code: down.code }] }, 'retirement.planActivity.down'],
  [
    'its code for too many is written otherwise',
    { content, errors: [{ code: tooMany.code.toLowerCase(), description: 'No' }] },
    'No',
  ],
  [
    'anything else is wrong',
    { content, errors: [{ code: 'sgX', description: 'Not today' }] },
    'Not today',
  ],
])('Plan activity shows only the reason for the error if %s', async (_what, body, words) => {
  const failure = await loadActivity(body).activity.catch((error) => error);
  expect(failure.messageGroup.messages.map(messageTextOf)).toEqual([words]);
});

test('Totals are still shown if there are too many transactions, but an empty response is an error', async () => {
  await expect(loadActivity({ content, errors: [tooMany] }).activity).resolves.toMatchObject({
    hasMore: true,
    summary: [{ value: 100 }, { value: 100 }],
  });
  await expect(loadActivity({ errors: [tooMany] }).activity).rejects.toThrow('empty');
});

test('Forfeitures are requested only for a whole plan, not for an employee', async () => {
  const plan = loadActivity({ content });
  await plan.activity;
  expect(plan.query()).toBe('?forfeitureAccount=false&startDate=2026-01-01&endDate=2026-03-31');
  const person = loadActivity({ content }, 'EMPLOYEE');
  await person.activity;
  expect(person.query()).toBe('?startDate=2026-01-01&endDate=2026-03-31');
});

test('The activity adds up from the starting to the ending balance, even with unknown codes', async () => {
  const summary = Object.entries({
    STARTING_BALANCE: 1000,
    CONTRIBUTIONS: 300,
    GAINS_LOSSES: 100,
    GAINS_LOSSES_2: -40,
    FEES: -5,
    LOANS: -200,
    LOAN_REPAYMENTS: 50,
    NEWLY_ADDED: 7,
    ENDING_BALANCE: 1212,
  }).map(([activity, value]) => ({ activity, value }));
  const contributionsByFundSource = { preTax: 200, employerMatch: 100, loan: 50, QDRO: 9 };
  const activity = await loadActivity({ content: { summary, contributionsByFundSource } }).activity;
  const contributions = contributionsIn(activity).value;
  const gains = activitySumOf(activity, 'GAINS_LOSSES_TOTAL')!;
  const others = othersIn(activity).map(({ value }) => value);
  expect(contributions).toBe(300);
  expect(gains).toBe(60);
  expect(others).toEqual([-150, -5, 7]);
  const start = activitySumOf(activity, 'STARTING_BALANCE')!;
  expect(sum([start, contributions, gains, ...others])).toBe(
    activitySumOf(activity, 'ENDING_BALANCE'),
  );
});

test('Amounts that are sent as text are added up as numbers', async () => {
  const summary = ['GAINS_LOSSES', 'GAINS_LOSSES_2', 'FEES'].map((activity) => ({
    activity,
    value: '1.50',
  }));
  const activity = await loadActivity({
    content: { summary, contributionsByFundSource: { preTax: '2', roth: '3' } },
  }).activity;
  expect(activitySumOf(activity, 'GAINS_LOSSES_TOTAL')).toBe(3);
  expect(contributionsIn(activity).value).toBe(5);
  expect(othersIn(activity)[0]!.value).toBe(1.5);
});

test('Contributions are shown as one total if the recordkeeper doesn’t break them down', async () => {
  const activity = await loadActivity({
    content: { summary: [{ activity: 'CONTRIBUTIONS', value: 300 }] },
  }).activity;
  expect(contributionsIn(activity)).toMatchObject({ value: 300, items: [] });
});
