import { pending } from '@vandrel/core/pending';
import { expect, test, vi } from 'vitest';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { addLater, addManifests, allManifests, findScreen, page, seekScreen } from './manifests';

const screen = page(async () => () => null);
const open = (id: string) => findScreen('applications', id)!.load();

test('a screen has its application’s texts in hand, in the present language, and waits for nobody else’s', async () => {
  const late = pending<Record<string, string>>();
  const english = pending<Record<string, string>>();
  addManifests(
    { texts: [() => late.promise], applications: { LATE: screen } },
    { texts: [() => Promise.reject(new Error('Offline'))], applications: { BROKEN: screen } },
    { texts: [(locale) => (locale === 'es' ? Promise.resolve({ hello: 'Hola' }) : english.promise)], applications: { GOOD: screen } },
  );
  const locale = inject(LocaleService);
  void open('LATE');
  await expect(open('BROKEN')).rejects.toThrow('Offline');
  const good = open('GOOD');
  locale.setLocaleId('es');
  english.resolve({ hello: 'Hello' });
  await good;
  expect(locale.text('hello')).toBe('Hola');
  locale.setLocaleId('en');
});

test('an application that is not known yet is found once its manifest has come, also after that was lost', async () => {
  const fetch = vi.fn(async () => addManifests({ applications: { LATER: screen } }));
  fetch.mockRejectedValueOnce(new Error('Offline'));
  addLater(fetch);
  addManifests({ applications: { FIRST: screen } });
  expect(await seekScreen('applications', 'FIRST')).toBeDefined();
  expect(fetch).not.toHaveBeenCalled();
  await expect(seekScreen('applications', 'LATER')).rejects.toThrow('Offline');
  const [found, nothing] = await Promise.all([seekScreen('applications', 'LATER'), seekScreen('applications', 'NONE'), allManifests()]);
  expect(found?.kind).toBe('page');
  expect(nothing).toBeUndefined();
  expect(fetch.mock.calls).toHaveLength(2);
});
