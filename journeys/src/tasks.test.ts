import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  countLoading,
  expectAccessible,
  heading,
  openFromNavigation,
  phoneSize,
  removeServiceConditions,
  signedInPage,
  signIn,
  type VisitOptions,
  visitorPage,
} from './walk';

const card = (page: Page, name: string | RegExp) => page.getByRole('region', { name });
const drawer = (page: Page) => page.getByRole('dialog').last();

async function openTasks(username: string, options?: VisitOptions) {
  const page = await signedInPage(username, options);
  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  return page;
}

test('An administrator completes all kinds of tasks on one page, and they disappear from it', async () => {
  const page = await openTasks('admin');
  const todos = card(page, /^To-dos/);
  const time = card(page, 'Time tasks');
  const approvals = card(page, 'Approvals');
  await Promise.all([todos, time, approvals].map((one) => one.waitFor()));
  await expect.poll(() => countLoading(page)).toBe(0);
  await expectAccessible(page);

  await todos.getByRole('button', { name: /^Confirm your company’s address/ }).click();
  await button(page, 'Mark as done').click();
  await todos.getByText('No open to-dos').waitFor();

  await time.getByRole('button', { name: /Dubois, Mathieu/ }).click();
  await drawer(page).getByText('Dubois, Mathieu').first().waitFor();
  await button(page, 'Approve').click();
  await page.getByText('The request is approved.').first().waitFor();
  await time.getByRole('button', { name: /Dubois, Mathieu/ }).waitFor({ state: 'detached' });

  await approvals.getByRole('button', { name: /Tove Eriksen/ }).click();
  await button(page, 'Approve').click();
  await approvals.getByText('Needs your approval: 1').waitFor();

  const links = [
    { from: todos, name: 'All notifications', to: 'Notifications' },
    { from: time, name: 'All time tasks', to: 'Time tasks' },
    { from: approvals, name: 'All requests', to: 'Approvals' },
  ];
  for (const { from, name, to } of links) {
    await from.getByRole('button', { name }).click();
    await heading(page, to).waitFor();
    await page.locator('#main-content').getByRole('link', { name: 'Tasks' }).click();
    await heading(page, 'Tasks').waitFor();
  }
  expect(await todos.count()).toBe(0);
});

test('On a phone, a failed task card can be retried alone, and a user without tasks is told so', async () => {
  const page = await visitorPage({ ...phoneSize, path: '/#?app=TASKS&clients=A10071' });
  await addServiceCondition(page, { address: '/approvals-rem', status: 500 });
  await signIn(page, 'admin');
  await card(page, 'Time tasks').waitFor();
  const retryButton = page.getByRole('button', { name: 'Try again' });
  await expect.poll(() => countLoading(page)).toBe(0);
  expect(await retryButton.count()).toBe(1);
  await expectAccessible(page);
  await removeServiceConditions(page);
  await retryButton.click();
  await card(page, 'Approvals').waitFor();

  const userWithoutTasks = await signedInPage('advisor', {
    ...phoneSize,
    path: '/#?app=TASKS&clients=A10088',
  });
  await userWithoutTasks.getByText('You’re all caught up').waitFor();
  await expectAccessible(userWithoutTasks);
});
