import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { type Contact, findContacts, supportCardOf } from './contacts';

const specialist = 'qel.landing.contact.payrollSpecialist';
const retirement = 'help.contact.retirement';

test.each([
  [
    'admin',
    'A10071',
    undefined,
    [specialist, retirement],
    ['payrollspecialist', 'supportcontacts'],
  ],
  [
    'group',
    'A10120',
    undefined,
    ['qel.landing.contact.accountManager', retirement],
    ['payrollspecialist', 'supportcontacts'],
  ],
  ['admin', 'A10071', 'DASHBOARD_CPA', [retirement], ['supportcontacts']],
  [
    'advisor',
    'A10071',
    'DASHBOARD_CPA',
    ['qel.landing.contact.salesRepresentative', retirement],
    ['salesrepresentative', 'supportcontacts'],
  ],
  ['employee', 'A10071', undefined, [retirement], ['supportcontacts']],
])(
  'User %s of company %s gets the right support contacts in the application %s',
  async (username, caid, app, titles, asked) => {
    const { fetch, user } = signInToSandbox(username);
    const company = user.clients.find((client) => client.caid === caid)!;
    Object.assign(inject(GlobalStateService), {
      state: { clients: [company], app: app && { id: app } },
    });
    let found: readonly Contact[] = [];
    await findContacts(company, (contacts) => {
      found = contacts;
    });
    expect(found.map(({ title }) => title)).toEqual(titles);
    expect(
      fetch.mock.calls.map(([address]) => /helpcenter-rem\/(\w+)/.exec(`${address}`)?.[1]),
    ).toEqual(asked);
  },
);

test.each([
  [undefined, 'clientid=10071&hcmsgmt=SMALL_BUSINESS'],
  [404, 'clientid=10071'],
])(
  'The support contact is requested with the client’s market segment if it is known (%s)',
  async (status, query) => {
    const { fetch, user, conditions } = signInToSandbox('admin');
    if (status) conditions.add({ address: '/segment/hcm', status });
    expect(await supportCardOf(user.clients[0])).toMatchObject({ name: expect.any(String) });
    expect(`${fetch.mock.lastCall![0]}`.split('?')[1]).toBe(query);
  },
);
