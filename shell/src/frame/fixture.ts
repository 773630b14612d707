import {
  type ApplicationInfo,
  type ClientPlatformGroup,
  ClientSelectionItem,
  GlobalStateService,
} from '@vandrel/framework/global-state';
import { inject, provide } from '@vandrel/framework/injector';
import { fillRegistry } from '@vandrel/framework/page';
import { type UserInfo, UserInfoHelper, UserInfoService } from '@vandrel/framework/user';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { appDefinition } from '../state/app-definition';
import { clientsDefinition, internalClientDefinition, modeDefinition } from '../state/definitions';

export const testApp = (id: string, overrides: Partial<ApplicationInfo> = {}): ApplicationInfo => ({
  id,
  name: id,
  launchType: 'COMPONENT',
  availableDevices: ['all'],
  modes: ['admin'],
  groupCode: 1,
  ...overrides,
});

/** Creates a company with payroll and the given applications. */
export const testCompany = (
  caid: string,
  apps: readonly ApplicationInfo[],
  overrides: Partial<ClientPlatformGroup> = {},
) =>
  new ClientSelectionItem({
    displayId: caid,
    displayName: `Company ${caid}`,
    configurations: [],
    securityRoles: [],
    clientPlatforms: [
      { platform: 'QEL-SSO', caid, clientId: caid, applicationInfoInstances: [...apps] },
      { platform: 'CA', caid, clientId: caid },
    ],
    ...overrides,
  });

/** Creates the state that the frame has after start-up. No application is open yet. */
export async function signInTestUser(
  apps: readonly ApplicationInfo[],
  clients: ClientSelectionItem[],
  overrides: Partial<UserInfo> = {},
) {
  fillRegistry({});
  const user: UserInfo = {
    guid: 'g',
    username: 'nora',
    firstName: 'Nora',
    lastName: 'Okafor',
    accountType: 'ADMIN',
    lastLogin: 0,
    clients,
    applications: Object.fromEntries(apps.map((one) => [one.id, one])),
    ...overrides,
  };
  provide(UserInfoService, { getUserInfo: async () => user });
  provide(StageApplicationManagerService, { cancelOpening: () => undefined });
  UserInfoHelper.helper = new UserInfoHelper(user);
  const state = inject(GlobalStateService);
  for (const definition of [
    internalClientDefinition,
    clientsDefinition(),
    modeDefinition(),
    appDefinition(),
  ]) {
    state.registerStateKeyDefinition(definition);
  }
  await state.setState({});
  return state;
}
