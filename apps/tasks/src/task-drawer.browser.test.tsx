import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from './manifest';

const task = (title: string) => page.getByRole('button', { name: title });
const title = page.getByLabelText('Task', { exact: true });
const save = page.getByRole('button', { name: 'Save' });
const saved = page.getByText('The task is saved.');

test('a refusal stands above what was typed, which can be sent again', async () => {
  await openApplication(manifest, 'TASKS');
  await task('Confirm year-end bonuses').click();
  await expect.element(title).toHaveFocus();
  await title.fill('Check new hire forms');
  await save.click();
  await expect.element(page.getByText('There is already a task “Check new hire forms”.')).toBeVisible();
  await expect.element(title).toHaveValue('Check new hire forms');
  await title.fill('Order sugar');
  await save.click();
  await expect.element(saved).toBeVisible();
  await expect.element(task('Order sugar')).toBeVisible();
  expect(inject(DrawerManager).isOpen).toBe(false);
});

test('a save that outlasts its drawer is told of, and leaves the next task alone', async () => {
  const { holdNextAnswer } = await openApplication(manifest, 'TASKS');
  await task('Confirm year-end bonuses').click();
  const letGo = holdNextAnswer('saveTask');
  await save.click();
  await inject(DrawerManager).openDrawer('vandrel.app.tasks.drawer.task', 'appDrawer', {});
  await title.fill('Pay the baker today');
  letGo();
  await expect.element(saved).toBeVisible();
  await expect.element(title).toHaveValue('Pay the baker today');
});
