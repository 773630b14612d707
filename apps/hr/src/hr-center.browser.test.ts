import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { addManifests } from '@vandrel/framework/manifests';
import { fillRegistry } from '@vandrel/framework/page';
import { createSandbox } from '@vandrel/sandbox';
import type { ServiceCondition } from '@vandrel/sandbox/conditions';
import { askAs, signInToSandbox } from '@vandrel/sandbox/for-tests';
import { button, openApplication, openHostedComponent } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from './manifest';

const calendar = { viewId: 'hrEventsCalendarView' };
const openCalendar = () =>
  openApplication(manifest, 'HRO_ADM', 'admin', { caid: 'A10071', context: calendar });
async function fillInNewEvent(title: string) {
  await button('Add event').click();
  await page.getByLabelText('Title').fill(title);
  await page.getByLabelText('Day').fill(new Date().toISOString().slice(0, 10));
}
/** The methods of all requests whose body contains this title. */
const methodsSentWith = (title: string, { fetch }: Awaited<ReturnType<typeof openCalendar>>) =>
  fetch.mock.calls
    .filter(([, init]) => `${init?.body}`.includes(title))
    .map(([, init]) => init!.method);
const inDrawer = (name: string) => page.getByRole('dialog').getByRole('button', { name });
const region = (name: string) => page.getByRole('region', { name });

test('An event is added only once and can be changed, even if responses are lost', async () => {
  const visitor = await openCalendar();
  await fillInNewEvent('Bread fair');
  visitor.loseNextAnswer('/customEvents');
  await button('Save').dblClick();
  await expect.element(page.getByText('The event is added to the calendar.')).toBeVisible();
  expect(methodsSentWith('Bread fair', visitor)).toEqual(['POST']);
  await button(/Bread fair/).click();
  await page.getByRole('dialog').getByText('Bread fair').click();
  await page.getByLabelText('Title').fill('Beer fair');
  visitor.loseNextAnswer('/customEvents');
  await button('Save').click();
  await expect.element(page.getByText('The event is saved.')).toBeVisible();
});

test('An invitation added after a lost response is saved with the event', async () => {
  const visitor = await openCalendar();
  await fillInNewEvent('Bread fair');
  const reconnect = visitor.loseConnection('/rest_eventscalendar');
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  reconnect();
  await page.getByRole('checkbox', { name: 'Invite everyone in the company' }).click();
  await button('Save').click();
  await expect.element(page.getByText('The event is added to the calendar.')).toBeVisible();
  expect(methodsSentWith('Bread fair', visitor)).toEqual(['POST', 'PUT']);
});

test('An event that may have been saved appears in the calendar after the user leaves its form', async () => {
  const { loseConnection } = await openCalendar();
  const saveWithoutAnswerAndLeave = async () => {
    const reconnect = loseConnection('/customEvents');
    await button('Save').click();
    await expect.element(page.getByText('Something went wrong')).toBeVisible();
    reconnect();
    await button('Cancel').click();
    await button('Leave without saving').click();
  };
  await fillInNewEvent('Bread fair');
  await saveWithoutAnswerAndLeave();
  await button(/Bread fair/).click();

  // Repeats the test with a change of the saved event.
  await page.getByRole('dialog').getByText('Bread fair').click();
  await page.getByLabelText('Title').fill('Beer fair');
  await saveWithoutAnswerAndLeave();
  await expect.element(button(/Beer fair/).first()).toBeVisible();
});

test('Events are still shown if the user returns before another month has loaded', async () => {
  const { conditions } = await openCalendar();
  await expect.element(page.getByText('Fire drill')).toBeVisible();
  conditions.add({ address: '/rest_eventscalendar', delay: 300 });
  for (let month = 0; month < 5; month += 1) await button('Next month').click();
  await button('Today').click();
  await expect
    .poll(() => document.querySelector('.range-bar zrt-busy-indicator'))
    .toHaveProperty('busy', false);
  expect(page.getByText('Fire drill').query()).toBeVisible();
});

test('A day that is clicked before its events have loaded shows them once they arrive', async () => {
  const { conditions } = await openCalendar();
  await expect.element(page.getByText('Fire drill')).toBeVisible();
  conditions.add({ address: '/rest_eventscalendar', delay: 300 });
  for (let month = 0; month < 10; month += 1) await button('Next month').click();
  document.querySelector<HTMLElement>('[data-day="2027-10-20"]')!.click();
  await expect.element(page.getByRole('dialog').getByText('Marisol Alvarez')).toBeVisible();
});

test('Hiding birthdays, anniversaries and raises keeps company events visible and is remembered', async () => {
  const { bodiesSentTo } = await openCalendar();
  const birthdays = () => document.querySelectorAll('[data-kind="Birthday"]').length;
  await expect.poll(birthdays).toBeGreaterThan(0);
  await button('Filter').click();
  for (const kind of ['Birthdays', 'Work anniversaries', 'Raises'])
    await page.getByRole('checkbox', { name: kind }).click();
  expect(birthdays()).toBeGreaterThan(0);
  await button('Apply').click();
  await expect.poll(birthdays).toBe(0);
  await expect.element(page.getByText('Fire drill')).toBeVisible();
  await expect
    .poll(() => bodiesSentTo('humanresources.calendar'))
    .toEqual([{ value: { Birthday: false, Anniversary: false, NextRaise: false } }]);
});

test('An event type that can’t be loaded is named, and the others are shown', async () => {
  await openApplication(manifest, 'HRO_ADM', 'group', { caid: 'A10150', context: calendar });
  await expect
    .element(page.getByText('We couldn’t load Raises. Everything else is here.'))
    .toBeVisible();
  await expect.poll(() => document.querySelector('.hr-event-line')).not.toBeNull();
});

test.each([
  [
    'A10071',
    'admin',
    [
      'Trainings',
      'Tax credits for new hires',
      'Form I-9',
      'Employee handbook',
      'Employment data reports',
      'Issues',
    ],
  ],
  [
    'A10071',
    'bookkeeper',
    [
      'Trainings',
      'Tax credits for new hires',
      'Employee handbook',
      'Employment data reports',
      'Issues',
    ],
  ],
  // The user of this company may not see its issues.
  ['A10150', 'group', ['Employment data reports']],
  // The partners of this company don't respond.
  [
    'A10130',
    'group',
    [
      'We couldn’t find out whether you still have to sign for tax credits.',
      'Employment data reports',
      'We couldn’t find out whether there are issues.',
    ],
  ],
])(
  'Company %s offers the user %s only the available HR services',
  async (caid, username, offers) => {
    vi.spyOn(GlobalStateService.prototype, 'isAppAvailable').mockReturnValue(true);
    const registry = await createSandbox().fetch('/htmlregistry.json');
    fillRegistry(await registry.json());
    const { requestsTo } = await openApplication(manifest, 'HRO_ADM', username, { caid });
    await expect.element(region('Upcoming events').getByText('Open the calendar')).toBeVisible();
    await expect.poll(() => requestsTo('/wotcscreen-rem')).not.toEqual([]);
    const shown = () =>
      [...document.querySelectorAll('.hr-offers > li')].map(
        (row) => row.querySelector('span')?.firstChild?.textContent,
      );
    await expect.poll(shown).toEqual(offers);
  },
);

test('The tax credit item disappears if a retry finds that the company has no tax credits', async () => {
  const { conditions } = await openApplication(manifest, 'HRO_ADM', 'group', { caid: 'A10130' });
  const offer = page.getByRole('listitem').filter({ hasText: 'sign for tax credits' });
  await expect.element(offer).toBeVisible();
  conditions.add({ address: '/wotcscreen-rem', status: 404 });
  await offer.getByRole('button', { name: 'Try again' }).click();
  await expect.element(offer).not.toBeInTheDocument();
});

test.each<[string, ServiceCondition]>([
  ['in another form', { withoutSandboxOnly: true, inOtherForms: true }],
  ['with nothing', { address: '/customEvents', body: {}, isDone: true }],
  ['with its id', { address: '/customEvents', body: { content: { eventId: 45 } }, isDone: true }],
])(
  'The calendar updates a changed event and removes a deleted one if the service responds %s',
  async (_, condition) => {
    const { conditions } = await openCalendar();
    conditions.add(condition);
    await page.getByText('Oven training').click();
    await inDrawer('Oven training').click();
    await page.getByLabelText('Title').fill('Rye tasting');
    await inDrawer('Save').click();
    await inDrawer('Rye tasting').click();
    await inDrawer('Delete').click();
    await button('Delete').last().click();
    await expect.element(page.getByText('No events on this day')).toBeVisible();
  },
);

test('An event that was changed elsewhere is up to date once its month is loaded again', async () => {
  const visitor = await openCalendar();
  await page.getByText('Oven training').click();
  await inDrawer('Oven training').click();
  await page.getByLabelText('Title').fill('Rye tasting');
  await inDrawer('Save').click();
  await expect.element(inDrawer('Rye tasting')).toBeVisible();
  await inDrawer('Close').click();
  const [address, request] = visitor.fetch.mock.calls.find(([, init]) => init?.method === 'PUT')!;
  const savedEvent = JSON.parse(`${request!.body}`);
  // The user changes the event in another window.
  await askAs(visitor, 'admin', `PUT ${address}`, { ...savedEvent, eventTitle: 'Spelt tasting' });
  for (const turn of ['Next', 'Previous'])
    for (let months = 0; months < 3; months += 1) await button(`${turn} month`).click();
  await expect.element(page.getByText('Spelt tasting')).toBeVisible();
});

test('The reviews card in another application opens the reviews in the HR Center', async () => {
  vi.spyOn(GlobalStateService.prototype, 'isAppAvailable').mockReturnValue(true);
  const [company] = signInToSandbox('admin').user.clients;
  addManifests(manifest);
  const state = inject(GlobalStateService);
  await state.setState({ app: 'DASHBOARD_ADM', clients: [company!] });
  const setState = vi.spyOn(state, 'setState').mockResolvedValue(state.getState());
  const element = await openHostedComponent('PerformanceReviewsCardComponentStandalone');
  await element.load({ caid: company!.caid });
  await button('View all reviews').click();
  await expect
    .poll(() => setState)
    .toHaveBeenCalledWith(
      { app: 'HRO_ADM' },
      expect.objectContaining({ viewId: 'prPerformanceView' }),
    );
});
