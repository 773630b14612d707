import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { delay } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { provide } from '../injector/injector';
import { VandrelMessage } from '../messages/messages';
import { INotificationService } from '../notifications/notifications';
import { FormManager } from './forms';

test('If a form is saved while the user is asked about it, other unsaved changes are still asked about', async () => {
  const unsaved = new Set(['drawer', 'page']);
  const ask = vi.fn(async () => unsaved.delete('drawer'));
  const forms = new FormManager(ask);
  for (const id of unsaved) forms.registerGuard(id, { isDirty: () => unsaved.has(id) });
  forms.startLeave();
  await forms.dirtyPrompt('drawer');
  await expect(forms.mayLeave()).rejects.toThrow('The user stays');
});

test('Signing out during a save shows a different warning than leaving the screen', async () => {
  const displayDirtyMessage = vi.fn((_: { message: VandrelMessage }) =>
    Promise.resolve({ value: 'LEAVE' }),
  );
  provide(INotificationService, { displayDirtyMessage } as never);
  const forms = new FormManager();
  const close = forms.registerGuard('contact', {
    isDirty: () => true,
    saving: () => new Promise(() => undefined),
    savesAlone: true,
  });
  for (const isPageLeft of [true, false]) {
    const end = forms.startLeave({ isPageLeft });
    await forms.mayLeave();
    end();
  }
  expect(displayDirtyMessage.mock.calls.map(([{ message }]) => message.text)).toEqual([
    'qel.core.saving.page',
    'qel.core.saving.text',
  ]);
  // The user has left the form while it was being saved. If they sign out now, they are asked
  // again.
  close();
  expect(forms.hasUnsavedWork).toBe(true);
});

test('An upload that continues without its screen only delays leaving the page', async () => {
  const forms = new FormManager();
  const upload = promiseWithResolvers();
  void forms.keepPageFor(upload.promise);
  await forms.mayLeave();
  expect(forms.hasUnsavedWork).toBe(true);
  forms.startLeave({ isPageLeft: true });
  const left = vi.fn();
  const leaving = forms.mayLeave().then(left);
  await delay(50);
  expect(left).not.toHaveBeenCalled();
  upload.resolve();
  await leaving;
  expect(forms.hasUnsavedWork).toBe(false);
});

test('A form with unsaved changes learns that the user was asked, and what the answer was', async () => {
  const forms = new FormManager(vi.fn(async () => true).mockResolvedValueOnce(false));
  const answers: string[] = [];
  const onLeaveQuestion = (answer: Promise<void>) =>
    void answer.then(
      () => answers.push('left'),
      () => answers.push('stayed'),
    );
  forms.registerGuard('posting', { isDirty: () => true, onLeaveQuestion });
  forms.registerGuard('clean', { isDirty: () => false, onLeaveQuestion });
  await expect(forms.mayLeave()).rejects.toThrow('The user stays');
  await forms.mayLeave();
  expect(answers).toEqual(['stayed', 'left']);
});

test('The general question covers all unsaved changes, but a custom one covers only its own form', async () => {
  const ask = vi.fn(async () => true);
  const forms = new FormManager(ask);
  for (const id of ['trip', 'layout', 'payee']) forms.registerGuard(id, { isDirty: () => true });
  forms.startLeave();
  await forms.dirtyPrompt(
    'trip',
    new VandrelMessage(undefined, 'Your trip is not submitted.', 'WARNING'),
  );
  await forms.dirtyPrompt('layout');
  await forms.mayLeave();
  expect(ask).toHaveBeenCalledTimes(2);
});
