import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import type { GlobalStateService } from '@vandrel/framework/global-state';
import { provide } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { UserInfoHelper } from '@vandrel/framework/user';
import { quon } from '@vandrel/quon/quon';
import { delay } from 'es-toolkit';
import { beforeEach, expect, test } from 'vitest';
import { type PrimaryWorker, UserPrimaryWorkerService } from '../data/user-primary-worker';
import { signInTestUser, testApp, testCompany } from '../frame/fixture';
import { PreferredName } from './preferred-name';

const apps = [testApp('DASHBOARD_ADM')];
const storage = new LocalStorage();
const cached = (caid: string) => storage.get(`${caid}UserPreferredName`);

let state: GlobalStateService;
let names: PreferredName;
let answers: Record<string, ReturnType<typeof promiseWithResolvers<PrimaryWorker>>>;

const workerWith = (preferredFirstName?: string) => ({ demographic: { preferredFirstName } });
const settled = () => delay(0);

beforeEach(async () => {
  answers = {};
  state = await signInTestUser(apps, [testCompany('A', apps), testCompany('B', apps)]);
  const getUserPrimaryWorker = (caid: string) => {
    answers[caid] = promiseWithResolvers();
    return answers[caid].promise;
  };
  provide(UserPrimaryWorkerService, { getUserPrimaryWorker });
  names = new PreferredName(UserInfoHelper.helper.getUserInfo());
  const ends = names.connect();
  await expect.poll(() => answers['A']).toBeDefined();
  return () => {
    for (const end of ends) end();
  };
});

test('A preferred name that arrives late is stored for its company and not shown for another', async () => {
  await state.setState({ clients: ['B'] });
  answers['B']!.resolve(workerWith());
  answers['A']!.resolve(workerWith('Nonie'));
  await settled();
  expect(names.name).toBe('Nora Okafor');
  expect(names.initials).toBe('NO');
  expect(cached('A')).toEqual({ useCache: true, preferredFirstName: 'Nonie' });
  expect(cached('B')).toEqual({ useCache: true });
  await state.setState({ clients: ['A'] });
  expect(names.name).toBe('Nonie Okafor');
});

test('A failed request keeps known preferred names, and remembers if there is none', async () => {
  storage.set('BUserPreferredName', { useCache: true, preferredLastName: 'O.' });
  answers['A']!.reject(new Error('500'));
  await settled();
  expect(names.name).toBe('Nora Okafor');
  expect(cached('A')).toEqual({ useCache: false });
  await state.setState({ clients: ['B'] });
  answers['B']!.reject(new Error('500'));
  await settled();
  expect(names.name).toBe('Nora O.');
  expect(cached('B')).toEqual({ useCache: true, preferredLastName: 'O.' });
});

test.each([
  {
    whose: 'the user’s own',
    ssoGuid: 'g',
    partyName: { preferred: 'Norah' },
    name: 'Norah Okafor',
    savedName: { useCache: true, preferredFirstName: 'Norah' },
  },
  {
    whose: 'the user’s own, cleared',
    ssoGuid: 'g',
    partyName: {},
    name: 'Nora Okafor',
    savedName: { useCache: false },
  },
  {
    whose: 'somebody else’s',
    ssoGuid: 'x',
    partyName: { preferred: 'Cole' },
    name: 'Nonie Okafor',
    savedName: { useCache: true, preferredFirstName: 'Nonie' },
  },
])(
  'Saving a name in the people application updates the header only for that user: $whose',
  async ({ ssoGuid, partyName, name, savedName }) => {
    answers['A']!.resolve(workerWith('Nonie'));
    await settled();
    await quon.bus.fire('legacy-partyItem-event-bus-messages', {
      source: 'vandrel.app.party.views.personal.savePersonal.name',
      data: { userInfo: { ssoGuid }, workerInfo: { personal: { demographic: { partyName } } } },
    });
    expect(names.name).toEqual(name);
    expect(cached('A')).toEqual(savedName);
  },
);
