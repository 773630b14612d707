import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { engageAddress, loadEngagement } from './engagement';

const bakery = 'A10071';
const caterer = 'A10088';
/** Employees of this company may open the product, too. */
const market = 'A10120';

test.each([
  { who: 'who may set it up', username: 'admin', caid: bakery, mode: 'admin', expected: 'Setup' },
  { who: 'who may not', username: 'cbennett', caid: bakery, mode: 'admin', expected: 'nothing' },
  {
    who: 'a company that has it',
    username: 'admin',
    caid: caterer,
    mode: 'admin',
    expected: 'Launch',
  },
  {
    who: 'the same for an administrator’s own account',
    username: 'admin',
    caid: caterer,
    mode: 'employee',
    expected: 'nothing',
  },
  {
    who: 'one whose employees have it',
    username: 'group',
    caid: market,
    mode: 'employee',
    expected: 'Launch',
  },
] as const)(
  'The engagement tile for $who shows: $expected',
  async ({ username, caid, mode, expected }) => {
    const { user, fetch } = signInToSandbox(username);
    const company = user.clients.find((one) => one.caid === caid)!;
    Object.assign(inject(GlobalStateService), { state: { clients: [company], mode } });
    expect(
      await loadEngagement(company).catch(({ severity }) => severity === 'NONE' && 'nothing'),
    ).toBe(expected);
    // For employees, the company's configuration decides alone, without a request.
    if (mode === 'employee') expect(fetch).not.toHaveBeenCalled();
  },
);

test('If the engagement service fails, the setup link still opens for the right company', async () => {
  const logError = vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const { user, conditions } = signInToSandbox('admin');
  const [company] = user.clients;
  Object.assign(inject(GlobalStateService), { state: { clients: [company], mode: 'admin' } });
  conditions.add({ address: '/engage-rem/', status: 500 });
  expect(await loadEngagement(company!)).toBe('Setup');
  expect(logError).toHaveBeenCalledOnce();
  expect(engageAddress('Setup', company!)).toMatch(/\?display-id=0071%204482$/);
});
