import { DrawerManager } from '@vandrel/framework/drawers';
import { ValidationError } from '@vandrel/framework/errors';
import { inject, provide } from '@vandrel/framework/injector';
import { DrawerArea } from '@vandrel/framework/kit/drawer-area';
import { addManifests } from '@vandrel/framework/manifests';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from './manifest';
import { TaskService } from './task-service';

addManifests(manifest);

const task = { id: '1', title: 'Order flour', due: '2099-01-31', note: '', done: false };

/** The drawer of a task, before a service that answers as the test says. */
async function openDrawer(save: TaskService['save']) {
  provide(TaskService, { save } as TaskService);
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  onTestFinished(() => root.unmount());
  root.render(<DrawerArea />);
  const drawers = inject(DrawerManager);
  const open = (title: string) => drawers.openDrawer('vandrel.app.tasks.drawer.task', 'appDrawer', { task: { ...task, title } });
  await open('Order flour');
  return { drawers, open, title: page.getByLabelText('What is to be done'), save: page.getByRole('button', { name: 'Save' }) };
}

test('a refusal stands above what was typed, which can be sent again', async () => {
  const messages = [{ messageId: 'TWIN', messageText: 'There is already such a task.', status: 'ERROR' }];
  const send = vi
    .fn<TaskService['save']>(async () => undefined)
    .mockRejectedValueOnce(new ValidationError('', { messageGroup: { messages } }));
  const { drawers, title, save } = await openDrawer(send);
  await expect.element(title).toHaveFocus();
  await title.fill('Order sugar');
  await save.click();
  await expect.element(page.getByText('There is already such a task.')).toBeVisible();
  await expect.element(title).toHaveValue('Order sugar');
  await save.click();
  await expect.element(page.getByText('The task is saved.')).toBeVisible();
  expect(send).toHaveBeenLastCalledWith({ ...task, title: 'Order sugar' });
  expect(drawers.isOpen).toBe(false);
});

test('a save that outlasts its drawer is told of, and leaves the next task alone', async () => {
  let answer = () => {};
  const { open, title, save } = await openDrawer(() => new Promise((resolve) => (answer = resolve)));
  await save.click();
  await open('Pay the baker');
  await title.fill('Pay the baker today');
  answer();
  await expect.element(page.getByText('The task is saved.')).toBeVisible();
  await expect.element(title).toHaveValue('Pay the baker today');
});
