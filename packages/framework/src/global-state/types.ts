import { withoutBidiControls } from '@vandrel/core/fill';
import { groupBy, isNotNil, mapValues, pickBy } from 'es-toolkit';

export type Mode = 'admin' | 'employee' | 'applications' | 'support';
export type LaunchType = 'COMPONENT' | 'PAGE_TEMPLATE' | 'LEGACY' | 'QUON' | 'QUON_MODULE' | 'BASE' | 'NO_OP';

/** One entry of what a user may open. */
export interface ApplicationInfo {
  id: string;
  name: string;
  launchType: LaunchType;
  /** Device categories, or "all". Left out, any. */
  availableDevices?: readonly string[];
  /** The modes that offer it; left out, all of them. */
  modes?: readonly Mode[];
  systemAppCode?: string;
  displaySequence?: number;
  groupCode?: number;
  /** "CLIENT_SEARCH", "USER_SEARCH": staff search a client before it opens. "MULTI_SELECT": it is about several companies at once. */
  multiSelect?: string;
  filters?: unknown;
  globalClientSelector?: unknown;
  url?: string;
  baseUrl?: string;
  tearDownUrl?: string;
  setupData?: Record<string, any> & { activity?: string };
  trackingLabel?: string;
  appShowCode?: string;
  /** "payroll" is the glyph "quon-g-app-glyph-payroll". */
  icon?: string;
  /** Opened from elsewhere: it has no entry in the navigation. */
  isHidden?: boolean;
  type?: string;
  linkId?: string;
  linkContextId?: string;
  i18n?: Record<string, { name: string }>;
}

/** `platform`: "QEL-SSO", "CA", "HRIS", "TLR" … */
export interface ClientPlatform {
  platform: string;
  caid: string;
  clientId: string;
  clientAcctDisplayName?: string;
  applicationInfoInstances?: ApplicationInfo[];
}

export interface ClientPlatformGroup {
  displayId: string;
  displayName: string;
  ceid?: string;
  branch?: string;
  clientPlatforms: ClientPlatform[];
  configurations: string[];
  /** What the user is to the company, such as `SUPER_ADMIN`. Some companies come without. */
  securityRoles?: { securityRoleID: string; securityRoleName?: string }[];
  /** Product subscriptions by product code. */
  products?: Record<string, unknown[]>;
  /** Beta-eligibility types that the company carries. */
  betaTypes?: string[];
}

const listed = <T>(some: readonly T[] | T | undefined): T[] => [some ?? []].flat() as T[];
/**
 * What a company may open names its application beside an id of its own, or is the application itself. The company's own ids stand in
 * addresses: they are texts, also where a service numbers them.
 */
const withIds = ({ caid, clientId, applicationInfoInstances: own, ...platform }: ClientPlatform): ClientPlatform => {
  const named = (one: ApplicationInfo & { applicationInfoId?: string }) => ({ ...one, id: one.applicationInfoId ?? one.id });
  return {
    ...platform,
    ...mapValues(pickBy({ caid, clientId }, isNotNil), String),
    ...(own && { applicationInfoInstances: listed(own).filter(Boolean).map(named) }),
  };
};

/** A company: an entry of `clients`, and of a staff user's `selectedClients`. */
export class ClientSelectionItem {
  readonly _clientPlatformGroup: ClientPlatformGroup;

  /**
   * A company may come without its number, with one record in place of a list, and where a list of it is empty without the whole list.
   * What it has been sold may be a list.
   */
  constructor(group: ClientPlatformGroup) {
    const { displayId, configurations, securityRoles, products } = group;
    this._clientPlatformGroup = {
      ...group,
      displayId: `${displayId ?? ''}`,
      clientPlatforms: listed(group.clientPlatforms).map(withIds),
      configurations: listed(configurations),
      ...(securityRoles && { securityRoles: listed(securityRoles) }),
      ...(Array.isArray(products) && { products: groupBy(products, (one) => one.productCode ?? one.code ?? one) }),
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

/** What a caller wishes: entries, or their ids; of an application also its system code, of a company its `caid`. */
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

export function clientPlatform(client: ClientSelectionItem | undefined, platform: string): ClientPlatform | undefined {
  return client?._clientPlatformGroup.clientPlatforms.find((one) => one.platform === platform);
}
