import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { type Contact, loadContacts, loadSupportCard } from './contacts';

const specialist = 'qel.landing.contact.payrollSpecialist';
const retirement = 'help.contact.retirement';

const dashboardForAccountants = 'DASHBOARD_CPA';

test.each([
  {
    username: 'admin',
    caid: 'A10071',
    titles: [specialist, retirement],
    requests: ['payrollspecialist', 'supportcontacts'],
  },
  {
    username: 'group',
    caid: 'A10120',
    titles: ['qel.landing.contact.accountManager', retirement],
    requests: ['payrollspecialist', 'supportcontacts'],
  },
  {
    username: 'admin',
    caid: 'A10071',
    app: dashboardForAccountants,
    titles: [retirement],
    requests: ['supportcontacts'],
  },
  {
    username: 'advisor',
    caid: 'A10071',
    app: dashboardForAccountants,
    titles: ['qel.landing.contact.salesRepresentative', retirement],
    requests: ['salesrepresentative', 'supportcontacts'],
  },
  { username: 'employee', caid: 'A10071', titles: [retirement], requests: ['supportcontacts'] },
])(
  'User $username of company $caid gets the right support contacts in the application $app',
  async ({ username, caid, app, titles, requests }) => {
    const { fetch, user } = signInToSandbox(username);
    const company = user.clients.find((client) => client.caid === caid)!;
    Object.assign(inject(GlobalStateService), {
      state: { clients: [company], app: app && { id: app } },
    });
    let contacts: readonly Contact[] = [];
    await loadContacts(company, (loaded) => {
      contacts = loaded;
    });
    expect(contacts.map(({ title }) => title)).toEqual(titles);
    const calls = fetch.mock.calls.map(
      ([address]) => /helpcenter-rem\/(\w+)/.exec(`${address}`)?.[1],
    );
    expect(calls).toEqual(requests);
  },
);

test.each([
  { isKnown: true, query: 'clientid=10071&hcmsgmt=SMALL_BUSINESS' },
  { isKnown: false, query: 'clientid=10071' },
])(
  'The support contact is requested with the client’s market segment if it is known ($isKnown)',
  async ({ isKnown, query }) => {
    const { fetch, user, conditions } = signInToSandbox('admin');
    if (!isKnown) conditions.add({ address: '/segment/hcm', status: 404 });
    expect(await loadSupportCard(user.clients[0])).toMatchObject({ name: expect.any(String) });
    expect(`${fetch.mock.lastCall![0]}`.split('?')[1]).toBe(query);
  },
);
