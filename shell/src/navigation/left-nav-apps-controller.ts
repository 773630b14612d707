import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { sendEvent } from '@vandrel/framework/eventing';
import {
  type ApplicationInfo,
  type GlobalState,
  GlobalStateService,
  openApp,
  type StateNotice,
  workingCompany,
} from '@vandrel/framework/global-state';
import { hashQuery } from '@vandrel/framework/hash-query';
import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { observed } from '@vandrel/framework/observed';
import { pageVariables } from '@vandrel/framework/page';
import { SideNav } from '@vandrel/framework/panels';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';
import { reaction } from 'mobx';
import { currentAppDimension } from '../analytics/dimensions';
import { ShownState } from '../frame/shown-state';
import { caidsOf } from '../links/address';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { isDashboard } from '../state/app-definition';
import { findHomeDashboard } from '../state/definitions';
import { ApplicationMappingConstant, standsFor } from './application-mapping';
import { groupApplications, type LeftNavGroup, type LeftNavItem } from './groups';
import { LinkIconService } from './link-icon-service';

const logger = Logger.get('vandrel.app.landing.shared.leftNav');

/**
 * The kinds of applications that the navigation shows. A click on "NO_OP" is only reported to
 * analytics.
 */
const allowedLaunchTypes: readonly ApplicationInfo['launchType'][] = [
  'COMPONENT',
  'PAGE_TEMPLATE',
  'LEGACY',
  'NO_OP',
];
/** How long the panel takes to open or close, in milliseconds. */
const lockedStateDelay = 500;

const helpParameters = ({ linkId, linkContextId }: LeftNavItem) => ({
  bulldozer: linkId,
  bulldozerContext: { id: linkContextId },
});

/** Lists all applications and links for the user's company, and handles clicks on them. */
export class LeftNavAppsController {
  private readonly globalState = inject(GlobalStateService);
  private readonly shownState = inject(ShownState);
  private readonly links = inject(LinkIconService);
  private readonly sideNav = inject(SideNav);
  private readonly stage = inject(StageApplicationManagerService);
  groups: readonly LeftNavGroup[] = [];

  constructor() {
    observed(this);
  }

  connect() {
    // Updates the list when the permissions are loaded, because some links depend on them. The
    // applications are shown before that.
    void inject(ClientEntitlementsService)
      .waitForEntitlements()
      .then(
        () => this.updateApps(this.globalState.getState()),
        (error) => logger.warn('Failed to retrieve entitlements', error),
      );
    return [
      this.globalState.subscribe(this.onStateChanged),
      reaction(() => this.sideNav.isLockedOpen(), this.announceLockedOpenChanged),
    ];
  }

  isActive(item: LeftNavItem): boolean {
    return item.id !== undefined && standsFor(item.id, this.shownState.app?.id);
  }

  /**
   * Returns the URL for opening an entry in a new tab. It includes the companies, because the
   * current tab may change them. Staff search for a client in each tab.
   */
  addressOf(item: LeftNavItem): string {
    const clients = isStaff() ? undefined : caidsOf(this.globalState.getState());
    return hashQuery.addressOf({
      ...(item.type === 'helpcenter' ? helpParameters(item) : { app: item.id }),
      clients,
    });
  }

  appClicked(item: LeftNavItem) {
    const { id = '', type } = item;
    if (type === 'helpcenter') {
      hashQuery.replace(helpParameters(item));
      return;
    }
    const app = UserInfoHelper.helper.getApplicationInfoForApplicationId(id);
    if (!app) return;
    this.track(app);
    if (app.launchType !== 'NO_OP') {
      sendEvent('ApplicationIconController', 'VANDREL_GLOBAL_LEFT_NAV_APP_CLICK', { app });
      this.stage.cancelOpening(app);
      openApp(app.id);
    }
    if (!this.sideNav.isLockedOpen()) this.sideNav.close();
  }

  private onStateChanged(state: StateNotice) {
    // Closes the navigation, because it would cover the page that a link has opened.
    if (state.isChangedApp || state.isChangedClients) this.sideNav.close();
    this.updateApps(state);
  }

  /** Updates the list. If an error occurs, the previous list stays. */
  updateApps(state: GlobalState) {
    try {
      const { helper } = UserInfoHelper;
      const availableApps = this.globalState.getAvailable('app');
      const homeDashboard = availableApps.some(isDashboard) ? undefined : findHomeDashboard();
      // Adds the dashboard if the current mode has none, so that the user can return to it.
      const offeredApps = homeDashboard ? [homeDashboard, ...availableApps] : availableApps;
      const apps = offeredApps.filter(
        ({ id, launchType, isHidden }) =>
          !isHidden &&
          allowedLaunchTypes.includes(launchType) &&
          !Object.hasOwn(ApplicationMappingConstant.mappings, id),
      );
      const links = this.links.getLinks(
        state.mode === 'admin',
        state.clients[0]?.displayId ?? '',
        workingCompany(state)?.caid,
        helper,
      );
      this.groups = groupApplications(apps, links, helper);
      pageVariables
        .get<{ identify(guid: string): void }>('heap')
        ?.identify(helper.getUserInfo().guid);
    } catch (error) {
      logger.error('An error occurred while updating left nav apps on state change', error);
    }
  }

  private track(app: ApplicationInfo) {
    const label = app.trackingLabel || app.name;
    Tracker.events.fire('Left Navigation', {
      tags: ['icon'],
      label,
      category: app.name === 'Company Locations' ? 'Company' : label,
      dimension92: app.systemAppCode ?? app.id,
      ...currentAppDimension(),
    });
  }

  private announceLockedOpenChanged(newState: boolean) {
    setTimeout(() => {
      sendEvent(
        'vandrel.app.landing.shared.leftNav.LeftNavController',
        'VANDREL_GLOBAL_LEFT_LOCKED_STATE_TOGGLE',
        { newState },
      );
    }, lockedStateDelay);
  }
}
