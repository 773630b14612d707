import { dashboardAddress } from '@vandrel/framework/dashboard-address';
import { DrawerManager } from '@vandrel/framework/drawers';
import { onEvent, sendEvent, topics } from '@vandrel/framework/eventing';
import {
  type GlobalState,
  GlobalStateService,
  type Mode,
  openApp,
  type StateProposal,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { nativeBridge } from '@vandrel/framework/native-bridge';
import { observed } from '@vandrel/framework/observed';
import { pageVariables } from '@vandrel/framework/page';
import { PluginManager } from '@vandrel/framework/plugins';
import { isStaff } from '@vandrel/framework/runtime-config';
import { BetaEligibilitySwitchService } from '@vandrel/framework/switches';
import { Tracker } from '@vandrel/framework/tracking';
import { type UserInfo, UserInfoHelper, userInfo } from '@vandrel/framework/user';
import { currentAppDimension } from '../analytics/dimensions';
import { BetaEligHelperService } from '../data/beta-eligibility';
import { leaveTo } from '../session/leave-to';
import { StageApplicationManagerService } from '../stage/stage-application-manager';
import { hasHomeDashboard } from '../state/definitions';
import { CompanyUsers } from './company-users';
import { PreferredName } from './preferred-name';

const settingsDrawer = 'vandrel.app.drawer.globalSettingsDrawer';
const loggedInUsersDrawer = 'vandrel.app.drawer.loggedInUsers';

const modeLabels: Record<Mode, string> = {
  employee: 'Personal Account',
  admin: 'Administrator Account',
  support: 'Support Account',
  applications: 'Client Account',
};

export class UserInfoIconController {
  private readonly globalState = inject(GlobalStateService);
  private readonly drawers = inject(DrawerManager);
  user: UserInfo | undefined = undefined;
  image: string | undefined = undefined;
  names: PreferredName | undefined = undefined;
  /**
   * What the menu offers: `prefs` is where the preferences open, and `modes` whether the user can
   * switch the mode. `belmor` is true if the portal is embedded in the partner's site.
   */
  access: { belmor: boolean; prefs: 'none' | 'app' | 'drawer'; modes: boolean } = {
    belmor: false,
    prefs: 'none',
    modes: false,
  };
  modes: { current?: Mode; next?: Mode } = {};
  hasPersonalAccessBetaEligibility = false;
  private hasBiometrics = false;
  readonly isPayrollHealthView = pageVariables.get('isPayrollHealthView') === 'true';
  /** The ids of the applications that the user can open now. */
  private availableAppIds: ReadonlySet<string> = new Set();

  constructor(readonly companyUsers = new CompanyUsers()) {
    observed(this);
  }

  connect() {
    const user = userInfo();
    const names = new PreferredName(user);
    const cleanups = [
      ...names.connect(),
      this.globalState.subscribe(this.onStateChange),
      ...this.companyUsers.connect(),
      onEvent<{ guid?: string }>('user-image-guid-set', ({ guid }) => this.showImage(guid)),
      onEvent<{ key: string; id?: string }>(topics.QEL_AVATAR_CHANGE, ({ key, id }) => {
        if (id && key === this.user?.guid) this.showImage(id);
      }),
    ];
    void this.userInfoLoaded(user, names);
    sendEvent('userInfoIconController', 'user-image-guid-get');
    if (nativeBridge()) void this.loadHasBiometrics();
    return cleanups;
  }

  getModeLabel(): string {
    return this.modes.next ? modeLabels[this.modes.next] : 'Unknown';
  }

  /**
   * Returns a function that opens the user's preferences, in an application or in our own drawer.
   * Returns undefined if there are none.
   */
  get openPreferences(): (() => void) | undefined {
    if (this.user?.financialAdvisor && this.availableAppIds.has('UserPreferencesApp'))
      return this.openUserPrefsAppForAdvisor;
    if (this.access.prefs === 'app' && this.availableAppIds.has(this.userPrefsApp))
      return this.openUserPrefsApp;
    // The drawer contains the language, which administrators can't choose, and the setting for
    // fingerprint or face recognition on phones.
    const hasLanguage = this.access.prefs === 'drawer' && !UserInfoHelper.helper.getHasAdmin();
    return hasLanguage || this.hasBiometrics ? this.openSettingsDrawer : undefined;
  }
  get canOpenEmployeeAccess(): boolean {
    return UserInfoHelper.helper.getApplicationInfoForApplicationId('EMP_ACCESS_ADV') !== undefined;
  }
  get canOpenCompanyVerification(): boolean {
    return (
      this.hasPersonalAccessBetaEligibility && this.availableAppIds.has(this.companyVerificationApp)
    );
  }

  switchMode() {
    const { next } = this.modes;
    if (!next) return;
    this.track(`Switch to ${this.getModeLabel()}`);
    this.change({ mode: next });
  }
  appClicked() {
    const app = UserInfoHelper.helper.getApplicationInfoForApplicationId('EMP_ACCESS_ADV');
    if (!app || app.launchType === 'NO_OP') return;
    sendEvent('ApplicationIconController', 'VANDREL_GLOBAL_LEFT_NAV_APP_CLICK', { app });
    this.change({ app: 'EMP_ACCESS_ADV' });
  }
  openSettingsDrawer() {
    this.track('User Preferences');
    this.drawers.openDrawer(settingsDrawer, 'appDrawer').catch(() => undefined);
  }
  openUserPrefsApp() {
    this.track('User Preferences');
    this.change({ app: this.userPrefsApp });
  }
  openUserPrefsAppForAdvisor() {
    this.track('User Preferences');
    this.change({ app: 'UserPreferencesApp' });
  }
  openCompanyVerificationApp() {
    this.track('Company verification');
    this.change({ app: this.companyVerificationApp });
  }
  openLoggedInUsers() {
    const { drawerContext } = this.companyUsers;
    if (drawerContext)
      this.drawers
        .openDrawer(loggedInUsersDrawer, 'appDrawer', drawerContext)
        .catch(() => undefined);
  }
  /** Leaves the payroll health view, which is a separate page, and opens the dashboard. */
  goToDashboard() {
    Tracker.events.fire('Sub-Navigation', {
      category: 'User',
      label: 'Go To Dashboard',
      ...currentAppDimension(),
    });
    void leaveTo(dashboardAddress(location, this.availableAppIds));
  }

  private get userPrefsApp(): string {
    return `USRPREFS_${this.modes.current?.slice(0, 3).toUpperCase()}`;
  }
  private get companyVerificationApp(): string {
    const mode = this.modes.current ?? '';
    return `CompanyVerification${mode.charAt(0).toUpperCase()}${mode.slice(1, 3)}App`;
  }

  private onStateChange(state: GlobalState) {
    const { mode } = state;
    const next = this.globalState.getAvailable('mode').find((one) => one !== mode);
    this.modes = { current: mode, next };
    // Staff have no button to change the mode. It changes with the application that they open.
    const canSwitchMode =
      !isStaff() &&
      !this.isPayrollHealthView &&
      next !== undefined &&
      hasHomeDashboard({ ...state, mode: next });
    this.access = { ...this.access, modes: canSwitchMode };
    this.availableAppIds = new Set(this.globalState.getAvailable('app').map((app) => app.id));
    void this.setPersonalAccessBetaEligibility();
  }

  private async setPersonalAccessBetaEligibility() {
    try {
      const isEligible = await inject(BetaEligHelperService).resolvePersonalAccessBetaEligibility();
      this.hasPersonalAccessBetaEligibility = isEligible;
    } catch {
      // Keeps the previous value.
    }
  }

  private async loadHasBiometrics() {
    // The plugin writes its answer into the payload.
    const payload = { available: false };
    await inject(PluginManager)
      .firePluginEvent('touchId.isAvailable', payload, { quiet: true })
      .catch(() => undefined);
    this.hasBiometrics = payload.available;
  }

  private async userInfoLoaded(user: UserInfo, names: PreferredName) {
    this.user = user;
    this.names = names;
    this.image ??= user.userImgGuid;
    sendEvent('userInfoIconController', 'user-info-object-loaded');
    const isEmbedded =
      pageVariables.get('isBelmor') === 'true' &&
      pageVariables.get('belmorExperienceType') === 'embedded';
    this.access = { ...this.access, belmor: isEmbedded };
    if (isStaff() || user.financialAdvisor) return;
    try {
      const isEligible = await inject(BetaEligibilitySwitchService).isBetaEligibilityTruthyOnUser(
        'USR_PREF_BETA_ELIG_TYPE',
        'GLOBAL_USER_PREFERENCES_APP_TOGGLE',
        'USR_PREF_OVR_BETA_ELIG_TYPE',
        'GLOBAL_USER_PREFERENCES_APP_OVERRIDE_TOGGLE',
      );
      this.access = { ...this.access, prefs: isEligible ? 'app' : 'drawer' };
    } catch {
      // Without this information, the menu shows no preferences.
    }
  }

  private showImage(guid: string | undefined) {
    if (guid && guid !== 'error') this.image = guid;
  }

  /** Changes the global state. If the change is refused, nothing happens. */
  private change(proposal: StateProposal) {
    inject(StageApplicationManagerService).cancelOpening();
    openApp(proposal);
  }

  private track(label: string) {
    Tracker.events.fire('Sub-Navigation', {
      category: 'User',
      label,
      dimension31: label,
      ...currentAppDimension(),
    });
  }
}
