import axe from 'axe-core';
import { delay } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { button } from '../fixtures/fixtures';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { DeleteConfirmMessage, DirtyPromptMessage, VandrelMessage } from '../messages/messages';
import { INotificationService } from './notifications';

const ok = { actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true };
const isOpen = () => document.querySelector('zrt-dialog') !== null;

const ownWords = new VandrelMessage(undefined, 'The trip will be lost.', 'ERROR');
const deletion = new DeleteConfirmMessage('deleteShift', 'The shift will be gone.');
test.each<{ title: string; message: VandrelMessage; leave: () => unknown; value: unknown }>([
  {
    title: 'an action',
    message: deletion,
    leave: () => button('Delete').click(),
    value: DeleteConfirmMessage.CONTINUE,
  },
  // Enter must not delete anything, so the focus isn't on the delete button.
  {
    title: 'Enter',
    message: deletion,
    leave: () => userEvent.keyboard('{Enter}'),
    value: DeleteConfirmMessage.ABORT,
  },
  { title: 'its cross', message: deletion, leave: () => button('Close').click(), value: undefined },
  {
    title: 'Escape',
    message: deletion,
    leave: () => userEvent.keyboard('{Escape}'),
    value: undefined,
  },
  {
    title: 'an action',
    message: new DirtyPromptMessage(),
    leave: () => button('Leave without saving').click(),
    value: DirtyPromptMessage.LEAVE,
  },
  {
    title: 'Enter',
    message: new DirtyPromptMessage(),
    leave: () => userEvent.keyboard('{Enter}'),
    value: DirtyPromptMessage.STAY,
  },
  {
    title: 'Escape',
    message: new DirtyPromptMessage(),
    leave: () => userEvent.keyboard('{Escape}'),
    value: DirtyPromptMessage.STAY,
  },
  {
    title: 'other words for the same question',
    message: ownWords,
    leave: () => button('Leave without saving').click(),
    value: DirtyPromptMessage.LEAVE,
  },
])('A message returns the right answer for $title', async ({ message, leave, value }) => {
  const notifications = inject(INotificationService);
  const isDirtyPrompt = message !== deletion;
  const answer = isDirtyPrompt
    ? notifications.displayDirtyMessage({ message })
    : notifications.displaySingleMessage({ message });
  await expect.element(page.getByRole('dialog')).toBeVisible();
  await leave();
  await expect(answer).resolves.toEqual({ value });
});

test('A message without a close button stays open until the code closes it', async () => {
  const message = new VandrelMessage(undefined, 'Saving …', 'INFORMATION');
  const notice = inject(INotificationService).displaySingleMessage({
    message,
    options: { showClose: false },
  });
  await expect.element(page.getByRole('dialog', { name: 'Saving …' })).toBeVisible();
  await userEvent.keyboard('{Escape}');
  expect(isOpen()).toBe(true);
  notice.close('SAVED');
  await expect(notice).resolves.toEqual({ value: 'SAVED' });
  await expect.poll(isOpen).toBe(false);
});

test('A message that the user didn’t ask for waits until they stop typing', async () => {
  const notifications = inject(INotificationService);
  const tell = (text: string) =>
    notifications.displaySingleMessage({
      message: new VandrelMessage(undefined, text, 'INFORMATION'),
      options: { isUnasked: true },
    });
  document.body.insertAdjacentHTML('beforeend', '<input id="one"><input id="two">');
  const [one, two] = ['one', 'two'].map((id) => document.getElementById(id) as HTMLInputElement);
  one!.focus();
  const first = tell('First');
  const withdrawn = tell('Withdrawn');
  // The user moves between fields. For a moment, none of them has the focus.
  for (const field of [one, two, one]) {
    field!.focus();
    await userEvent.keyboard('40.25');
    field!.blur();
    await delay(100);
  }
  expect(one!.value).toBe('40.2540.25');
  expect(two!.value).toBe('40.25');
  expect(isOpen()).toBe(false);
  withdrawn.close('GONE');
  await expect(withdrawn).resolves.toEqual({ value: 'GONE' });
  await expect.element(page.getByRole('dialog', { name: 'First' })).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect(first).resolves.toEqual({ value: undefined });

  one!.focus();
  void tell('Second');
  const read = vi.fn();
  const reading = notifications.showUnasked().then(read);
  await expect.element(page.getByRole('dialog', { name: 'Second' })).toBeVisible();
  expect(read).not.toHaveBeenCalled();
  await userEvent.keyboard('{Escape}');
  await reading;
  expect(isOpen()).toBe(false);

  one!.blur();
  const question = notifications.displayDirtyMessage();
  void tell('Third');
  await delay(800);
  expect(document.querySelectorAll('zrt-dialog').length).toBe(1);
  question.close();
  await expect.element(page.getByRole('dialog', { name: 'Third' })).toBeVisible();
  await userEvent.keyboard('{Escape}');
  await expect.poll(isOpen).toBe(false);
});

test('A message appears immediately if the focus is on a file field', async () => {
  document.body.insertAdjacentHTML('beforeend', '<input id="file" type="file">');
  document.getElementById('file')!.focus();
  const message = new VandrelMessage(undefined, 'Not removed', 'ERROR');
  void inject(INotificationService).displaySingleMessage({ message, options: { isUnasked: true } });
  await expect.element(page.getByRole('dialog', { name: 'Not removed' })).toBeVisible();
});

test('Messages allow safe HTML in the portal’s own texts, and show user input as plain text', async () => {
  const locale = inject(LocaleService);
  locale.addTranslationPath(async () => ({
    gone: '<b id="own">{0}</b> is gone.<img src="x" onerror="document.title = `hacked`">',
  }));
  await locale.ready();
  const message = new VandrelMessage(undefined, 'gone', 'ERROR', [ok], '<i>R&D</i> {0}');
  message.messageArgs = '<u>a, b</u>.pdf';
  const { close } = inject(INotificationService).displaySingleMessage({ message });
  await expect.poll(() => document.querySelector('#own')?.textContent).toBe('<u>a, b</u>.pdf');
  expect(document.querySelector('zrt-dialog h2')?.textContent).toBe('<i>R&D</i> {0}');
  expect(document.querySelector('zrt-dialog [onerror]')).toBeNull();
  close();
});

test.each([
  ['en', 1440],
  ['es', 390],
] as const)('In %s at %i pixels, a message is accessible', async (language, width) => {
  await page.viewport(width, 844);
  inject(LocaleService).setLocaleId(language);
  inject(INotificationService).displaySingleMessage({ message: deletion });
  const name = { en: 'Delete', es: 'Eliminar' }[language];
  await expect.element(button(name)).toBeInViewport({ ratio: 0.9 });
  // The colours are only right when the dialog has faded in.
  await Promise.all(
    document
      .querySelector('zrt-dialog')!
      .shadowRoot!.getAnimations()
      .map((one) => one.finished),
  );
  const { violations } = await axe.run(document, {
    resultTypes: ['violations'],
    runOnly: ['wcag2a', 'wcag2aa', 'best-practice'],
  });
  expect(
    violations
      .map(({ id }) => id)
      .filter((id) => !['page-has-heading-one', 'landmark-one-main', 'region'].includes(id)),
  ).toEqual([]);
  inject(LocaleService).setLocaleId('en');
});
