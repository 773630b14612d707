import { DeviceProfile } from '@vandrel/framework/device';
import type {
  ApplicationInfo,
  ClientSelectionItem,
  GlobalState,
  StateKeyDefinition,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { refuseUnavailable } from '@vandrel/framework/manifests';
import { isStaff } from '@vandrel/framework/runtime-config';
import { UserInfoHelper, UserInfoService } from '@vandrel/framework/user';
import { isEqual, sortBy } from 'es-toolkit';
import { StageStore } from '../stage/stage-store';
import { passesFilter } from './filter';

/**
 * Returns whether both are the same application. It also counts as another one if the proposed
 * entry has new launch data.
 */
export function isSameLaunch(current?: ApplicationInfo, proposed?: ApplicationInfo): boolean {
  if (!current || !proposed) return current === proposed;
  if (current.id !== proposed.id) return false;
  return proposed.setupData === undefined || isEqual(current.setupData, proposed.setupData);
}

export const isAllowedOnDevice = ({ availableDevices = ['all'] }: ApplicationInfo) =>
  availableDevices.includes('all') || availableDevices.includes(DeviceProfile.getDeviceCategory());

/**
 * Returns whether staff must search for a client before the application opens. The search only
 * finds clients with this application, so its filter isn't checked before.
 */
const isSearchedFor = ({ multiSelect }: ApplicationInfo) =>
  (multiSelect === 'CLIENT_SEARCH' || multiSelect === 'USER_SEARCH') && isStaff();

/**
 * Returns whether the application is available for this company. Without an application, returns
 * whether any is.
 */
export function hasApplication(
  client: ClientSelectionItem,
  app: ApplicationInfo | undefined,
): boolean {
  const { helper } = UserInfoHelper;
  if (!app) return helper.canOpenIn(client);
  const isForClient = !app.filters || isSearchedFor(app) || passesFilter(app.filters, client);
  return isForClient && Object.hasOwn(helper.getApplicationsForClient(client), app.id);
}

/** The main dashboards. Users start on the first one that they have. */
export const homeDashboardIds = ['DASHBOARD_ADMINT', 'DASHBOARD_ADM', 'DASHBOARD_EMP'];
/** Returns whether the application is a dashboard, including the advisors' dashboard. */
export const isDashboard = (app: ApplicationInfo | undefined) =>
  app?.id.startsWith('DASHBOARD_') === true;

/** Defines the member `app` of the global state: the current application. */
export function appDefinition(): StateKeyDefinition<ApplicationInfo> {
  const users = inject(UserInfoService);
  const stage = inject(StageStore);
  let helper: UserInfoHelper;
  const available = (state: GlobalState): ApplicationInfo[] => {
    const allApps = helper.getApplicationsForClientsAndMode(state.clients, state.mode);
    const apps = Object.values(allApps).filter(
      (app) => isAllowedOnDevice(app) && app.launchType !== 'BASE' && isForSomeClient(app, state),
    );
    return sortBy(apps, [(app) => app.displaySequence ?? Number.POSITIVE_INFINITY]);
  };
  const isForSomeClient = (
    app: ApplicationInfo,
    { selectedInternalClient: selection, clients }: GlobalState,
  ) => {
    if (!app.filters || (!selection && isSearchedFor(app))) return true;
    const currentClients = selection?.selectedClients ?? clients;
    return currentClients.some((client) => passesFilter(app.filters, client));
  };

  return {
    key: 'app',
    // Never resolves if the user's data can't be loaded. The start-up reports that error.
    promise: users.getUserInfo().then(
      (user) => {
        helper = new UserInfoHelper(user);
      },
      () => new Promise<never>(() => undefined),
    ),
    available,
    formatter(value, state) {
      if (typeof value !== 'string') return value;
      const apps = available(state);
      return (
        apps.find((app) => app.id === value) ??
        apps.find((app) => app.systemAppCode === value) ??
        value
      );
    },
    validator: (state, value) =>
      value !== undefined &&
      available(state).some((app) => app.id === (value as ApplicationInfo).id),
    /** If an application is unavailable, the current one stays open. */
    refusal: (value) =>
      refuseUnavailable({
        app: typeof value === 'string' ? value : (value as ApplicationInfo | undefined)?.id,
      }),
    /**
     * Returns the application to open instead: the advisors' dashboard, or else the dashboard of
     * the current mode. If no application was requested, it can also be a dashboard of another
     * mode.
     */
    recovery(state, value) {
      const dashboardIds = helper.getUserInfo().financialAdvisor
        ? ['DASHBOARD_CPA', ...homeDashboardIds]
        : homeDashboardIds;
      const findDashboard = (apps: ApplicationInfo[]) =>
        dashboardIds.map((id) => apps.find((app) => app.id === id)).find(Boolean);
      const apps = available(state);
      const dashboard = findDashboard(apps);
      if (dashboard || value) return dashboard ?? apps[0];
      return findDashboard(available({ ...state, mode: undefined })) ?? apps[0];
    },
    isEqual: isSameLaunch,
    shouldExecuteHandlers({ current, proposed }, context) {
      if (!current.app || !proposed.app || stage.isVacant) return true;
      const appContext = (context as { appContext?: unknown } | null | undefined)?.appContext;
      const isDeepLink =
        typeof appContext === 'object' && appContext !== null && Object.keys(appContext).length > 0;
      return isDeepLink || current.app.id !== proposed.app.id;
    },
  };
}
