import { expect, test, vi } from 'vitest';
import { GlobalStateService } from '../global-state/global-state';
import { inject } from '../injector/injector';
import { UserInfoHelper, UserInfoService } from './user';

test('The user is loaded once, and again only after a failure', async () => {
  const data = { ns: 'UserInfo', attrs: [{ name: 'guid', value: 'G1' }] };
  const request = vi
    .fn(async () => ({ status: 200, data, metadata: {} }))
    .mockRejectedValueOnce(new Error('Offline'));
  const users = new UserInfoService(request);
  await expect(users.getUserInfo()).rejects.toThrow('Offline');
  const [user, same] = await Promise.all([users.getUserInfo(), users.getUserInfo()]);
  expect(user).toMatchObject({ guid: 'G1', clients: [], applications: {} });
  expect(same).toEqual(user);
  expect(request.mock.calls).toHaveLength(2);
});

test('Invalid companies and applications are ignored, but a response without a user is an error', async () => {
  const attrs: unknown[] = [{ name: 'guid', value: 'G1' }, null];
  const request = vi.fn(async () => ({
    status: 200,
    data: { ns: 'UserInfo', attrs },
    metadata: {},
  }));
  const second = {
    displayId: '2',
    clientPlatforms: [{ platform: 'CA', applicationInfoInstances: [null] }],
    securityRoles: null,
  };
  attrs.push({ name: 'clients', value: [null, { displayId: '1' }, second] });
  attrs.push({ name: 'applications', value: [{ id: 'PAY', availableDevices: null }, null] });
  const { clients, applications } = await new UserInfoService(request).getUserInfo();
  const company = {
    displayId: '2',
    clientPlatforms: [{ platform: 'CA', applicationInfoInstances: [] }],
    configurations: [],
  };
  expect(clients.map((one) => one.getClientPlatformGroup())).toEqual([company]);
  expect(Object.keys(applications)).toEqual(['PAY']);
  attrs.shift();
  await expect(new UserInfoService(request).getUserInfo()).rejects.toThrow('could not be read');
});

test.each([
  [[{ id: 'PAY' }]],
  [[{ id: 1, applicationInfoId: 'PAY' }]],
  [{ id: 1, applicationInfoId: 'PAY' }],
])('A company’s applications are recognised in the format %j', async (applicationInfoInstances) => {
  const clients = [{ displayId: 1, clientPlatforms: { platform: 'CA', applicationInfoInstances } }];
  const data = { guid: 'G1', clients, applications: [{ id: 'PAY' }, { id: 'TIME' }] };
  const user = await new UserInfoService(async () => ({
    status: 200,
    data,
    metadata: {},
  })).getUserInfo();
  expect(Object.keys(new UserInfoHelper(user).getApplicationsForClient(user.clients[0]!))).toEqual([
    'PAY',
  ]);
});

const ids = ['DASHBOARD_ADM', 'DASHBOARD_EMP', 'TAHTML_EMP', 'HLP_CTR_ADM'];
/**
 * Returns a user with these applications in a company. The service only sends the required data.
 */
async function userWith(members: object, applications: object[] = ids.map((id) => ({ id }))) {
  const platform = { platform: 'CA', applicationInfoInstances: applications };
  const clients = [
    { displayId: '1', products: [{ productCode: 'TIME' }], clientPlatforms: [platform] },
  ];
  const data = { guid: 'G1', clients, applications, ...members };
  return new UserInfoService(async () => ({ status: 200, data, metadata: {} })).getUserInfo();
}

test.each([
  { accountType: 'EMPLOYEE', adminApps: [], employeeApps: ids },
  {
    accountType: 'ADMIN',
    adminApps: ['DASHBOARD_ADM', 'HLP_CTR_ADM'],
    employeeApps: ['DASHBOARD_EMP', 'TAHTML_EMP', 'HLP_CTR_ADM'],
  },
])(
  'Applications without a mode are assigned by the account type $accountType',
  async ({ accountType, adminApps, employeeApps }) => {
    const user = await userWith({ accountType });
    const helper = new UserInfoHelper(user);
    const open = (['admin', 'employee'] as const).map((mode) =>
      Object.keys(helper.getApplicationsForClientsAndMode(user.clients, mode)),
    );
    expect(open).toEqual([adminApps, employeeApps]);
    expect(helper.clientHasProduct('1', 'TIME')).toBe(true);
  },
);

test('Internal staff see a client’s products only after they have selected the client', async () => {
  const { clients: selectedClients } = await userWith({});
  const helper = new UserInfoHelper({ ...(await userWith({})), clients: [] });
  expect(helper.clientHasProduct('1', 'TIME')).toBe(false);
  await inject(GlobalStateService).setState({
    selectedInternalClient: { selectedClients, version: '', advSecVersion: '' },
  });
  expect(helper.clientHasProduct('1', 'TIME')).toBe(true);
});

test('An application with only an id can be shown and opened, and values of the service are kept', async () => {
  const { applications } = await userWith({}, [
    { id: 'HRO_ADM' },
    { id: 'PAYROLL_HTML', name: 'Nómina', icon: 'taxes', launchType: 'SUBAPP' },
    { id: 'OLD', launchType: 'IFRAME', url: '/old' },
  ]);
  expect(applications).toMatchObject({
    HRO_ADM: { name: 'HRO_ADM', launchType: 'PAGE_TEMPLATE' },
    PAYROLL_HTML: { name: 'Nómina', icon: 'taxes', launchType: 'PAGE_TEMPLATE' },
    OLD: { name: 'OLD', launchType: 'LEGACY' },
  });
});
