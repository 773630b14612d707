import { recordOf } from '../answer-content/answer-content';
import { dataOperationFactory } from '../data-operations/data-operations';
import { DataError } from '../errors/errors';
import { GlobalStateService } from '../global-state/global-state';
import { type ApplicationInfo, type ClientPlatformGroup, ClientSelectionItem, clientPlatform, type Mode } from '../global-state/types';
import { inject } from '../injector/injector';
import { RuntimeConfigService } from '../runtime-config/runtime-config';
import { requestingUser, userRecordHeaders, userRecordOperation } from '../user-questions/user-questions';
import { withUsualModes } from './known-applications';

export interface UserInfo {
  guid: string;
  username: string;
  firstName: string;
  middleInitial?: string;
  lastName: string;
  email?: string;
  accountType: string;
  ldapType?: string;
  /** In seconds; 0 for never. */
  lastLogin: number;
  financialAdvisor?: boolean;
  userImgGuid?: string;
  warId?: string;
  /** Beta-eligibility types that the user carries. */
  betaTypes?: string[];
  clients: ClientSelectionItem[];
  applications: Record<string, ApplicationInfo>;
}

export interface QuonUserContext {
  quonUserData: { guid: string; username: string; firstName: string; accountType: string; applications: ApplicationInfo[] };
}

export interface QuonClientAccountContext {
  quonClientAccountData: ClientPlatformGroup[];
  getAllClients(): ClientPlatformGroup[];
  clientHasPeo(displayId: string): boolean;
  clientHasProduct(displayId: string, codes: string | readonly string[]): boolean;
  getClientPlatformGroupConfigurationsForClientDisplayId(displayId: string): string[];
}

/** The signed-in user's record, asked for once. */
export class UserInfoService {
  static readonly registeredName = 'UserInfoService';
  private asked?: Promise<UserInfo>;

  constructor(
    private readonly request = dataOperationFactory({
      callType: 'remote',
      ...userRecordOperation,
      objectMapperOpts: { skipDecode: true },
      timeout: 30_000,
    }),
  ) {}

  getUserInfo(): Promise<UserInfo> {
    this.asked ??= this.load().catch((error) => {
      // So that another try can succeed.
      this.asked = undefined;
      throw error;
    });
    return this.asked;
  }

  /** The same user, as component micro-applications read them. */
  get quonUserContext(): Promise<QuonUserContext> {
    return this.getUserInfo().then(({ guid, username, firstName, accountType, applications }) => ({
      quonUserData: { guid, username, firstName, accountType, applications: Object.values(applications) },
    }));
  }

  get quonClientAccountContext(): Promise<QuonClientAccountContext> {
    return this.getUserInfo().then((user) => {
      const helper = new UserInfoHelper(user);
      return {
        quonClientAccountData: user.clients.map((client) => client.getClientPlatformGroup()),
        getAllClients: () => user.clients.map((client) => client.getClientPlatformGroup()),
        clientHasPeo: (displayId) => helper.clientHasPeo(displayId),
        clientHasProduct: (displayId, codes) => helper.clientHasProduct(displayId, codes),
        getClientPlatformGroupConfigurationsForClientDisplayId: (displayId) =>
          helper.getClientPlatformGroupConfigurationsForDisplayId(displayId),
      };
    });
  }

  private async load(): Promise<UserInfo> {
    const { data } = await this.request({}, undefined, userRecordHeaders(requestingUser()));
    const { clients, applications, ...user } = recordOf<SentUser>(data) ?? {};
    if (!user.guid) throw new DataError('The user’s record could not be read.');
    // An odd record among them is no reason to keep the user out.
    const groups = listed(clients, groupIn).flatMap((client) => groupIn(client) ?? []);
    const apps = listed(applications, (one) => 'id' in one).filter(({ id }) => id);
    const kind = user.accountType?.endsWith('EMPLOYEE') ? 'employee' : inject(RuntimeConfigService).isInternalUser() ? 'staff' : 'admin';
    const isTold = apps.every(({ name, launchType, modes }) => name && launchType && modes);
    const known = isTold ? apps : withUsualModes(apps, kind);
    return {
      ...(user as UserInfo),
      lastLogin: Number(user.lastLogin ?? 0),
      clients: groups.map((group) => new ClientSelectionItem(group)),
      applications: Object.fromEntries(known.map((app) => [app.id, app])),
    };
  }
}

interface SentUser extends Partial<Omit<UserInfo, 'clients' | 'applications'>> {
  clients?: SentClient[];
  applications?: ApplicationInfo[];
}
/** Of a company some send the group alone, others as a search finds it or as the page keeps it. */
type SentClient = Partial<ClientPlatformGroup> & { platformGroup?: ClientPlatformGroup; _clientPlatformGroup?: ClientPlatformGroup };
const groupIn = ({ platformGroup, _clientPlatformGroup: group = platformGroup, ...own }: SentClient) =>
  group ?? (own.clientPlatforms && (own as ClientPlatformGroup));
/** One record, a list, or all of them by their ids. */
const listed = <T extends object>(some: T[] | undefined, isOne: (some: T) => unknown): T[] =>
  some && isOne(some as unknown as T) ? [some as unknown as T] : Object.values(some ?? {});

/** Who has signed in. Before that there is nobody: whoever asks so early looks at `UserInfoHelper.helper`. */
export const userInfo = (): UserInfo => UserInfoHelper.helper.getUserInfo();

const otherGroup = { id: 10, order: 10, label: 'OTHER' };
/** The product groups of the navigation by group code, in display order. */
const productGroups = [{ id: 1, order: 1, label: 'MAIN' }, { id: 2, order: 2, label: 'COMPANY' }, otherGroup];

/** Questions about a user's companies and what they may open. */
export class UserInfoHelper {
  /** The signed-in user's. There is none before the sign-in: what is there by then, such as help, asks for `helper?.`. */
  static helper: UserInfoHelper;
  /** Known to all helpers: the list may arrive before the user does. */
  private static unavailable: readonly unknown[] = [];

  constructor(private readonly user: UserInfo) {}

  getUserInfo() {
    return this.user;
  }
  isInternalUser() {
    return inject(RuntimeConfigService).isInternalUser();
  }
  getHasAdmin() {
    return this.user.accountType === 'ADMIN';
  }

  /** Only the user's own: for staff the firm itself. */
  getAllClients() {
    return this.user.clients;
  }
  /** Whichever a screen may be about: their own and, for staff, the clients that they have turned to, also while the page still changes over. */
  getKnownClients() {
    const state = inject(GlobalStateService);
    const chosen = [state.getComingState(), state.getState()].flatMap((one) => one.selectedInternalClient?.selectedClients ?? []);
    return [...this.user.clients, ...chosen];
  }
  /** Those in which they can open something: any other, such as one that has left the firm, would be an empty page. */
  getOpenClients() {
    return this.user.clients.filter((client) => this.canOpenIn(client));
  }
  canOpenIn(client: ClientSelectionItem): boolean {
    const { clientPlatforms } = client.getClientPlatformGroup();
    return clientPlatforms.some(({ applicationInfoInstances: apps }) => apps?.some(({ id }) => Object.hasOwn(this.user.applications, id)));
  }
  getClientByDisplayId(displayId: string) {
    return this.getKnownClients().find((client) => client.displayId === displayId);
  }
  getClientByCaid(caid: string) {
    return this.getKnownClients().find((client) => client.caid === caid);
  }
  getClientPlatformObject(displayId: string, platform: string) {
    return clientPlatform(this.getClientByDisplayId(displayId), platform);
  }
  getClientPlatformGroupConfigurationsForDisplayId(displayId: string): string[] {
    return this.getClientByDisplayId(displayId)?.getClientPlatformGroup().configurations ?? [];
  }
  /** Subscriptions by product code. */
  getClientProductSubscriptionsForClient(displayId: string): Record<string, unknown[]> {
    return this.getClientByDisplayId(displayId)?.getClientPlatformGroup().products ?? {};
  }
  /** Any of the codes will do. */
  clientHasProduct(displayId: string, codes: string | readonly string[]): boolean {
    const products = this.getClientProductSubscriptionsForClient(displayId);
    return [codes].flat().some((code) => Object.hasOwn(products, code));
  }
  clientHasPeo(displayId: string) {
    return this.clientHasProduct(displayId, 'PEO');
  }
  clientHasRetirement(displayId: string) {
    return this.clientHasProduct(displayId, 'RETIREMENT');
  }
  /** Health and benefits. */
  clientHasHnB(displayId: string) {
    return this.clientHasProduct(displayId, 'BENEFITS');
  }

  getAllApplications() {
    return Object.values(this.user.applications);
  }
  getApplicationInfoForApplicationId(id: string): ApplicationInfo | undefined {
    return Object.hasOwn(this.user.applications, id) ? this.user.applications[id] : undefined;
  }
  /** By id; the entries are those of the user's own list, so that they keep their identity. */
  getApplicationsForClient(client: ClientSelectionItem): Record<string, ApplicationInfo> {
    const ids = client.getClientPlatformGroup().clientPlatforms.flatMap((platform) => platform.applicationInfoInstances ?? []);
    return Object.fromEntries(ids.map(({ id }) => [id, this.getApplicationInfoForApplicationId(id)]).filter(([, app]) => app));
  }
  getApplicationsForClientsAndMode(clients: readonly ClientSelectionItem[], mode?: Mode): Record<string, ApplicationInfo> {
    const all = Object.assign({}, ...clients.map((client) => this.getApplicationsForClient(client))) as Record<string, ApplicationInfo>;
    return Object.fromEntries(Object.entries(all).filter(([, app]) => !mode || !app.modes || app.modes.includes(mode)));
  }
  getGroupsByProducts<E extends { groupCode?: number }>(
    entries: readonly E[],
  ): { id: number; order: number; label: string; applications: E[] }[] {
    const groupOf = (entry: E) => productGroups.find((group) => group.id === entry.groupCode) ?? otherGroup;
    return productGroups
      .map((group) => ({ ...group, applications: entries.filter((entry) => groupOf(entry) === group) }))
      .filter((group) => group.applications.length > 0);
  }

  /** Applications that are down for maintenance, as the availability service lists them: by id. */
  static setUnavailableApps(apps: readonly unknown[]) {
    UserInfoHelper.unavailable = apps;
  }
  setUnavailableApps(apps: readonly unknown[]) {
    UserInfoHelper.setUnavailableApps(apps);
  }
  isUnavailable(app: ApplicationInfo): boolean {
    return UserInfoHelper.unavailable.some((one) => one === app.id || Object.values(one ?? {}).includes(app.id));
  }
}
