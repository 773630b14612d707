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
