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
  {
    when: 'the newer one has no address',
    newerService: undefined,
    isOnForStaff: 'true',
    isOnForClients: 'true',
    called: older,
  },
  {
    when: 'a client uses it, and the newer one is on for clients',
    newerService: newer,
    isOnForStaff: 'false',
    isOnForClients: 'true',
    called: newer,
  },
  {
    when: 'a client uses it, and the newer one is only on for staff',
    newerService: newer,
    isOnForStaff: 'true',
    isOnForClients: 'false',
    called: older,
  },
  {
    when: 'staff use it, and the newer one is on for staff',
    newerService: internal,
    isOnForStaff: 'true',
    isOnForClients: 'false',
    called: internal,
  },
  {
    when: 'staff use it, and the newer one is only on for clients',
    newerService: internal,
    isOnForStaff: 'false',
    isOnForClients: 'true',
    called: older,
  },
])(
  'Calls the right version of the company service when $when',
  async ({ newerService, isOnForStaff, isOnForClients, called }) => {
    fillRegistry({
      urlPrefix: {
        nonCdn: {
          'tovlik.company.remote.url': older,
          ...(newerService && { 'quon.company.remote.url': newerService }),
        },
      },
      featureSwitches: {
        COMPANY_VURUROZO_REPLACEMENT_INTERNAL_ACTIVE: isOnForStaff,
        COMPANY_VURUROZO_REPLACEMENT_EXTERNAL_ACTIVE: isOnForClients,
      },
    });
    provide(LocaleService, { getLocaleId: () => 'en' });
    const fetch = vi
      .spyOn(globalThis, 'fetch')
      .mockImplementation(async () => Response.json({ jobs: [] }));
    await companyService.scanImport({ caid: 'A1' }, {} as never);
    expect(`${fetch.mock.calls[0]![0]}`).toBe(`${called}/A1/jobs/scan`);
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

const caid = 'A10071';
const companyName = async () => {
  const demographics = await companyProfile.demographics({ caid });
  return demographics.companyName;
};
const changedAddressIds = async () => {
  const deliveries = await companyProfile.changeDeliveries({ caid }, []);
  return deliveries.map(({ deliveryEntAcctAddrId }) => deliveryEntAcctAddrId);
};
const scannedJobs = async () => {
  const { status, jobs = [] } = await companyService.scanImport({ caid }, {} as never);
  return { status, jobCount: jobs.length };
};
const createdOverride = () =>
  companyService.createOverrides({ caid, packageid: '12' } as never, {} as never);

test.each([
  [
    '/clientdemographics',
    { clients: [{ legalName: 'Hearth' }], meta: { additionalData: { enterpriseOnly: true } } },
    companyName,
    'Hearth',
  ],
  ['/clientdemographics', { content: { companyName: 'Hearth' } }, companyName, 'Hearth'],
  ['/deliveryaddresses', { deliveryEntAcctAddrId: 7 }, changedAddressIds, ['7']],
  ['/deliveryaddresses', { content: [{ deliveryEntAcctAddrId: '7' }] }, changedAddressIds, ['7']],
  ['/deliveryaddresses', { status: 'OK' }, changedAddressIds, []],
  [
    '/jobs/scan',
    { status: 'WITH_ERRORS', data: { jobs: [{ line: 2 }], messages: [] } },
    scannedJobs,
    { status: 'WITH_ERRORS', jobCount: 1 },
  ],
  ['/overrides', '', createdOverride, undefined],
  ['/overrides', { content: null }, createdOverride, undefined],
])('Reads the response of %s: %j', async (address, body, read, expected) => {
  const { conditions } = signInToSandbox('admin');
  conditions.add({ address, status: 200, body });
  expect(await read()).toEqual(expected);
});
