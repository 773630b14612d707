import { COMMUNICATIONS_CHANGED } from '@vandrel/framework/application-constants';
import { tellChange } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { DashboardTiles } from '@vandrel/framework/kit/dashboard-tiles';
import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';

const open = () =>
  openApplication(manifest, 'InAppCommNotificationsAdmApp', 'admin', { caid: 'A10071' });
const rows = page.getByRole('main').getByRole('listitem');
const titles = () => rows.elements().map((row) => row.querySelector('strong')!.textContent);

const rates = 'Unread: New state tax rates for January';
const bank = 'Your bank has confirmed the direct deposit account';
const address = 'Confirm your company’s address';

test('Opening the notifications marks them as read, but new ones stay highlighted until the user leaves', async () => {
  const { bodiesSentTo, requestsTo } = await open();
  await expect.poll(titles).toEqual([rates, bank, address]);
  await expect
    .poll(() => bodiesSentTo('priorToVisibleDate'))
    .toEqual([[{ op: 'replace', path: '/interactionState/readDate', value: true }]]);
  tellChange(COMMUNICATIONS_CHANGED);
  await expect.poll(() => requestsTo('/search')).toHaveLength(3);
  await button('New').click();
  expect(titles()).toEqual([rates]);
  expect(bodiesSentTo('priorToVisibleDate')).toHaveLength(1);
});

test('Changing roles while updates load doesn’t mark the new role’s updates as read', async () => {
  const { fetch } = await open();
  await expect.element(page.getByText(address)).toBeVisible();
  const state = inject(GlobalStateService);
  vi.spyOn(state, 'getComingState').mockReturnValue({ ...state.getState(), mode: 'employee' });
  fetch.mockClear();
  tellChange(COMMUNICATIONS_CHANGED);
  await button('Updates 2').click();
  await button('Dismiss all updates').click();
  await expect.element(page.getByText('All updates are dismissed.')).toBeVisible();
  const asked = fetch.mock.calls
    .map(([url]) => `${url}`)
    .filter((url) => /\/search|priorToVisibleDate/.test(url));
  expect(asked.length).toBeGreaterThan(1);
  expect(asked.filter((url) => !url.includes('mode=ADMIN'))).toEqual([]);
});

test('Updates can be dismissed one by one or all at once, even if the response is lost', async () => {
  const { conditions, loseNextAnswer } = await open();
  await page.getByLabelText('Sort by').selectOptions('Oldest first');
  await expect.poll(titles).toEqual([address, bank, rates]);
  conditions.add({ address: '/commId/', status: 500, times: 1 });
  await button(`Dismiss ${bank}`).click();
  await expect.poll(() => document.querySelector('.qel-messages')!.textContent).not.toBe('');
  expect(titles()).toContain(bank);
  loseNextAnswer('/commId/', 503);
  await button(`Dismiss ${bank}`).click();
  await expect.poll(titles).toEqual([address, rates]);
  expect(document.querySelector('.qel-messages')!.textContent).toBe('');
  await button('Updates 1').click();
  // All updates are dismissed, but the response is lost.
  conditions.add({
    address: '/user/communications',
    method: 'PATCH',
    status: 503,
    isDone: true,
    times: 1,
  });
  await button('Dismiss all updates').click();
  await expect.element(page.getByText('All updates are dismissed.')).toBeVisible();
  await expect.element(page.getByText('Nothing here')).toBeVisible();
  await button('Dismissed').click();
  await expect.poll(titles).toEqual([rates, bank]);
  await button('All 1').click();
  expect(titles()).toEqual([address]);
});

test('Double-clicking "Mark as done" completes a to-do once and moves it to the completed ones', async () => {
  const { bodiesSentTo } = await open();
  await button(/^Confirm your company’s address/).click();
  await button('Mark as done').dblClick();
  await expect.element(page.getByText(`“${address}” is done.`)).toBeVisible();
  expect(bodiesSentTo('/commId/')).toHaveLength(1);
  await expect.poll(titles).toEqual([rates, bank]);
  await button('Completed').click();
  expect(titles()).toEqual([address, 'Choose who gets the tax notices']);
  await button(/^Choose who gets the tax notices/).click();
  await expect.element(page.getByText(/^Done .* by Nora Okafor$/)).toBeVisible();
});

test('A to-do that is still open after an empty response isn’t reported as done', async () => {
  const { conditions } = await open();
  conditions.add({ address: '/commId/', body: {}, times: 1 });
  await button(/^Confirm your company’s address/).click();
  await button('Mark as done').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Mark as done').click();
  await expect.element(page.getByText(`“${address}” is done.`)).toBeVisible();
});

test('A user sees right away that a to-do they assigned has been completed, and can open its details', async () => {
  const visitor = await open();
  await expect.element(page.getByText(bank)).toBeVisible();
  const { world } = visitor;
  const ofCompany = world.book(
    'communications',
    world.companies.find(({ caid }) => caid === 'A10071')!,
  );
  ofCompany.complete(
    ofCompany.find('W1002-todo-0')!,
    world.users.find(({ username }) => username === 'supervisor')!,
  );
  tellChange(COMMUNICATIONS_CHANGED);
  await button('View Write down the recipe of the plum cake').click();
  await expect.element(page.getByText('For six and for twelve.')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  visitor.conditions.add({ address: 'W1002-todo-0', status: 404, times: 1 });
  await button('View Write down the recipe of the plum cake').click();
  await expect.element(page.getByText('This to-do no longer exists.')).toBeVisible();
});

test('Completing a to-do that has been deleted shows an error and removes it from the list', async () => {
  const { world } = await open();
  await button(/^Confirm your company’s address/).click();
  const book = world.book('communications', 'A10071');
  book.remove(book.find('guid-admin-okafor-todo-0')!);
  await button('Mark as done').click();
  await expect.element(page.getByText('It may have been deleted')).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.poll(titles).toEqual([rates, bank]);
});

test('A supervisor finds their own personal to-dos among their tasks', async () => {
  vi.spyOn(GlobalStateService.prototype, 'isAppAvailable').mockReturnValue(true);
  const { OWN_TODOS_TILE } = manifest.tiles!;
  const tasks = {
    ...manifest,
    tiles: { OWN_TODOS_TILE: { ...OWN_TODOS_TILE!, pages: ['OWN_TASKS'], requires: {} } },
    applications: {
      ...manifest.applications,
      OWN_TASKS: screen(async () => () => <DashboardTiles empty="Nothing here" />),
    },
  };
  // The employee has just become a supervisor.
  await openApplication(tasks, 'OWN_TASKS', 'employee', { caid: 'A10071' });
  await expect.element(page.getByText('Renew your food safety training')).toBeVisible();
  await expect.element(button('Your personal to-dos')).toBeVisible();
});
