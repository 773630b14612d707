import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { expect, test, vi } from 'vitest';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import {
  addManifests,
  addManifestsLater,
  findOrFetchScreen,
  findScreen,
  lazyScreen,
  loadAllManifests,
} from './manifests';

const screen = lazyScreen(async () => () => null);
const open = (id: string) => findScreen('applications', id)!.load();

test('An application waits only for its own translations, in the current language', async () => {
  const late = promiseWithResolvers<Record<string, string>>();
  const english = promiseWithResolvers<Record<string, string>>();
  addManifests(
    { texts: [() => late.promise], applications: { LATE: screen } },
    { texts: [() => Promise.reject(new Error('Offline'))], applications: { BROKEN: screen } },
    {
      texts: [(locale) => (locale === 'es' ? Promise.resolve({ hello: 'Hola' }) : english.promise)],
      applications: { GOOD: screen },
    },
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

test('An application that isn’t known yet is found once its manifest has loaded, even after a failure', async () => {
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
