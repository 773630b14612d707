import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { autoReset } from '@vandrel/core/signals';
import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { onEvent } from '@vandrel/framework/eventing';
import { type ClientSelectionItem, clientPlatform, type GlobalState, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { tabStorage } from '@vandrel/framework/local-storage';
import { TranslationService } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { pageVariables } from '@vandrel/framework/page';
import { toast } from '@vandrel/framework/toasts';
import { userInfo } from '@vandrel/framework/user';
import { delay } from 'es-toolkit';
import { runInAction } from 'mobx';
import { isDashboard } from '../state/app-definition';
import type { Key } from '../texts/en';
import { type CompanyUser, ListUsersDataService, type RunningProcess, type UsersList } from './list-users';

/** Who else is signed in for a company, and what runs on it. */
export interface LoggedInUsersDrawerContext {
  caid: string;
  /** The signed-in user included. */
  users: readonly CompanyUser[];
  processes: readonly RunningProcess[];
  isVandrelInternalUsersActive: boolean;
}

/** In milliseconds, after the dashboard's tiles have come to rest. */
const TOAST_DELAY = 150;
/** In the session's storage: what has been told stays so when the page is loaded again. */
const toldAt = 'vandrel.app.landing.toldUsers';
/** Stands among the users for all of the firm's staff. */
export const staffDisplayName = 'Vandrel';

/** Tells administrators who else works on their company, so that they don't undo one another's changes. */
export class CompanyUsers {
  private readonly globalState = inject(GlobalStateService);
  private readonly service = inject(ListUsersDataService);
  /** The others, by login name. */
  users: readonly string[] = [];
  drawerContext: LoggedInUsersDrawerContext | undefined = undefined;
  /** The news of each company, by its id. */
  private readonly toastCache = new Map<string, string>(tabStorage.get(toldAt));
  /** Opens when the dashboard's tiles have loaded: nothing is to cover them before. */
  private readonly tileGate = autoReset(false);
  private readonly requests = latestCallGuard();

  constructor() {
    observed(this);
  }

  connect() {
    return [
      this.globalState.subscribe(this.updateUserList),
      onEvent('VANDREL_TILE_LOAD_COMPLETED', () => this.tileGate.set()),
      this.requests.end,
    ];
  }

  private async updateUserList({ mode, clients: [client], app }: GlobalState) {
    this.requests.end();
    this.users = [];
    this.drawerContext = undefined;
    // An adviser's console is about no client yet.
    if (mode !== 'admin' || !client || !clientPlatform(client, 'CA') || app?.id === ApplicationConstants.DASHBOARD_CPA) return;
    if (!isDashboard(app)) this.tileGate.set();
    try {
      const list = await this.requests.take(this.service.getList(client.displayId));
      if (list === OVERTAKEN) return;
      this.handleUserListResults(list, client.caid);
      await this.showUserNotification(client, list, this.users);
    } catch {
      // Good to know, but nothing that anybody asked for.
    }
  }

  private handleUserListResults({ users, runningProcesses, vandrelUsers }: UsersList, caid: string) {
    const { username } = userInfo();
    const others = users.filter((user) => user.userLoginName !== username).map((user) => user.userLoginName);
    runInAction(() => {
      this.drawerContext = { caid, users, processes: runningProcesses, isVandrelInternalUsersActive: vandrelUsers };
      this.users = vandrelUsers ? [...others, staffDisplayName] : others;
    });
  }

  /** The same news about a company is told once, and then stands in the user's menu. */
  private async showUserNotification(client: ClientSelectionItem, { users, runningProcesses }: UsersList, others: readonly string[]) {
    if (pageVariables.get('isPayrollHealthView') === 'true') return;
    const { displayId } = client;
    const key = [...users.map((user) => user.userLoginName), ...runningProcesses.map((one) => one.userFirstName)].join('|');
    if (this.toastCache.get(displayId) === key) return;
    this.toastCache.set(displayId, key);
    await this.tileGate.ready();
    await delay(TOAST_DELAY);
    if (this.globalState.getState().clients[0]?.displayId !== displayId) {
      // Not told after all: the next visit is another chance, and the gate is for whoever waits behind.
      this.toastCache.delete(displayId);
      this.tileGate.set();
      return;
    }
    tabStorage.set(toldAt, [...this.toastCache]);
    const messages = await getToastMessage(client, others, runningProcesses.length);
    if (messages.length > 0) await toast(messages.join(' '));
  }
}

/** They name the company, since they may still show when the user has moved on to another. */
function getToastMessage(client: ClientSelectionItem, others: readonly string[], processes: number): Promise<string[]> {
  const keys: (Key | false)[] = [
    others.length === 1 && 'qel.landing.toast.singleUserMessage',
    others.length > 1 && 'qel.landing.toast.multiUserMessage',
    processes === 1 && 'qel.landing.toast.singleProcessMessage',
    processes > 1 && 'qel.landing.toast.multiProcessMessage',
  ];
  const wanted = keys.filter((key) => key !== false);
  return inject(TranslationService).translate(wanted, [others[0], others.length, processes, client.getName()]);
}
