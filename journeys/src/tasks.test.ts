import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { button, expectAccessible, heading, onTile, services, signIn, visitor } from './walk';

const drawer = (page: Page, name: string | RegExp) => page.getByRole('dialog', { name });

async function atTasks(options?: Parameters<typeof visitor>[0]) {
  const page = await visitor(options);
  await signIn(page, 'admin');
  await (await onTile(page.getByText('All tasks'))).click();
  await heading(page, 'Tasks').waitFor();
  await page.getByText('Confirm year-end bonuses').waitFor();
  return page;
}

test('a task is added: the service refuses an endless title and a twin, keeps what was typed, and then keeps the task', async () => {
  const page = await atTasks();
  const otherWindow = await page.context().newPage();
  await otherWindow.goto(page.url());
  await otherWindow.getByText('Confirm year-end bonuses').waitFor();
  await page.bringToFront();
  await button(page, 'Add task').click();
  await page.getByLabel('Task', { exact: true }).fill('Confirm year-end bonuses');
  await page.getByLabel('Due date').fill('2099-01-31');
  await button(page, 'Choose').click();
  await drawer(page, 'Assign to').getByText('Anika Chowdhury').click();
  await drawer(page, 'Add task').getByText('Anika Chowdhury').waitFor();
  await button(page, 'Save').click();
  await page.getByText('There is already a task').waitFor();
  await page.getByLabel('Task', { exact: true }).fill('Order flour '.repeat(20));
  await button(page, 'Save').click();
  await page.getByText('at most 200 characters').waitFor();
  await expectAccessible(page);
  await page.getByLabel('Task', { exact: true }).fill('Order flour');
  await button(page, 'Save').dblclick();
  await page.getByText('The task is saved.').first().waitFor();
  await otherWindow.getByText('Order flour').waitFor();
  await page.reload();
  await page.getByRole('row', { name: 'Order flour Jan 31, 2099 Anika Chowdhury' }).waitFor();
  expect(await page.getByText('Order flour').count()).toBe(1);
});

test('unsaved work is asked about once on every road out, and staying keeps it', async () => {
  const page = await atTasks();
  await page.getByText('Check new hire forms').click();
  const note = page.getByLabel('Note');
  await note.fill('Two are missing');
  const roads = {
    Escape: () => page.keyboard.press('Escape'),
    'the close button': () => drawer(page, 'Edit the task').getByRole('button', { name: 'Close' }).click(),
    'a press outside': () => page.mouse.click(400, 500),
    'its own button': () => button(page, 'Cancel').click(),
    'the way back': () => page.goBack(),
  };
  for (const [road, leave] of Object.entries(roads)) {
    await leave();
    await button(page, 'Stay').click();
    await expect.poll(() => note.inputValue(), { message: road }).toBe('Two are missing');
  }
  await page.keyboard.press('Escape');
  await button(page, 'Leave without saving').click();
  await drawer(page, 'Edit the task').waitFor({ state: 'detached' });
  await page.getByText('Check new hire forms').click();
  expect(await note.inputValue()).toBe('');
});

test('a lost connection keeps what was typed; deleting asks first', async () => {
  const page = await atTasks({ viewport: { width: 390, height: 844 } });
  await page.getByText('Send the January schedule').click();
  await page.getByLabel('Note').fill('By mail');
  await services(page, { address: 'saveTask', status: 503, times: 1 });
  await button(page, 'Save').click();
  await page.getByText('Something went wrong').waitFor();
  await button(page, 'Save').click();
  await page.getByText('The task is saved.').first().waitFor();
  await page.getByText('Send the January schedule').click();
  expect(await page.getByLabel('Note').inputValue()).toBe('By mail');
  await button(page, 'Delete').click();
  await page.getByText('can’t be brought back').waitFor();
  await expectAccessible(page);
  await button(page, 'Delete').last().click();
  await page.getByText('The task is deleted.').first().waitFor();
  await expect.poll(() => page.getByText('Send the January schedule').count()).toBe(0);
});
