import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { dashboardAddress } from '@vandrel/framework/dashboard-address';
import { namedError } from '@vandrel/framework/errors';
import { type ApplicationInfo, GlobalStateService, type StateNotice, workingCompany } from '@vandrel/framework/global-state';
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

/** Payroll's own flows bring their navigation with them. */
const KVX_APPS: readonly string[] = [
  'PAYROLL_REMEDIATION',
  'MissingPayrateRemediationApp',
  'OutstandingApprovalsRemediationApp',
  'MakeAPaymentApp',
];
const KVX_APPS_WITH_CLT_SELECTOR: readonly string[] = ['PAYROLL_REMEDIATION'];

/** They follow the company in the header; the registry says so of all others by `globalClientSelector`. */
const COMPANY_SELECTOR_APPS: readonly string[] = ['DASHBOARD_ADM', 'DASHBOARD_ADMINT', 'DASHBOARD_EMP'];

/** What the frame around the stage shows. The start-up steps fill it, and every change of the global state refreshes it. */
export class GlobalFrameController {
  private readonly globalState = inject(GlobalStateService);
  user = { firstName: '', middleInitial: '', lastName: '', login: { lastLoginDate: null as Date | null } };
  isAdvisorUser = false;
  featureSwitches: Record<string, boolean> = {};
  userInfoLoaded = false;
  /** In place of the stage, for a user who has nothing that could stand there. */
  unlinkedPage: { view: ComponentType } | undefined = undefined;
  app: ApplicationInfo | undefined = undefined;
  userAccessibleClientCount = 0;
  isExternal = true;
  private company: string | undefined = undefined;
  /** Opened from a mail about a payroll that has issues: nothing is to lead away from them. */
  readonly shouldHideForPayrollHealthView: boolean = pageVariables.get('isPayrollHealthView') === 'true';
  readonly toggleNavigation = inject(GlobalFrameService).buildDelayedToggler();
  private readonly drawing = promiseWithResolvers();
  /** Settles once there is a stage to open applications on. */
  readonly drawn = this.drawing.promise;

  constructor() {
    observed(this);
  }

  connect() {
    this.drawing.resolve();
    return this.globalState.subscribe(this.toggleClientSearchIcon);
  }

  /** The navigation is open, and lies over the page. */
  get isCovered() {
    const sideNav = inject(SideNav);
    return sideNav.isOpen() && !sideNav.isLockedOpen();
  }
  get displayClientSearchIcon() {
    return !this.isExternal && (this.app?.multiSelect === 'CLIENT_SEARCH' || this.app?.multiSelect === 'USER_SEARCH');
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
    return hasSelector && !this.shouldHideForPayrollHealthView && this.userAccessibleClientCount > 1;
  }
  get showCompanySelector() {
    const follows = COMPANY_SELECTOR_APPS.includes(this.app?.id ?? '') || Boolean(this.app?.globalClientSelector);
    return (follows && !this.shouldHideForPayrollHealthView && !this.showKVXView) || this.showKVXClientSelector;
  }
  get hideLeftNav() {
    return this.isCpaDashboardActive || this.shouldHideForPayrollHealthView || this.showKVXView;
  }

  set<K extends 'user' | 'isAdvisorUser' | 'featureSwitches' | 'userInfoLoaded' | 'unlinkedPage'>(field: K, value: this[K]) {
    Object.assign(this, { [field]: value });
  }

  /** Everything that the frame shows or hides for the application that is on the stage now. */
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
    const company = workingCompany(state)?.caid;
    // Whatever comes is read from its beginning.
    if (state.isChangedApp || company !== this.company) document.getElementById('appContainer')?.scrollTo({ top: 0 });
    this.company = company;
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
      inject(StageApplicationManagerService).giveWay();
      if (this.shouldHideForPayrollHealthView) await this.leavePayrollHealthView();
      else await this.globalState.returnToDefaultApp();
    } catch (cause) {
      Tracker.errors.log(namedError('NavigationError', 'Failed to return to default dashboard.', { cause, severity: 'NONE' }));
    }
  }

  /** Within it, the dashboard would have no navigation. */
  private leavePayrollHealthView(): Promise<void> {
    const apps = this.globalState.getAvailable('app').map(({ id }) => id);
    return leaveTo(dashboardAddress(location, new Set(apps)));
  }
}
