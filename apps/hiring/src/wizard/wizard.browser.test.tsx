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
const expectStep = (name: string) =>
  expect.element(page.getByRole('heading', { level: 2, name }).first()).toBeVisible();
const question = page.getByText('Leave without saving?');

async function openHiring(username = 'admin') {
  const visitor = await openApplication(manifest, 'HIRING', username, { caid: 'A10071' });
  const { world, fetch } = visitor;
  const book = world.book('postings', 'A10071');
  const postingsCalled = (title: string) =>
    book.postings.filter(({ details }) => details.title === title);
  /** The next request with this method works, but its response is lost. */
  const loseAnswerTo = (method: string, addressEnd: string) => {
    const answer = fetch.getMockImplementation()!;
    fetch.mockImplementation(async (address, init) => {
      const response = await answer(address, init);
      if (init?.method !== method || !`${address}`.endsWith(addressEnd)) return response;
      fetch.mockImplementation(answer);
      throw new TypeError('Failed to fetch');
    });
  };
  return { ...visitor, book, postingsCalled, loseAnswerTo };
}

async function describeJob(title: string) {
  await button('Add job').first().click();
  await field('Job title').fill(title);
  await field('Job type').selectOptions('Full time');
  await field('Location').selectOptions('Harbor Market');
  await field('Description').fill('You bake.');
}

test('A job is created in four steps and published once, even if responses are lost', async () => {
  const { conditions, postingsCalled, loseAnswerTo, requestsTo } = await openHiring();
  await describeJob('Night baker');
  conditions.add({ address: '/jobPosting', status: 500 });
  await proceed.click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await expect.element(field('Description')).toHaveValue('You bake.');
  conditions.clear();
  loseAnswerTo('POST', '/jobPosting');
  await proceed.click();
  await expectStep('Hiring process');
  expect(postingsCalled('Night baker')).toMatchObject([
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
  await expectStep('Job boards');
  await expect.element(page.getByText('$21.50')).toBeVisible();
  loseAnswerTo('POST', '/publish');
  await button('Publish').dblClick({ delay: 60 });
  await expect.poll(() => button('Publish').elements()).toHaveLength(0);
  const postings = postingsCalled('Night baker');
  expect(postings).toHaveLength(1);
  expect(requestsTo('/publish')).toHaveLength(1);
  const { publishedAt, stages, boards, details } = postings[0]!;
  expect(stages).toHaveLength(6);
  expect(publishedAt).toBeDefined();
  expect(boards['LINKEDIN']?.tries).toBe(1);
  expect(details.salary).toEqual({ minimumPay: '21.50', payPeriod: 'HOUR' });
  await expect.element(question).not.toBeInTheDocument();
});

test('Leaving asks once about unsaved changes, and a draft reopens at the step where it was left', async () => {
  const { postingsCalled } = await openHiring();
  await describeJob('Night baker');
  await page.getByRole('link', { name: 'Jobs' }).click();
  await button('Stay').last().click();
  await proceed.click();
  await expectStep('Hiring process');
  await proceed.click();
  await expectStep('Job status');
  await page.getByText('No one can apply until you open it.').click();
  await button('Save and finish later').click();
  await page.getByText('Night baker').first().click();
  await expectStep('Job status');
  await expect.element(page.getByRole('radio', { name: /^Closed/ })).toBeChecked();
  expect(postingsCalled('Night baker')).toMatchObject([{ step: 'boards', state: 'CLOSED' }]);
});

test('A job can state only its maximum pay', async () => {
  await openHiring();
  await describeJob('Night baker');
  await field('To ($)').fill('25');
  for (const next of ['Hiring process', 'Job status', 'Job boards']) {
    await proceed.click();
    await expectStep(next);
  }
  await expect.element(page.getByText('Up to $25.00')).toBeVisible();
});

test('A draft is saved before an idle user is signed out, but a published job stays unchanged', async () => {
  const { postingsCalled } = await openHiring();
  const warnIdleUser = () =>
    inject(EventingService).announce('test', 'VANDREL_IDLE_USER_EVENT', { type: 'warning' });
  await describeJob('Night baker');
  await warnIdleUser();
  await expect
    .poll(() => postingsCalled('Night baker'))
    .toMatchObject([{ step: 'details', details: { description: 'You bake.' } }]);
  await page.getByRole('link', { name: 'Jobs' }).click();
  await page.getByText('Baker, early mornings').first().click();
  await button('Edit').first().click();
  await field('Job title').fill('Baker, late evenings');
  await warnIdleUser();
  await page.getByRole('link', { name: 'Jobs' }).click();
  await button('Leave without saving').click();
  await expect.element(page.getByText('Night baker')).toBeVisible();
  expect(postingsCalled('Baker, late evenings')).toEqual([]);
});

test('A job that was published with a lost response isn’t reported as a saved draft', async () => {
  const { loseConnection } = await openHiring();
  await describeJob('Night baker');
  for (const next of ['Hiring process', 'Job status', 'Job boards']) {
    await proceed.click();
    await expectStep(next);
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
  const { book, postingsCalled } = await openHiring();
  const [bookkeeper] = postingsCalled('Bookkeeper');
  await page.getByText('Bookkeeper').first().click();
  await field('Job title').fill('Accountant');
  book.change(bookkeeper!, {
    details: { ...bookkeeper!.details, description: 'You keep our books at home.' },
  });
  await proceed.click();
  await expectStep('Hiring process');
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
  await expectStep('Hiring process');
  expect(bookkeeper!.details.title).toBe('Head of accounting');

  // A colleague's change must be visible to the user before they can publish it.
  for (const next of ['Job status', 'Job boards']) {
    await proceed.click();
    await expectStep(next);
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
  async (title, colleagueChange) => {
    const { book, postingsCalled, loseAnswerTo } = await openHiring();
    const [bookkeeper] = postingsCalled('Bookkeeper');
    await page.getByText('Bookkeeper').first().click();
    await field('Job title').fill('Accountant');
    loseAnswerTo('PUT', bookkeeper!.id);
    await proceed.click();
    await expect.element(page.getByText('Something went wrong')).toBeVisible();
    book.change(bookkeeper!, { details: { ...bookkeeper!.details, ...colleagueChange } });
    await field('Job title').fill(title);
    await proceed.click();
    await expectStep('Hiring process');
    expect(bookkeeper!.details).toMatchObject({ title, ...colleagueChange });
  },
);

test('A published job can get its former title back after the response to a change was lost', async () => {
  const { postingsCalled, loseAnswerTo } = await openHiring();
  const [published] = postingsCalled('Pastry chef');
  await button('Options for Pastry chef').click();
  await menuitem('Edit').click();
  await field('Job title').fill('Head baker');
  loseAnswerTo('PUT', published!.id);
  await button('Save and continue').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(published!.details.title).toBe('Head baker');
  await field('Job title').fill('Pastry chef');
  await button('Save and continue').click();
  await expectStep('Hiring process');
  expect(published!.details.title).toBe('Pastry chef');
});

test.each([{}, { id: 'P1' }])(
  'The user’s input is kept if the service returns only %j, and if a colleague has deleted the job',
  async (body) => {
    const { book, conditions, postingsCalled } = await openHiring();
    const [bookkeeper] = postingsCalled('Bookkeeper');
    await page.getByText('Bookkeeper').first().click();
    await field('Job title').fill('Accountant');
    conditions.add({ address: bookkeeper!.id, method: 'PUT', body, isDone: true, times: 1 });
    await proceed.click();
    await expectStep('Hiring process');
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
  const fireEvent = vi.spyOn(Tracker.events, 'fire');
  const { book, postingsCalled, analyticsOf } = await openHiring();
  await button('Options for Counter help, weekends').click();
  await menuitem('Duplicate').click();
  await expect.element(field('Job title')).toHaveValue('Counter help, weekends');
  await proceed.click();
  await expectStep('Hiring process');
  const [manager] = book.managers;
  await button('Choose managers').click();
  await page.getByRole('combobox', { name: 'Search' }).fill(manager!.displayText);
  await page.getByRole('option', { name: manager!.displayText }).click();
  await button('Apply').click();
  await button('Save and finish later').click();
  await expect.element(page.getByText('Your draft is saved.')).toBeVisible();
  expect(postingsCalled('Counter help, weekends').at(-1)!.managers).toContainEqual(manager);

  const all = `${book.managers.length} Managers`;
  const [, search, select, apply] = analyticsOf('Add Job Posting: Selections');
  expect(search).toMatchObject({
    label: 'Add Manager: Search List of Individuals',
    dimension05: 'HIR:2067:20211227',
    dimension93: '1 Managers',
    dimension99: all,
    dimension122: 'Search / Filter Present: Yes',
  });
  expect(select).toMatchObject({
    label: 'Add Manager: Select Individual',
    dimension05: 'HIR:2065:20211227',
    dimension93: '1 Managers',
    dimension99: all,
    dimension122: 'Search / Filter Present: Yes',
  });
  expect(apply).toMatchObject({
    label: 'Add Manager: Apply',
    dimension05: 'HIR:2067.2:20211227',
    dimension93: '1 Managers',
    dimension99: all,
  });
  expect(apply!['dimension122']).toBeUndefined();

  const records: any[] = fireEvent.mock.calls.map(([, record]) => record);
  const recordsWithOrigin = records.filter(({ dimension154 }) => dimension154);
  const isCopy = { dimension154: 'Duplicate Existing Job Posting' };
  expect(recordsWithOrigin.slice(-2)).toMatchObject([
    { label: 'Open Job Posting Wizard', ...isCopy },
    { label: 'Exit Job Posting Wizard', ...isCopy },
  ]);
});

test('A user who may only edit can’t publish a draft, choose job boards or add a job', async () => {
  const { postingsCalled, bodiesSentTo } = await openHiring('advisor');
  await page.getByText('Bookkeeper').first().click();
  await expect.element(field('Job title')).toHaveValue('Bookkeeper');
  await proceed.click();
  await expectStep('Hiring process');
  await proceed.click();
  await expect.element(page.getByText(/Only people with full access/)).toBeVisible();
  expect(page.getByRole('checkbox').elements()).toHaveLength(0);
  await proceed.click();
  await button('Done').click();
  await expect.element(page.getByText('Pastry chef')).toBeVisible();
  expect(postingsCalled('Bookkeeper')[0]!.publishedAt).toBeUndefined();
  expect(button('Add job').elements()).toHaveLength(0);
  // The fields of a posting that the wizard doesn't edit.
  const otherFields: (keyof JobPosting)[] = ['phase', 'stages', 'applyUrl', 'requisition'];
  const sentFields = bodiesSentTo('/jobPosting/').flatMap((body) => Object.keys(body));
  expect(otherFields.filter((field) => sentFields.includes(field))).toEqual([]);
});
