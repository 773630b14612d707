import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { expect, test, vi } from 'vitest';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { addManifests, addManifestsLater, findOrFetchScreen, findScreen, lazyScreen, loadAllManifests } from './manifests';

const screen = lazyScreen(async () => () => null);
const open = (id: string) => findScreen('applications', id)!.load();

test('a screen has its application’s texts in hand, in the present language, and waits for nobody else’s', async () => {
  const late = promiseWithResolvers<Record<string, string>>();
  const english = promiseWithResolvers<Record<string, string>>();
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
  addManifestsLater(fetch);
  addManifests({ applications: { FIRST: screen } });
  expect(await findOrFetchScreen('applications', 'FIRST')).toBeDefined();
  expect(fetch).not.toHaveBeenCalled();
  await expect(findOrFetchScreen('applications', 'LATER')).rejects.toThrow('Offline');
  const [found, nothing] = await Promise.all([
    findOrFetchScreen('applications', 'LATER'),
    findOrFetchScreen('applications', 'NONE'),
    loadAllManifests(),
  ]);
  expect(found?.kind).toBe('page');
  expect(nothing).toBeUndefined();
  expect(fetch.mock.calls).toHaveLength(2);
});
