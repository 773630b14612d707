import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { dashboardAddress } from '@vandrel/framework/dashboard-address';
import { namedError } from '@vandrel/framework/errors';
import {
  type ApplicationInfo,
  GlobalStateService,
  type StateNotice,
  workingCompany,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { pageVariables } from '@vandrel/framework/page';
import { SideNav } from '@vandrel/framework/panels';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Tracker } from '@vandrel/framework/tracking';
import type { ComponentType } from 'react';
import { InternalClientService } from '../client-access/internal-client';
import { leaveTo } from '../session/leave-to';
import { showFetchFailure } from '../session/new-release';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { GlobalFrameService } from './global-frame-service';

/** Payroll applications with their own navigation. */
const KVX_APPS: readonly string[] = [
  'PAYROLL_REMEDIATION',
  'MissingPayrateRemediationApp',
  'OutstandingApprovalsRemediationApp',
  'MakeAPaymentApp',
];
const KVX_APPS_WITH_CLT_SELECTOR: readonly string[] = ['PAYROLL_REMEDIATION'];

/**
 * Dashboards that use the company from the header. For other applications, the registry sets
 * `globalClientSelector`.
 */
const COMPANY_SELECTOR_APPS: readonly string[] = [
  'DASHBOARD_ADM',
  'DASHBOARD_ADMINT',
  'DASHBOARD_EMP',
];

/**
 * The state of the frame around the application. The start-up steps fill it, and it is updated with
 * each change of the global state.
 */
export class GlobalFrameController {
  private readonly globalState = inject(GlobalStateService);
  user = {
    firstName: '',
    middleInitial: '',
    lastName: '',
    login: { lastLoginDate: null as Date | null },
  };
  isAdvisorUser = false;
  featureSwitches: Record<string, boolean> = {};
  userInfoLoaded = false;
  /** A page that replaces the application if the user has no company. */
  unlinkedPage: { view: ComponentType } | undefined = undefined;
  app: ApplicationInfo | undefined = undefined;
  userAccessibleClientCount = 0;
  isExternal = true;
  private caid: string | undefined = undefined;
  /**
   * True if the portal was opened from an email about a payroll with problems. All navigation is
   * then hidden.
   */
  readonly shouldHideForPayrollHealthView: boolean =
    pageVariables.get('isPayrollHealthView') === 'true';
  readonly toggleNavigation = inject(GlobalFrameService).buildDelayedToggler();
  private readonly drawing = promiseWithResolvers();
  /** Resolves when the frame is rendered and applications can be opened. */
  readonly drawn = this.drawing.promise;

  constructor() {
    observed(this);
  }

  connect() {
    this.drawing.resolve();
    return this.globalState.subscribe(this.toggleClientSearchIcon);
  }

  get isCovered() {
    const sideNav = inject(SideNav);
    return sideNav.isOpen() && !sideNav.isLockedOpen();
  }
  get displayClientSearchIcon() {
    return (
      !this.isExternal &&
      (this.app?.multiSelect === 'CLIENT_SEARCH' || this.app?.multiSelect === 'USER_SEARCH')
    );
  }
  get isCpaDashboardActive() {
    return this.app?.id === ApplicationConstants.DASHBOARD_CPA;
  }
  get isKVXApp() {
    return KVX_APPS.includes(this.app?.id ?? '');
  }
  get showKVXView() {
    return this.isKVXApp && !this.shouldHideForPayrollHealthView;
  }
  get showKVXClientSelector() {
    const hasSelector = KVX_APPS_WITH_CLT_SELECTOR.includes(this.app?.id ?? '');
    return (
      hasSelector && !this.shouldHideForPayrollHealthView && this.userAccessibleClientCount > 1
    );
  }
  get showCompanySelector() {
    if (this.showKVXClientSelector) return true;
    const usesCompany =
      COMPANY_SELECTOR_APPS.includes(this.app?.id ?? '') || Boolean(this.app?.globalClientSelector);
    return usesCompany && !this.shouldHideForPayrollHealthView && !this.showKVXView;
  }
  get hideLeftNav() {
    return this.isCpaDashboardActive || this.shouldHideForPayrollHealthView || this.showKVXView;
  }

  set<K extends 'user' | 'isAdvisorUser' | 'featureSwitches' | 'userInfoLoaded' | 'unlinkedPage'>(
    field: K,
    value: this[K],
  ) {
    Object.assign(this, { [field]: value });
  }

  /** Updates everything in the frame that depends on the current application. */
  toggleClientSearchIcon(state: StateNotice) {
    this.app = state.app;
    this.userAccessibleClientCount = this.globalState.getAvailable('clients').length;
    this.userInfoLoaded = true;
    this.isExternal = !isStaff();
    const { classList } = document.body;
    classList.add('user-info-loaded');
    classList.toggle('hide-left-nav', this.hideLeftNav);
    classList.toggle('kvx-view', this.showKVXView);
    classList.toggle('kvx-app-view', this.isKVXApp);
    const caid = workingCompany(state)?.caid;
    if (state.isChangedApp || caid !== this.caid)
      document.getElementById('appContainer')?.scrollTo({ top: 0 });
    this.caid = caid;
  }

  async goBacktoClassic() {
    try {
      const { askToLeaveForClassic } = await import('../classic/classic-notice');
      await askToLeaveForClassic();
    } catch (error) {
      await showFetchFailure(error);
    }
  }

  clientSearchClicked() {
    return inject(InternalClientService).selectClient();
  }

  async returnToDefaultApp() {
    try {
      inject(StageApplicationManagerService).cancelOpening();
      if (this.shouldHideForPayrollHealthView) await this.leavePayrollHealthView();
      else await this.globalState.returnToDefaultApp();
    } catch (cause) {
      Tracker.errors.log(
        namedError('NavigationError', 'Failed to return to default dashboard.', {
          cause,
          severity: 'NONE',
        }),
      );
    }
  }

  /** Leaves the page without navigation, because the dashboard would have none there. */
  private leavePayrollHealthView(): Promise<void> {
    const apps = this.globalState.getAvailable('app').map(({ id }) => id);
    return leaveTo(dashboardAddress(location, new Set(apps)));
  }
}
