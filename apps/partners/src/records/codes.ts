/**
 * The status of the connection between an application and a company. Services may send other
 * values.
 */
export const ConnectionStatus = {
  CONNECTED: 'CONNECTED',
  NOT_CONNECTED: 'NOT_CONNECTED',
  /** The application will be available soon. */
  READY: 'READY',
  /** A user has begun to connect the application and has to finish that on the partner's page. */
  PENDING: 'PENDING',
  /** The company has to renew the partner's access on the partner's page. */
  EXPIRED: 'EXPIRED',
} as const;

export const SubStatus = {
  /** The application is connected, but its setup for time and attendance is missing. */
  TAA_SETUP_NEEDED: 'TAA_SETUP_NEEDED',
} as const;

export const PartnerType = { INT_PTNR: 'INT_PTNR', MARKETPLACE: 'MARKETPLACE' } as const;

/** The id with which `loadPermissions` loads the user's permissions for integrated applications. */
export const intAppsSecurityGuid: string = '00P2INTAPPS04VQ8K1ZD';

/** The keys of the outside pages in the registry's `paths`. */
export const partnerSiteIds = {
  marketplace: 'vandrel.partners.marketplace',
  onlineSupport: 'vandrel.partners.onlineSupport',
} as const;

export const partnerSwitches = {
  purchaserPermissionsMessage: 'INT_APPS_V2_PURCHASER_PERMISSIONS_MESSAGE',
  payOnDemand: 'PAY_ON_DEMAND_TILE',
} as const;

export const checkupTaskNames = {
  /** Sent once for each training that is due soon or overdue. */
  takeTraining: 'TAKE_TRAINING',
  seeOffers: 'SEE_OFFERS',
} as const;
