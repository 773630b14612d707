import { expect, test, vi } from 'vitest';
import { VandrelMessage } from '../messages/messages';
import { FormManager } from './forms';

test('work that is saved while the user is asked about it takes no other along', async () => {
  const unsaved = new Set(['drawer', 'page']);
  const ask = vi.fn(async () => unsaved.delete('drawer'));
  const forms = new FormManager(ask);
  for (const id of unsaved) forms.registerGuard(id, { isDirty: () => unsaved.has(id) });
  forms.startLeave();
  await forms.dirtyPrompt('drawer');
  await expect(forms.mayLeave()).rejects.toThrow('The user stays');
});

test('whose work the usual question is about hears of it, and of the answer', async () => {
  const forms = new FormManager(vi.fn(async () => true).mockResolvedValueOnce(false));
  const heard: string[] = [];
  const onAsked = (answer: Promise<void>) =>
    void answer.then(
      () => heard.push('left'),
      () => heard.push('stayed'),
    );
  forms.registerGuard('posting', { isDirty: () => true, onAsked });
  forms.registerGuard('clean', { isDirty: () => false, onAsked });
  await expect(forms.mayLeave()).rejects.toThrow('The user stays');
  await forms.mayLeave();
  expect(heard).toEqual(['stayed', 'left']);
});

test('the usual question is about all unsaved work, one in other words only about its own', async () => {
  const ask = vi.fn(async () => true);
  const forms = new FormManager(ask);
  for (const id of ['trip', 'layout', 'payee']) forms.registerGuard(id, { isDirty: () => true });
  forms.startLeave();
  await forms.dirtyPrompt('trip', new VandrelMessage(undefined, 'Your trip is not submitted.', 'WARNING'));
  await forms.dirtyPrompt('layout');
  await forms.mayLeave();
  expect(ask).toHaveBeenCalledTimes(2);
});
