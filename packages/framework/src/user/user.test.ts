import { expect, test, vi } from 'vitest';
import { UserInfoHelper, UserInfoService } from './user';

test('the user is asked for once, and again only after a failure', async () => {
  const data = { ns: 'UserInfo', attrs: [{ name: 'guid', value: 'G1' }] };
  const request = vi.fn(async () => ({ status: 200, data, metadata: {} })).mockRejectedValueOnce(new Error('Offline'));
  const users = new UserInfoService(request);
  await expect(users.getUserInfo()).rejects.toThrow('Offline');
  const [user, same] = await Promise.all([users.getUserInfo(), users.getUserInfo()]);
  expect(user).toMatchObject({ guid: 'G1', clients: [], applications: {} });
  expect([same, request.mock.calls.length]).toEqual([user, 2]);
});

test('odd records among the user’s companies and applications keep nobody out; without the user there is none', async () => {
  const attrs: unknown[] = [{ name: 'guid', value: 'G1' }, null];
  const request = vi.fn(async () => ({ status: 200, data: { ns: 'UserInfo', attrs }, metadata: {} }));
  const second = { displayId: '2', clientPlatforms: [{ platform: 'CA', applicationInfoInstances: [null] }], securityRoles: null };
  attrs.push({ name: 'clients', value: [null, { displayId: '1' }, second] });
  attrs.push({ name: 'applications', value: [{ id: 'PAY', availableDevices: null }, null] });
  const { clients, applications } = await new UserInfoService(request).getUserInfo();
  const company = { displayId: '2', clientPlatforms: [{ platform: 'CA', applicationInfoInstances: [] }], configurations: [] };
  expect([clients.map((one) => one.getClientPlatformGroup()), applications]).toEqual([[company], { PAY: { id: 'PAY' } }]);
  attrs.shift();
  await expect(new UserInfoService(request).getUserInfo()).rejects.toThrow('could not be read');
});

test.each([[[{ id: 'PAY' }]], [[{ id: 1, applicationInfoId: 'PAY' }]], [{ id: 1, applicationInfoId: 'PAY' }]])(
  'an application is open in a company that names it by %j',
  async (applicationInfoInstances) => {
    const clients = [{ displayId: 1, clientPlatforms: { platform: 'CA', applicationInfoInstances } }];
    const data = { guid: 'G1', clients, applications: [{ id: 'PAY' }, { id: 'TIME' }] };
    const user = await new UserInfoService(async () => ({ status: 200, data, metadata: {} })).getUserInfo();
    expect(new UserInfoHelper(user).getApplicationsForClient(user.clients[0]!)).toEqual({ PAY: { id: 'PAY' } });
  },
);

test('a service without modes lets no employee in as an administrator; what a company was sold may come as a list', async () => {
  const clients = [
    {
      displayId: '1',
      products: [{ productCode: 'TIME' }],
      clientPlatforms: [{ platform: 'CA', applicationInfoInstances: [{ id: 'CLOCK' }] }],
    },
  ];
  const data = { guid: 'G1', accountType: 'EMPLOYEE', clients, applications: [{ id: 'CLOCK' }] };
  const user = await new UserInfoService(async () => ({ status: 200, data, metadata: {} })).getUserInfo();
  const helper = new UserInfoHelper(user);
  const open = (['admin', 'employee'] as const).map((mode) => Object.keys(helper.getApplicationsForClientsAndMode(user.clients, mode)));
  expect([open, helper.clientHasProduct('1', 'TIME')]).toEqual([[[], ['CLOCK']], true]);
});
