import { recordOf } from '../answer-content/answer-content';
import { dataOperationFactory } from '../data-operations/data-operations';
import { DataError } from '../errors/errors';
import { GlobalStateService } from '../global-state/global-state';
import {
  type ApplicationInfo,
  type ClientPlatformGroup,
  ClientSelectionItem,
  clientPlatform,
  type Mode,
} from '../global-state/types';
import { inject } from '../injector/injector';
import { RuntimeConfigService } from '../runtime-config/runtime-config';
import {
  requestingUser,
  userRecordHeaders,
  userRecordOperation,
} from '../user-questions/user-questions';
import { type UserKind, withUsualModes } from './known-applications';

export interface UserInfo {
  guid: string;
  username: string;
  firstName: string;
  middleInitial?: string;
  lastName: string;
  email?: string;
  accountType: string;
  ldapType?: string;
  /** In seconds since 1970, or 0 if the user has never signed in before. */
  lastLogin: number;
  financialAdvisor?: boolean;
  userImgGuid?: string;
  warId?: string;
  /** The types of beta tests in which the user can take part. */
  betaTypes?: string[];
  clients: ClientSelectionItem[];
  applications: Record<string, ApplicationInfo>;
}

export interface QuonUserContext {
  quonUserData: {
    guid: string;
    username: string;
    firstName: string;
    accountType: string;
    applications: ApplicationInfo[];
  };
}

export interface QuonClientAccountContext {
  quonClientAccountData: ClientPlatformGroup[];
  getAllClients(): ClientPlatformGroup[];
  clientHasPeo(displayId: string): boolean;
  clientHasProduct(displayId: string, codes: string | readonly string[]): boolean;
  getClientPlatformGroupConfigurationsForClientDisplayId(displayId: string): string[];
}

/** Loads the data of the signed-in user once. */
export class UserInfoService {
  static readonly registeredName = 'UserInfoService';
  private loadingUser?: Promise<UserInfo>;

  constructor(
    private readonly request = dataOperationFactory({
      callType: 'remote',
      ...userRecordOperation,
      objectMapperOpts: { skipDecode: true },
      timeout: 30_000,
    }),
  ) {}

  getUserInfo(): Promise<UserInfo> {
    this.loadingUser ??= this.load().catch((error) => {
      // The next call tries again.
      this.loadingUser = undefined;
      throw error;
    });
    return this.loadingUser;
  }

  /** The same user, in the format that hosted components expect. */
  get quonUserContext(): Promise<QuonUserContext> {
    return this.getUserInfo().then(({ guid, username, firstName, accountType, applications }) => ({
      quonUserData: {
        guid,
        username,
        firstName,
        accountType,
        applications: Object.values(applications),
      },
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
    // A company with unexpected data is left out, so that the user can still sign in.
    const groups = asList(clients, groupIn).flatMap((client) => groupIn(client) ?? []);
    const apps = asList(applications, (one) => 'id' in one).filter(({ id }) => id);
    const areComplete = apps.every(({ name, launchType, modes }) => name && launchType && modes);
    const completeApps = areComplete ? apps : withUsualModes(apps, kindOf(user));
    return {
      ...(user as UserInfo),
      lastLogin: Number(user.lastLogin ?? 0),
      clients: groups.map((group) => new ClientSelectionItem(group)),
      applications: Object.fromEntries(completeApps.map((app) => [app.id, app])),
    };
  }
}

function kindOf({ accountType }: Pick<SentUser, 'accountType'>): UserKind {
  if (accountType?.endsWith('EMPLOYEE')) return 'employee';
  return inject(RuntimeConfigService).isInternalUser() ? 'staff' : 'admin';
}

interface SentUser extends Partial<Omit<UserInfo, 'clients' | 'applications'>> {
  clients?: SentClient[];
  applications?: ApplicationInfo[];
}
/**
 * A company as the services send it. Some send only its platform group. Others send it inside one
 * of two properties.
 */
type SentClient = Partial<ClientPlatformGroup> & {
  platformGroup?: ClientPlatformGroup;
  _clientPlatformGroup?: ClientPlatformGroup;
};
const groupIn = ({ platformGroup, _clientPlatformGroup, ...client }: SentClient) =>
  _clientPlatformGroup ??
  platformGroup ??
  (client.clientPlatforms && (client as ClientPlatformGroup));
/** Returns a list. Services send a single record, a list, or an object with the records by id. */
const asList = <T extends object>(some: T[] | undefined, isOne: (some: T) => unknown): T[] =>
  some && isOne(some as unknown as T) ? [some as unknown as T] : Object.values(some ?? {});

/**
 * Returns the signed-in user. It fails before the sign-in, so code that can run earlier has to
 * check `UserInfoHelper.helper`.
 */
export const userInfo = (): UserInfo => UserInfoHelper.helper.getUserInfo();

const otherGroup = { id: 10, order: 10, label: 'OTHER' };
/** The groups of applications in the navigation, in order. */
const productGroups = [
  { id: 1, order: 1, label: 'MAIN' },
  { id: 2, order: 2, label: 'COMPANY' },
  otherGroup,
];

export class UserInfoHelper {
  /**
   * The helper for the signed-in user. It is undefined before the sign-in. Code that can run
   * earlier, such as the help, has to use `helper?.`.
   */
  static helper: UserInfoHelper;
  /** Shared by all helpers, because this list can arrive before the user's data. */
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

  /** Returns the user's own companies. For staff, this is the firm itself. */
  getAllClients() {
    return this.user.clients;
  }
  /**
   * Returns all companies that a screen can be about. For staff, this includes the selected
   * clients, even while the page is still switching to them.
   */
  getKnownClients() {
    const state = inject(GlobalStateService);
    const chosen = [state.getComingState(), state.getState()].flatMap(
      (one) => one.selectedInternalClient?.selectedClients ?? [],
    );
    return [...this.user.clients, ...chosen];
  }
  /**
   * Returns the companies in which the user can open at least one application. Others, such as
   * former clients, would only show an empty page.
   */
  getOpenClients() {
    return this.user.clients.filter((client) => this.canOpenIn(client));
  }
  canOpenIn(client: ClientSelectionItem): boolean {
    const { clientPlatforms } = client.getClientPlatformGroup();
    return clientPlatforms.some(({ applicationInfoInstances: apps }) =>
      apps?.some(({ id }) => Object.hasOwn(this.user.applications, id)),
    );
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
  /** Returns the products of a company, by product code. */
  getClientProductSubscriptionsForClient(displayId: string): Record<string, unknown[]> {
    return this.getClientByDisplayId(displayId)?.getClientPlatformGroup().products ?? {};
  }
  /** Returns whether the company has at least one of the products. */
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
  /** Returns whether the company has health and benefits. */
  clientHasHnB(displayId: string) {
    return this.clientHasProduct(displayId, 'BENEFITS');
  }

  getAllApplications() {
    return Object.values(this.user.applications);
  }
  getApplicationInfoForApplicationId(id: string): ApplicationInfo | undefined {
    return Object.hasOwn(this.user.applications, id) ? this.user.applications[id] : undefined;
  }
  /**
   * Returns the company's applications by id. They are the same objects as in the user's own list.
   */
  getApplicationsForClient(client: ClientSelectionItem): Record<string, ApplicationInfo> {
    const { clientPlatforms } = client.getClientPlatformGroup();
    const instances = clientPlatforms.flatMap((one) => one.applicationInfoInstances ?? []);
    const apps = instances.map(({ id }) => [id, this.getApplicationInfoForApplicationId(id)]);
    return Object.fromEntries(apps.filter(([, app]) => app));
  }
  getApplicationsForClientsAndMode(
    clients: readonly ClientSelectionItem[],
    mode?: Mode,
  ): Record<string, ApplicationInfo> {
    const all = Object.assign(
      {},
      ...clients.map((client) => this.getApplicationsForClient(client)),
    ) as Record<string, ApplicationInfo>;
    return Object.fromEntries(
      Object.entries(all).filter(([, app]) => !mode || !app.modes || app.modes.includes(mode)),
    );
  }
  getGroupsByProducts<E extends { groupCode?: number }>(
    entries: readonly E[],
  ): { id: number; order: number; label: string; applications: E[] }[] {
    const groupOf = (entry: E) =>
      productGroups.find((group) => group.id === entry.groupCode) ?? otherGroup;
    return productGroups
      .map((group) => ({
        ...group,
        applications: entries.filter((entry) => groupOf(entry) === group),
      }))
      .filter((group) => group.applications.length > 0);
  }

  /** Sets the ids of the applications that are down for maintenance. */
  static setUnavailableApps(apps: readonly unknown[]) {
    UserInfoHelper.unavailable = apps;
  }
  setUnavailableApps(apps: readonly unknown[]) {
    UserInfoHelper.setUnavailableApps(apps);
  }
  isUnavailable(app: ApplicationInfo): boolean {
    return UserInfoHelper.unavailable.some(
      (one) => one === app.id || Object.values(one ?? {}).includes(app.id),
    );
  }
}
