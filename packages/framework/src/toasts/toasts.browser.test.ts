import { expect, test, vi } from 'vitest';
import { broadcast } from '../eventing/eventing';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { ToastFactory } from './toasts';

test('A toast shows a translated or plain text, even if other translations fail to load', async () => {
  const locale = inject(LocaleService);
  const toasts = inject(ToastFactory);
  const shown = () =>
    [...document.querySelectorAll('#toastbox zrt-toast')].map((toast) => toast.textContent);
  locale.addTranslationPath(async () => ({ 'time.saved': 'Time card saved' }));
  await toasts.showSimpleToast('time.saved', 'top center', 3000);
  locale.addTranslationPath(() => Promise.reject(new Error('Offline')));
  await toasts.showSimpleToast('Import <i>complete</i>');
  await expect.poll(shown).toEqual(['Time card saved', 'Import <i>complete</i>']);
});

test('A toast for a user who has signed out isn’t shown to the next user', async () => {
  const toasts = new ToastFactory();
  const news = toasts.showSimpleToast('Ann is working on the bakery, too');
  broadcast('VANDREL_USER_LEFT');
  await news;
  expect(document.body.textContent).not.toContain('bakery');
});

test('Opening a screen hides earlier toasts, but keeps the latest one', async () => {
  const toasts = new ToastFactory();
  await toasts.showSimpleToast('Ann’s request is approved');
  const later = performance.now() + 2000;
  vi.spyOn(performance, 'now').mockReturnValue(later);
  await toasts.showSimpleToast('Ben’s request is open');
  const shown = () => document.body.textContent;
  await expect.poll(shown).toMatch(/Ann.*Ben/);
  toasts.hideEarlier();
  await expect.poll(shown).not.toContain('Ann');
  expect(shown()).toContain('Ben');
});
