import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { autoReset } from '@vandrel/core/signals';
import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { onEvent } from '@vandrel/framework/eventing';
import {
  type ClientSelectionItem,
  clientPlatform,
  type GlobalState,
  GlobalStateService,
} from '@vandrel/framework/global-state';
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
import {
  type CompanyUser,
  ListUsersDataService,
  type RunningProcess,
  type UsersList,
} from './list-users';

/** The other signed-in users of a company, and its running processes. */
export interface LoggedInUsersDrawerContext {
  caid: string;
  /** Includes the current user. */
  users: readonly CompanyUser[];
  processes: readonly RunningProcess[];
  isVandrelInternalUsersActive: boolean;
}

/** The delay after the dashboard's tiles have loaded, in milliseconds. */
const TOAST_DELAY = 150;
/**
 * The key in the session storage. Messages that were already shown don't appear again after a
 * reload.
 */
const shownMessagesKey = 'vandrel.app.landing.toldUsers';
/** The name that stands for all staff in the list of users. */
export const staffDisplayName = 'Vandrel';

/**
 * Tells administrators who else is working for their company, so that they don't overwrite changes
 * of others.
 */
export class CompanyUsers {
  private readonly globalState = inject(GlobalStateService);
  private readonly service = inject(ListUsersDataService);
  /** The login names of the other users. */
  users: readonly string[] = [];
  drawerContext: LoggedInUsersDrawerContext | undefined = undefined;
  /** The last message for each company, by company id. */
  private readonly toastCache = new Map<string, string>(tabStorage.get(shownMessagesKey));
  /**
   * Opens when the dashboard's tiles have loaded. Messages wait for it, so that they don't cover
   * the page earlier.
   */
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
    // On the advisors' dashboard, no client is selected yet.
    const hasClient = app?.id !== ApplicationConstants.DASHBOARD_CPA;
    if (mode !== 'admin' || !hasClient || !client || !clientPlatform(client, 'CA')) return;
    if (!isDashboard(app)) this.tileGate.set();
    try {
      const list = await this.requests.take(this.service.getList(client.displayId));
      if (list === OVERTAKEN) return;
      this.handleUserListResults(list, client.caid);
      await this.showUserNotification(client, list, this.users);
    } catch {
      // Ignores errors, because the user hasn't asked for this information.
    }
  }

  private handleUserListResults(
    { users, runningProcesses, vandrelUsers }: UsersList,
    caid: string,
  ) {
    const { username } = userInfo();
    const loginNames = users.map((user) => user.userLoginName);
    const otherNames = loginNames.filter((name) => name !== username);
    runInAction(() => {
      this.drawerContext = {
        caid,
        users,
        processes: runningProcesses,
        isVandrelInternalUsersActive: vandrelUsers,
      };
      this.users = vandrelUsers ? [...otherNames, staffDisplayName] : otherNames;
    });
  }

  /**
   * Shows a message about the other users. The same message is shown only once; after that, the
   * information is in the user menu.
   */
  private async showUserNotification(
    client: ClientSelectionItem,
    { users, runningProcesses }: UsersList,
    otherNames: readonly string[],
  ) {
    if (pageVariables.get('isPayrollHealthView') === 'true') return;
    const { displayId } = client;
    const key = [
      ...users.map((user) => user.userLoginName),
      ...runningProcesses.map((one) => one.userFirstName),
    ].join('|');
    if (this.toastCache.get(displayId) === key) return;
    this.toastCache.set(displayId, key);
    await this.tileGate.ready();
    await delay(TOAST_DELAY);
    if (this.globalState.getState().clients[0]?.displayId !== displayId) {
      // The user has changed the company, so the message wasn't shown. It can be shown later, and
      // the next message can use the gate.
      this.toastCache.delete(displayId);
      this.tileGate.set();
      return;
    }
    tabStorage.set(shownMessagesKey, [...this.toastCache]);
    const messages = await getToastMessage(client, otherNames, runningProcesses.length);
    if (messages.length > 0) await toast(messages.join(' '));
  }
}

/**
 * Returns the message. It contains the company's name, because it may still be visible when the
 * user opens another company.
 */
function getToastMessage(
  client: ClientSelectionItem,
  otherNames: readonly string[],
  processCount: number,
): Promise<string[]> {
  const keys: Key[] = [];
  if (otherNames.length === 1) keys.push('qel.landing.toast.singleUserMessage');
  if (otherNames.length > 1) keys.push('qel.landing.toast.multiUserMessage');
  if (processCount === 1) keys.push('qel.landing.toast.singleProcessMessage');
  if (processCount > 1) keys.push('qel.landing.toast.multiProcessMessage');
  return inject(TranslationService).translate(keys, [
    otherNames[0],
    otherNames.length,
    processCount,
    client.getName(),
  ]);
}
