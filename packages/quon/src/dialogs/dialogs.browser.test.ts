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
  {
    title: 'the first button',
    launch: () => dialogs.launchWarningDialog(texts),
    leave: press('Publish'),
    result: 'primary',
  },
  {
    title: 'the second button',
    launch: () => dialogs.launchDangerDialog(texts),
    leave: press('Go back'),
    result: 'secondary',
  },
  {
    title: 'Escape',
    launch: () => dialogs.launchInfoDialog({ title: 'Done', body: '' }),
    leave: pressEscape,
    result: 'escape',
  },
  {
    title: 'Stay, with unsaved changes',
    launch: () => dialogs.launchDirtyPrompt(),
    leave: press('Stay'),
    result: 'primary',
  },
  {
    title: 'Leave, with unsaved changes',
    launch: () => dialogs.launchDirtyPrompt(),
    leave: press('Leave without saving'),
    result: 'secondary',
  },
  {
    title: 'with separate arguments',
    launch: () => dialogs.launchInfoDialog('Publish?', 'All see it.', 'Publish', 'Go back'),
    leave: press('Go back'),
    result: 'secondary',
  },
  {
    title: 'with a type and separate arguments',
    launch: () => dialogs.launchSystemDialog('timeout', 'Signed out', 'Too late.', 'Refresh'),
    leave: press('Refresh'),
    result: 'primary',
  },
  {
    title: 'with separate arguments for unsaved changes',
    launch: () => dialogs.launchDirtyPrompt('Leave?', 'Your plan is new.'),
    leave: press('Leave without saving'),
    result: 'secondary',
  },
])(
  'A dialog returns which button the user has pressed: $title',
  async ({ launch, leave, result }) => {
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
