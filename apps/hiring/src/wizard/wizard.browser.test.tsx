import { EventingService } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { Tracker } from '@vandrel/framework/tracking';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import type { JobPosting } from '../records';

const field = (name: string) => page.getByLabelText(name, { exact: true });
const proceed = button('Continue');
const step = (name: string) =>
  expect.element(page.getByRole('heading', { level: 2, name }).first()).toBeVisible();
const question = page.getByText('Leave without saving?');

async function openHiring(username = 'admin') {
  const visitor = await openApplication(manifest, 'HIRING', username, { caid: 'A10071' });
  const { world, fetch } = visitor;
  const book = world.book('postings', 'A10071');
  const named = (title: string) => book.postings.filter(({ details }) => details.title === title);
  /** The request works, but its response is lost. */
  const loseAnswerTo = (method: string, end: string) => {
    const answer = fetch.getMockImplementation()!;
    fetch.mockImplementation(async (address, init) => {
      const response = await answer(address, init);
      if (init?.method !== method || !`${address}`.endsWith(end)) return response;
      fetch.mockImplementation(answer);
      throw new TypeError('Failed to fetch');
    });
  };
  const askedTo = (end: string) =>
    fetch.mock.calls.filter(([address]) => `${address}`.endsWith(end)).length;
  const by = world.users.find(({ username }) => username === 'cbennett')!;
  return { ...visitor, book, by, named, loseAnswerTo, askedTo };
}

async function describeJob(title: string) {
  await button('Add job').first().click();
  await field('Job title').fill(title);
  await field('Job type').selectOptions('Full time');
  await field('Location').selectOptions('Harbor Market');
  await field('Description').fill('You bake.');
}

test('A job is created in four steps and published once, even if responses are lost', async () => {
  const { conditions, named, loseAnswerTo, askedTo } = await openHiring();
  await describeJob('Night baker');
  conditions.add({ address: '/jobPosting', status: 500 });
  await proceed.click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await expect.element(field('Description')).toHaveValue('You bake.');
  conditions.clear();
  loseAnswerTo('POST', '/jobPosting');
  await proceed.click();
  await step('Hiring process');
  expect(named('Night baker')).toMatchObject([
    { step: 'workflow', details: { description: 'You bake.' } },
  ]);

  // Unsaved changes are kept when the user opens another step.
  await field('Process to follow').selectOptions('Office & management');
  await button('Back').click();
  await field('From ($)').fill('$21.50');
  await proceed.click();
  await expect.element(page.getByText('Second interview')).toBeVisible();
  await proceed.click();
  await page.getByLabelText('LinkedIn').click();
  await proceed.click();
  await step('Job boards');
  await expect.element(page.getByText('$21.50')).toBeVisible();
  loseAnswerTo('POST', '/publish');
  await button('Publish').dblClick({ delay: 60 });
  await expect.poll(() => button('Publish').elements()).toHaveLength(0);
  const { publishedAt, stages, boards, details } = named('Night baker')[0]!;
  expect(named('Night baker')).toHaveLength(1);
  expect(askedTo('/publish')).toBe(1);
  expect(stages).toHaveLength(6);
  expect(publishedAt).toBeDefined();
  expect(boards['LINKEDIN']?.tries).toBe(1);
  expect(details.salary).toEqual({ minimumPay: '21.50', payPeriod: 'HOUR' });
  await expect.element(question).not.toBeInTheDocument();
});

test('Leaving asks once about unsaved changes, and a draft reopens at the step where it was left', async () => {
  const { named } = await openHiring();
  await describeJob('Night baker');
  await page.getByRole('link', { name: 'Jobs' }).click();
  await button('Stay').last().click();
  await proceed.click();
  await step('Hiring process');
  await proceed.click();
  await step('Job status');
  await page.getByText('No one can apply until you open it.').click();
  await button('Save and finish later').click();
  await page.getByText('Night baker').first().click();
  await step('Job status');
  await expect.element(page.getByRole('radio', { name: /^Closed/ })).toBeChecked();
  expect(named('Night baker')).toMatchObject([{ step: 'boards', state: 'CLOSED' }]);
});

test('A job can state only its maximum pay', async () => {
  await openHiring();
  await describeJob('Night baker');
  await field('To ($)').fill('25');
  for (const next of ['Hiring process', 'Job status', 'Job boards']) {
    await proceed.click();
    await step(next);
  }
  await expect.element(page.getByText('Up to $25.00')).toBeVisible();
});

test('A draft is saved before an idle user is signed out, but a published job stays unchanged', async () => {
  const { named } = await openHiring();
  const leaveAlone = () =>
    inject(EventingService).announce('test', 'VANDREL_IDLE_USER_EVENT', { type: 'warning' });
  await describeJob('Night baker');
  await leaveAlone();
  await expect
    .poll(() => named('Night baker'))
    .toMatchObject([{ step: 'details', details: { description: 'You bake.' } }]);
  await page.getByRole('link', { name: 'Jobs' }).click();
  await page.getByText('Baker, early mornings').first().click();
  await button('Edit').first().click();
  await field('Job title').fill('Baker, late evenings');
  await leaveAlone();
  await page.getByRole('link', { name: 'Jobs' }).click();
  await button('Leave without saving').click();
  await expect.element(page.getByText('Night baker')).toBeVisible();
  expect(named('Baker, late evenings')).toEqual([]);
});

test('A job that was published with a lost response isn’t reported as a saved draft', async () => {
  const { loseConnection } = await openHiring();
  await describeJob('Night baker');
  for (const next of ['Hiring process', 'Job status', 'Job boards']) {
    await proceed.click();
    await step(next);
  }
  const reconnect = loseConnection('/publish');
  await button('Publish').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  reconnect();
  await button('Save and finish later').click();
  await expect.element(page.getByText('The job is being sent to its job boards.')).toBeVisible();
  expect(page.getByText('Your draft is saved.').elements()).toEqual([]);
});

test('A colleague’s change is kept, and the user is warned if both changed the same field', async () => {
  const { book, named } = await openHiring();
  const [bookkeeper] = named('Bookkeeper');
  await page.getByText('Bookkeeper').first().click();
  await field('Job title').fill('Accountant');
  book.change(bookkeeper!, {
    details: { ...bookkeeper!.details, description: 'You keep our books at home.' },
  });
  await proceed.click();
  await step('Hiring process');
  expect(bookkeeper!.details).toMatchObject({
    title: 'Accountant',
    description: 'You keep our books at home.',
  });

  await button('Back').click();
  await field('Job title').fill('Head of accounting');
  book.change(bookkeeper!, { details: { ...bookkeeper!.details, title: 'Controller' } });
  await proceed.click();
  await expect.element(page.getByText('Someone else changed this to: Controller')).toBeVisible();
  expect(bookkeeper!.details.title).toBe('Controller');
  await proceed.click();
  await step('Hiring process');
  expect(bookkeeper!.details.title).toBe('Head of accounting');

  // A colleague's change must be visible to the user before they can publish it.
  for (const next of ['Job status', 'Job boards']) {
    await proceed.click();
    await step(next);
  }
  book.change(bookkeeper!, { details: { ...bookkeeper!.details, description: 'You count.' } });
  await button('Publish').click();
  await expect.element(page.getByText('Someone else has changed this job.')).toBeVisible();
  await expect.element(page.getByText('You count.')).toBeVisible();
  expect(bookkeeper!.publishedAt).toBeUndefined();
  await button('Publish').click();
  await expect.poll(() => bookkeeper!.publishedAt).toBeDefined();
});

test.each([
  ['Head of accounting', {}],
  ['Bookkeeper', { description: 'You keep our books at home.' }],
])(
  'After a lost response, saving the title “%s” shows no conflict, and a colleague’s change %j is kept',
  async (title, theirs) => {
    const { book, named, loseAnswerTo } = await openHiring();
    const [bookkeeper] = named('Bookkeeper');
    await page.getByText('Bookkeeper').first().click();
    await field('Job title').fill('Accountant');
    loseAnswerTo('PUT', bookkeeper!.id);
    await proceed.click();
    await expect.element(page.getByText('Something went wrong')).toBeVisible();
    book.change(bookkeeper!, { details: { ...bookkeeper!.details, ...theirs } });
    await field('Job title').fill(title);
    await proceed.click();
    await step('Hiring process');
    expect(bookkeeper!.details).toMatchObject({ title, ...theirs });
  },
);

test('A published job can get its former title back after the response to a change was lost', async () => {
  const { named, loseAnswerTo } = await openHiring();
  const [published] = named('Pastry chef');
  await button('Options for Pastry chef').click();
  await menuitem('Edit').click();
  await field('Job title').fill('Head baker');
  loseAnswerTo('PUT', published!.id);
  await button('Save and continue').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(published!.details.title).toBe('Head baker');
  await field('Job title').fill('Pastry chef');
  await button('Save and continue').click();
  await step('Hiring process');
  expect(published!.details.title).toBe('Pastry chef');
});

test.each([{}, { id: 'P1' }])(
  'an answer like %j, or a colleague who has deleted the posting, takes nothing of what was typed',
  async (body) => {
    const { book, conditions, named } = await openHiring();
    const [bookkeeper] = named('Bookkeeper');
    await page.getByText('Bookkeeper').first().click();
    await field('Job title').fill('Accountant');
    conditions.add({ address: bookkeeper!.id, method: 'PUT', body, isDone: true, times: 1 });
    await proceed.click();
    await step('Hiring process');
    expect(bookkeeper!.details.title).toBe('Accountant');

    await button('Back').click();
    await field('Job title').fill('Controller');
    book.remove(bookkeeper!);
    await proceed.click();
    await expect.element(page.getByText(/^This can’t be done here/)).toBeVisible();
    await expect.element(field('Job title')).toHaveValue('Controller');
  },
);

test('Choosing hiring managers and duplicating a job are reported correctly to analytics', async () => {
  const fired = vi.spyOn(Tracker.events, 'fire');
  const told = (...keys: string[]) =>
    fired.mock.calls.map(([action, record]: any[]) => [
      action,
      record.label,
      ...keys.map((key) => record[`dimension${key}`]),
    ]);
  const { book, named } = await openHiring();
  await button('Options for Counter help, weekends').click();
  await menuitem('Duplicate').click();
  await expect.element(field('Job title')).toHaveValue('Counter help, weekends');
  await proceed.click();
  await step('Hiring process');
  const [first] = book.managers;
  await button('Choose managers').click();
  await page.getByRole('combobox', { name: 'Search' }).fill(first!.displayText);
  await page.getByRole('option', { name: first!.displayText }).click();
  await button('Apply').click();
  await button('Save and finish later').click();
  await expect.element(page.getByText('Your draft is saved.')).toBeVisible();
  expect(named('Counter help, weekends').at(-1)!.managers).toContainEqual(first);

  const action = 'Add Job Posting: Selections';
  const all = `${book.managers.length} Managers`;
  const copy = 'Duplicate Existing Job Posting';
  const reported = told('05', '93', '99', '122', '154');
  expect(reported.filter(([name]) => name === action).slice(1)).toEqual([
    [
      action,
      'Add Manager: Search List of Individuals',
      'HIR:2067:20211227',
      '1 Managers',
      all,
      'Search / Filter Present: Yes',
      undefined,
    ],
    [
      action,
      'Add Manager: Select Individual',
      'HIR:2065:20211227',
      '1 Managers',
      all,
      'Search / Filter Present: Yes',
      undefined,
    ],
    [action, 'Add Manager: Apply', 'HIR:2067.2:20211227', '1 Managers', all, undefined, undefined],
  ]);
  const origins = reported.flatMap(([, label, , , , , origin]) =>
    origin ? [[label, origin]] : [],
  );
  expect(origins.slice(-2)).toEqual([
    ['Open Job Posting Wizard', copy],
    ['Exit Job Posting Wizard', copy],
  ]);
});

test('A user who may only edit can’t publish a draft, choose job boards or add a job', async () => {
  const { named, bodiesSentTo } = await openHiring('advisor');
  await page.getByText('Bookkeeper').first().click();
  await expect.element(field('Job title')).toHaveValue('Bookkeeper');
  await proceed.click();
  await step('Hiring process');
  await proceed.click();
  await expect.element(page.getByText(/Only people with full access/)).toBeVisible();
  expect(page.getByRole('checkbox').elements()).toHaveLength(0);
  await proceed.click();
  await button('Done').click();
  await expect.element(page.getByText('Pastry chef')).toBeVisible();
  expect(named('Bookkeeper')[0]!.publishedAt).toBeUndefined();
  expect(button('Add job').elements()).toHaveLength(0);
  // The fields of a posting that the wizard doesn't edit.
  const members: (keyof JobPosting)[] = ['phase', 'stages', 'applyUrl', 'requisition'];
  expect(bodiesSentTo('/jobPosting/').filter((one) => members.some((name) => name in one))).toEqual(
    [],
  );
});
