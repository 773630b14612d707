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
  signedInPage,
  signIn,
  type VisitOptions,
  visitorPage,
} from './walk';

const card = (page: Page, name: string | RegExp) => page.getByRole('region', { name });
const drawer = (page: Page) => page.getByRole('dialog').last();

async function atTasks(username: string, options?: VisitOptions) {
  const page = await signedInPage(username, options);
  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  return page;
}

test('An administrator completes all kinds of tasks on one page, and they disappear from it', async () => {
  const page = await atTasks('admin');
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

  for (const [area, all, title] of [
    [todos, 'All notifications', 'Notifications'],
    [time, 'All time tasks', 'Time tasks'],
    [approvals, 'All requests', 'Approvals'],
  ] as const) {
    await area.getByRole('button', { name: all }).click();
    await heading(page, title).waitFor();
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
  const again = page.getByRole('button', { name: 'Try again' });
  await expect.poll(() => countLoading(page).then(() => again.count())).toBe(1);
  await expectAccessible(page);
  await page.request.delete('/sandbox/conditions');
  await again.click();
  await card(page, 'Approvals').waitFor();

  const idle = await signedInPage('advisor', { ...phoneSize, path: '/#?app=TASKS&clients=A10088' });
  await idle.getByText('You’re all caught up').waitFor();
  await expectAccessible(idle);
});
