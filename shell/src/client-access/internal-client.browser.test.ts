import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { UserInfoHelper } from '@vandrel/framework/user';
import { expect, test } from 'vitest';
import { InternalClientService } from './internal-client';

const foundClient = (clientNumber: string) => ({
  clientNumber,
  platformGroup: {
    displayId: clientNumber,
    displayName: clientNumber,
    configurations: [],
    securityRoles: [],
    clientPlatforms: [],
  },
  v1enabled: true,
  v2enabled: true,
});

test('A client opens only by its complete number, however it is written', async () => {
  const payroll = {
    id: 'PAYROLL',
    name: 'Payroll',
    launchType: 'LEGACY',
    availableDevices: ['all'],
  };
  UserInfoHelper.helper = new UserInfoHelper({
    clients: [],
    applications: { PAYROLL: payroll },
  } as never);
  const service = new InternalClientService(
    async () =>
      ({ data: { clientList: [foundClient('1071 4482'), foundClient('0071 448')] } }) as never,
  );
  const openedSelection = () => inject(GlobalStateService).getState().selectedInternalClient;
  await expect(service.openClient('71448', 'PAYROLL', 'Status')).rejects.toThrow();
  expect(openedSelection()).toBeUndefined();
  await service.openClient('0071448', 'PAYROLL', 'Status');
  expect(openedSelection()).toMatchObject({
    selectedClients: [{ displayId: '0071 448' }],
    version: 'V2',
  });
});
