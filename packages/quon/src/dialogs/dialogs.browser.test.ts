import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { dialogs } from './dialogs';

const press = (name: string) => () => page.getByRole('button', { name, exact: true }).click();
const pressEscape = () => userEvent.keyboard('{Escape}');
const texts = {
  title: 'Publish?',
  body: 'All see it.',
  primaryButtonText: 'Publish',
  secondaryButtonText: 'Go back',
};

test.each([
  ['the first button', () => dialogs.launchWarningDialog(texts), press('Publish'), 'primary'],
  ['the second button', () => dialogs.launchDangerDialog(texts), press('Go back'), 'secondary'],
  ['Escape', () => dialogs.launchInfoDialog({ title: 'Done', body: '' }), pressEscape, 'escape'],
  ['staying with unsaved work', () => dialogs.launchDirtyPrompt(), press('Stay'), 'primary'],
  ['leaving it', () => dialogs.launchDirtyPrompt(), press('Leave without saving'), 'secondary'],
  [
    'texts one by one',
    () => dialogs.launchInfoDialog('Publish?', 'All see it.', 'Publish', 'Go back'),
    press('Go back'),
    'secondary',
  ],
  [
    'a type before them',
    () => dialogs.launchSystemDialog('timeout', 'Signed out', 'Too late.', 'Refresh'),
    press('Refresh'),
    'primary',
  ],
  [
    'unsaved work by its texts',
    () => dialogs.launchDirtyPrompt('Leave?', 'Your plan is new.'),
    press('Leave without saving'),
    'secondary',
  ],
])(
  'A dialog returns which button the user has pressed: %s',
  async (_way, launch, leave, result) => {
    const answer = launch();
    await expect.element(page.getByRole('dialog')).toBeVisible();
    await leave();
    await expect(answer).resolves.toBe(result);
  },
);

test('Escape doesn’t close the question about unsaved changes', async () => {
  void dialogs.launchDirtyPrompt();
  await expect.element(page.getByRole('dialog', { name: 'Leave without saving?' })).toBeVisible();
  await pressEscape();
  expect(document.querySelector('zrt-dialog')).not.toBeNull();
});

test('The body of a dialog can contain HTML, but runs no scripts', async () => {
  const body = 'Errors:<br><b>Payroll</b><img src="x" onerror="document.title = `hacked`">';
  void dialogs.launchWarningDialog({ title: 'Runs', body, testid: 'runs' });
  await expect
    .poll(() => document.querySelector('[data-testid=runs] b')?.textContent)
    .toBe('Payroll');
  expect(document.querySelector('[data-testid=runs] [onerror]')).toBeNull();
});
