import {
  type ApplicationInfo,
  type ClientSelectionItem,
  type GlobalState,
  GlobalStateService,
  type InternalClientSelection,
  type Mode,
  type StateKeyDefinition,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { isStaff } from '@vandrel/framework/runtime-config';
import { UserInfoHelper, UserInfoService } from '@vandrel/framework/user';
import { hasApplication, homeDashboardIds } from './app-definition';

const modes: readonly Mode[] = ['admin', 'employee', 'applications', 'support'];

const findApp = (app: ApplicationInfo | string): ApplicationInfo | undefined =>
  typeof app === 'string'
    ? UserInfoHelper.helper
        .getAllApplications()
        .find((one) => one.id === app || one.systemAppCode === app)
    : app;

export const findHomeDashboard = () =>
  homeDashboardIds.map(findApp).find((app) => app !== undefined);

/**
 * Returns whether there is a main dashboard in this state. Some modes only contain a few
 * applications that other modes also have.
 */
export const hasHomeDashboard = (state: GlobalState): boolean =>
  inject(GlobalStateService)
    .getAvailable('app', state)
    .some(({ id }) => homeDashboardIds.includes(id));

/**
 * Returns the mode for the companies. A user can be an administrator in one company and an employee
 * in another. The current mode is kept if it has a main dashboard.
 */
export const homeMode = (state: GlobalState): Mode | undefined =>
  [state.mode ?? 'admin', ...modes].find((mode) => hasHomeDashboard({ ...state, mode }));

/**
 * Defines the member `mode` of the global state. Modes without an application aren't available. If
 * only the application changes, the mode stays if possible. For staff, it becomes "applications" if
 * the application supports it, because they can only change client data in that mode.
 */
export function modeDefinition(): StateKeyDefinition<Mode> {
  const users = inject(UserInfoService);
  const available = (state: GlobalState) =>
    modes.filter(
      (mode) =>
        Object.keys(UserInfoHelper.helper.getApplicationsForClientsAndMode(state.clients, mode))
          .length > 0,
    );
  return {
    key: 'mode',
    promise: users.getUserInfo().catch(() => undefined),
    available,
    formatter: (value) => value,
    validator: (state, value) => available(state).includes(value as Mode),
    recovery: (state) => homeMode(state) ?? available(state)[0],
    implied(state, app) {
      const appModes = findApp(app)?.modes;
      if (isStaff() && appModes?.includes('applications')) return 'applications';
      const supportedModes = appModes ?? modes;
      if (state.mode && supportedModes.includes(state.mode)) return state.mode;
      return available(state).find((mode) => supportedModes.includes(mode));
    },
    isEqual: (current, proposed) => current === proposed,
    shouldExecuteHandlers: () => false,
  };
}

export const lastCompanyKey = 'vandrel.app.landing.lastCompany';
export const isMultiSelect = (app?: ApplicationInfo) => app?.multiSelect === 'MULTI_SELECT';

/** Returns the company to start with: the last one that the user has opened, or else the first. */
export function initialClients(storage = inject(LocalStorage)): ClientSelectionItem[] {
  const openClients = UserInfoHelper.helper.getOpenClients();
  const lastCaid = storage.get<string>(lastCompanyKey);
  const client = openClients.find(({ caid }) => caid === lastCaid) ?? openClients[0];
  return client ? [client] : [];
}

/**
 * Defines the member `clients` of the global state: the current companies. Most applications
 * support only one. Then it is the first company that has the application.
 */
export function clientsDefinition(): StateKeyDefinition {
  const users = inject(UserInfoService);
  const storage = inject(LocalStorage);
  const openClients = () => UserInfoHelper.helper.getOpenClients();
  const toClient = (client: ClientSelectionItem | string) => {
    if (typeof client !== 'string') return client;
    const found = openClients().find(
      (one) => one.caid === client || one.getUniqueIdentifier() === client,
    );
    return found ?? client;
  };
  return {
    key: 'clients',
    promise: users.getUserInfo().catch(() => undefined),
    available: openClients,
    formatter: (value) => (value as (ClientSelectionItem | string)[]).map(toClient),
    validator: (_state, value) => {
      const clients = value as ClientSelectionItem[];
      const open = new Set(openClients());
      return open.size === 0 || (clients.length > 0 && clients.every((client) => open.has(client)));
    },
    recovery: () => initialClients(storage),
    implied({ clients }, app) {
      const nextApp = findApp(app);
      if (isMultiSelect(nextApp) || clients.length < 2) return undefined;
      return [clients.find((client) => hasApplication(client, nextApp)) ?? clients[0]];
    },
    isEqual: (current, proposed) => joinedCaids(current) === joinedCaids(proposed),
    shouldExecuteHandlers: () => false,
  };
}

const joinedCaids = (clients: readonly ClientSelectionItem[] = []) =>
  clients.map((client) => client.caid).join();

/**
 * Defines the member `selectedInternalClient` of the global state: the clients that staff have
 * selected by the search. An application for one client keeps only the first.
 */
export const internalClientDefinition: StateKeyDefinition<InternalClientSelection> = {
  key: 'selectedInternalClient',
  promise: Promise.resolve(),
  available: (state) => (state.selectedInternalClient ? [state.selectedInternalClient] : []),
  formatter: (value) => value,
  validator: () => true,
  recovery: () => undefined,
  implied({ selectedInternalClient: selection }, app) {
    if (!selection || selection.selectedClients.length < 2 || isMultiSelect(findApp(app)))
      return undefined;
    return { ...selection, selectedClients: selection.selectedClients.slice(0, 1) };
  },
  isEqual: (current, proposed) =>
    joinedCaids(current?.selectedClients) === joinedCaids(proposed?.selectedClients),
  shouldExecuteHandlers: () => false,
};
