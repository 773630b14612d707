import { CalendarDate } from '@vandrel/framework/calendar-date';
import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { fillRegistry } from '@vandrel/framework/page';
import { signIn } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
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
])('which service is asked where %s', async (_case, base, forStaff, forClients, asked) => {
  fillRegistry({
    urlPrefix: { nonCdn: { 'tovlik.company.remote.url': older, ...(base && { 'quon.company.remote.url': base }) } },
    featureSwitches: { COMPANY_VURUROZO_REPLACEMENT_INTERNAL_ACTIVE: forStaff, COMPANY_VURUROZO_REPLACEMENT_EXTERNAL_ACTIVE: forClients },
  });
  provide(LocaleService, { getLocaleId: () => 'en' } as LocaleService);
  const fetch = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => Response.json({ jobs: [] }));
  await companyService.jobs({ caid: 'A1' });
  expect(`${fetch.mock.calls[0]![0]}`).toBe(`${asked}/A1/jobs`);
  vi.restoreAllMocks();
  fillRegistry({});
});

test('a page in place of an answer is a failure: nothing has been saved', async () => {
  const { conditions, user } = signIn('admin');
  const { caid } = user.clients[0]!;
  conditions.add({ address: '/jobs', body: '<h1>Sign in</h1>' });
  await expect(companyService.saveJob({ caid }, { job: { segmentOne: '7700' } })).rejects.toThrow();
});

test('null rows and nulls in place of lists are left out; an answer may only say that it has worked', async () => {
  const { alter, conditions, user } = signIn('group');
  const { caid } = user.clients.find((client) => client.caid === 'A10140')!;
  conditions.add({ address: '/jobs', body: '', times: 1 });
  expect(await companyService.saveJob({ caid }, { job: { segmentOne: '7700' } })).toEqual({});
  alter('/jobs', (answer) => Object.assign(answer, { jobs: [null, answer.jobs[0]], taxLocals: null }));
  const { jobs, taxLocals } = await companyService.jobs({ caid });
  expect([jobs.length, jobs[0]!.startDate instanceof CalendarDate, taxLocals]).toEqual([1, true, undefined]);
});
