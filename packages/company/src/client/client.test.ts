import { CalendarDate } from '@vandrel/framework/calendar-date';
import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { fillRegistry } from '@vandrel/framework/page';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { companyProfile } from '../profile/profile';
import { companyService } from './client';

const older = 'https://older.example';
const newer = 'https://newer.example';
const internal = 'https://support.example';

test.each([
  ['the newer one is not there', undefined, 'true', 'true', older],
  ['it is switched on', newer, 'false', 'true', newer],
  ['it is switched off', newer, 'true', 'false', older],
  ['it is on for staff, who ask theirs', internal, 'true', 'false', internal],
  ['it is on for clients, and staff ask', internal, 'false', 'true', older],
])(
  'Calls the right version of the company service when %s',
  async (_case, base, forStaff, forClients, asked) => {
    fillRegistry({
      urlPrefix: {
        nonCdn: {
          'tovlik.company.remote.url': older,
          ...(base && { 'quon.company.remote.url': base }),
        },
      },
      featureSwitches: {
        COMPANY_VURUROZO_REPLACEMENT_INTERNAL_ACTIVE: forStaff,
        COMPANY_VURUROZO_REPLACEMENT_EXTERNAL_ACTIVE: forClients,
      },
    });
    provide(LocaleService, { getLocaleId: () => 'en' });
    const fetch = vi
      .spyOn(globalThis, 'fetch')
      .mockImplementation(async () => Response.json({ jobs: [] }));
    await companyService.scanImport({ caid: 'A1' }, {} as never);
    expect(`${fetch.mock.calls[0]![0]}`).toBe(`${asked}/A1/jobs/scan`);
    fillRegistry({});
  },
);

test('The first day of a job can be a text or a record', async () => {
  const { conditions, user } = signInToSandbox('admin');
  const { caid } = user.clients[0]!;
  const startDate = { ns: CalendarDate.ns, year: 2027, month: 1, date: 8 };
  conditions.add({
    address: '/jobs',
    body: { jobs: [{ startDate: '2027-01-08' }, { startDate }] },
  });
  const { jobs } = await companyService.jobs({ caid });
  expect(jobs.map((job) => job.startDate?.day)).toEqual(['2027-01-08', '2027-01-08']);
});

test('Saving a job fails if the response is an HTML page', async () => {
  const { conditions, user } = signInToSandbox('admin');
  const { caid } = user.clients[0]!;
  conditions.add({ address: '/jobs', body: '<h1>Sign in</h1>' });
  await expect(companyService.saveJob({ caid }, { job: { segmentOne: '7700' } })).rejects.toThrow();
});

test.each([
  [
    '/clientdemographics',
    { clients: [{ legalName: 'Hearth' }], meta: { additionalData: { enterpriseOnly: true } } },
    'Hearth',
  ],
  ['/clientdemographics', { content: { companyName: 'Hearth' } }, 'Hearth'],
  ['/deliveryaddresses', { deliveryEntAcctAddrId: 7 }, ['7']],
  ['/deliveryaddresses', { content: [{ deliveryEntAcctAddrId: '7' }] }, ['7']],
  ['/deliveryaddresses', { status: 'OK' }, []],
  [
    '/jobs/scan',
    { status: 'WITH_ERRORS', data: { jobs: [{ line: 2 }], messages: [] } },
    ['WITH_ERRORS', 1],
  ],
  ['/overrides', '', undefined],
  ['/overrides', { content: null }, undefined],
])('Reads the response of %s: %j', async (address, body, read) => {
  const { conditions } = signInToSandbox('admin');
  const caid = 'A10071';
  conditions.add({ address, status: 200, body });
  const calls: Record<string, () => Promise<unknown>> = {
    '/clientdemographics': async () => (await companyProfile.demographics({ caid })).companyName,
    '/deliveryaddresses': async () => {
      const deliveries = await companyProfile.changeDeliveries({ caid }, []);
      return deliveries.map((one) => one.deliveryEntAcctAddrId);
    },
    '/jobs/scan': async () => {
      const { status, jobs = [] } = await companyService.scanImport({ caid }, {} as never);
      return [status, jobs.length];
    },
    '/overrides': () =>
      companyService.createOverrides({ caid, packageid: '12' } as never, {} as never),
  };
  expect(await calls[address]!()).toEqual(read);
});
