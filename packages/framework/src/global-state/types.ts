import { withoutBidiControls } from '@vandrel/core/fill';
import { groupBy, isNotNil, mapValues, pickBy } from 'es-toolkit';

export type Mode = 'admin' | 'employee' | 'applications' | 'support';
export type LaunchType =
  'COMPONENT' | 'PAGE_TEMPLATE' | 'LEGACY' | 'QUON' | 'QUON_MODULE' | 'BASE' | 'NO_OP';

export interface ApplicationInfo {
  id: string;
  name: string;
  launchType: LaunchType;
  /** The device categories that can open it, or "all". Missing means all. */
  availableDevices?: readonly string[];
  /** The modes in which it is offered. Missing means all. */
  modes?: readonly Mode[];
  systemAppCode?: string;
  displaySequence?: number;
  groupCode?: number;
  /**
   * With "CLIENT_SEARCH" or "USER_SEARCH", staff search for a client before it opens. With
   * "MULTI_SELECT", it is about several companies at once.
   */
  multiSelect?: string;
  filters?: unknown;
  globalClientSelector?: unknown;
  url?: string;
  baseUrl?: string;
  tearDownUrl?: string;
  setupData?: Record<string, any> & { activity?: string };
  trackingLabel?: string;
  appShowCode?: string;
  /** The short name of its icon: "payroll" stands for the glyph "quon-g-app-glyph-payroll". */
  icon?: string;
  /** It has no entry in the navigation, and is opened from elsewhere. */
  isHidden?: boolean;
  type?: string;
  linkId?: string;
  linkContextId?: string;
  i18n?: Record<string, { name: string }>;
}

/** A company as one platform knows it. `platform` is "QEL-SSO", "CA", "HRIS", "TLR" and others. */
export interface ClientPlatform {
  platform: string;
  caid: string;
  clientId: string;
  clientAcctDisplayName?: string;
  applicationInfoInstances?: ApplicationInfo[];
}

/** A company as the services send it, with its ids on the platforms of the firm. */
export interface ClientPlatformGroup {
  displayId: string;
  displayName: string;
  ceid?: string;
  branch?: string;
  clientPlatforms: ClientPlatform[];
  configurations: string[];
  /** The user's roles in the company, such as `SUPER_ADMIN`. Missing for some companies. */
  securityRoles?: { securityRoleID: string; securityRoleName?: string }[];
  /** The company's subscriptions, by product code. */
  products?: Record<string, unknown[]>;
  /** The beta features that the company may use. */
  betaTypes?: string[];
}

const listed = <T>(some: readonly T[] | T | undefined): T[] => [some ?? []].flat() as T[];
/**
 * Sets the ids of a platform and of its applications. An entry of `applicationInfoInstances` has
 * the application's id as `applicationInfoId`, or is the application itself. The company's own ids
 * become strings, because some services send numbers, and addresses contain them.
 */
const withIds = ({
  caid,
  clientId,
  applicationInfoInstances: own,
  ...platform
}: ClientPlatform): ClientPlatform => {
  const named = (one: ApplicationInfo & { applicationInfoId?: string }) => ({
    ...one,
    id: one.applicationInfoId ?? one.id,
  });
  return {
    ...platform,
    ...mapValues(pickBy({ caid, clientId }, isNotNil), String),
    ...(own && { applicationInfoInstances: listed(own).filter(Boolean).map(named) }),
  };
};

/** A company, as in `clients` and in the `selectedClients` of staff. */
export class ClientSelectionItem {
  readonly _clientPlatformGroup: ClientPlatformGroup;

  /**
   * Services may leave out the display id and empty lists. They may send one record instead of a
   * list with one entry, and `products` as a list.
   */
  constructor(group: ClientPlatformGroup) {
    const { displayId, configurations, securityRoles, products } = group;
    this._clientPlatformGroup = {
      ...group,
      displayId: `${displayId ?? ''}`,
      clientPlatforms: listed(group.clientPlatforms).map(withIds),
      configurations: listed(configurations),
      ...(securityRoles && { securityRoles: listed(securityRoles) }),
      ...(Array.isArray(products) && {
        products: groupBy(products, (one) => one.productCode ?? one.code ?? one),
      }),
    };
  }

  get caid() {
    return this.getQELSSOClientPlatform()?.caid ?? '';
  }
  get displayId() {
    return this._clientPlatformGroup.displayId;
  }
  get displayName() {
    const { displayName } = this._clientPlatformGroup;
    return displayName && withoutBidiControls(displayName);
  }
  getName() {
    return this.displayName;
  }
  getDisplayId() {
    return this.displayId;
  }
  getUniqueIdentifier() {
    return this._clientPlatformGroup.ceid ?? this.displayId;
  }
  getClientPlatformGroup() {
    return this._clientPlatformGroup;
  }
  getQELSSOClientPlatform() {
    return clientPlatform(this, 'QEL-SSO');
  }
}

export interface InternalClientSelection {
  selectedClients: ClientSelectionItem[];
  version: string;
  advSecVersion: string;
}

export interface GlobalState {
  app?: ApplicationInfo;
  mode?: Mode;
  clients: ClientSelectionItem[];
  selectedInternalClient?: InternalClientSelection;
  clientAccessData?: any;
}

/**
 * The state that a caller wants. Values are entries or their ids. An application can also be given
 * by its system code, a company by its `caid`.
 */
export interface StateProposal {
  app?: ApplicationInfo | string;
  mode?: Mode;
  clients?: readonly (ClientSelectionItem | string)[];
  selectedInternalClient?: InternalClientSelection;
}

export type StateKey = keyof StateProposal;

export interface StateChange {
  current: GlobalState;
  proposed: GlobalState;
}

export interface StateNotice extends GlobalState {
  isChangedApp: boolean;
  isChangedMode: boolean;
  isChangedClients: boolean;
}

export function clientPlatform(
  client: ClientSelectionItem | undefined,
  platform: string,
): ClientPlatform | undefined {
  return client?._clientPlatformGroup.clientPlatforms.find((one) => one.platform === platform);
}
