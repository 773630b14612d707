import { namedError } from '@vandrel/framework/errors';
import { type ApplicationInfo, type ClientSelectionItem, GlobalStateService, type StateNotice } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import { Tracker } from '@vandrel/framework/tracking';
import { makeAutoObservable } from 'mobx';
import { GlobalFrameService } from './global-frame-service';

/** What the frame around the stage shows. The start-up steps fill it, and every change of the global state refreshes it. */
export class GlobalFrameController {
  user = { firstName: '', middleInitial: '', lastName: '', login: { lastLoginDate: null as Date | null } };
  isAdvisorUser = false;
  featureSwitches: Record<string, boolean> = {};
  userInfoLoaded = false;
  isExternal = true;
  app: ApplicationInfo | undefined = undefined;
  apps: readonly ApplicationInfo[] = [];
  clients: readonly ClientSelectionItem[] = [];
  availableClients: readonly ClientSelectionItem[] = [];

  constructor(
    private readonly globalState = inject(GlobalStateService),
    private readonly frame = inject(GlobalFrameService),
  ) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  connect() {
    const remove = this.globalState.subscribe(this.follow);
    this.frame.attachToController(this);
    return remove;
  }

  get displayClientSearchIcon() {
    return !this.isExternal && (this.app?.multiSelect === 'CLIENT_SEARCH' || this.app?.multiSelect === 'USER_SEARCH');
  }
  get isCpaDashboardActive() {
    return this.app?.id === 'DASHBOARD_CPA';
  }

  set<K extends 'user' | 'isAdvisorUser' | 'featureSwitches' | 'userInfoLoaded'>(field: K, value: this[K]) {
    Object.assign(this, { [field]: value });
  }

  private follow(state: StateNotice) {
    this.app = state.app;
    this.apps = this.globalState.getAvailable('app');
    this.clients = state.clients;
    this.availableClients = this.globalState.getAvailable('clients');
    this.userInfoLoaded = true;
    this.isExternal = inject(RuntimeConfigService).isExternalUser();
    document.body.classList.add('user-info-loaded');
    document.body.classList.toggle('hide-left-nav', this.isCpaDashboardActive);
  }

  async returnToDefaultApp() {
    try {
      await this.globalState.returnToDefaultApp();
    } catch (cause) {
      Tracker.errors.log(namedError('NavigationError', 'Failed to return to default dashboard.', { cause, severity: 'NONE' }));
    }
  }
}
