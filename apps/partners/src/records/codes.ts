/** How far a partner's application is connected to a company's account. Services may know more of them. */
export const ConnectionStatus = {
  CONNECTED: 'CONNECTED',
  NOT_CONNECTED: 'NOT_CONNECTED',
  /** It can be connected before long. */
  READY: 'READY',
  /** Somebody has begun to connect it, and has to finish that on the partner's page. */
  PENDING: 'PENDING',
  /** The partner has to be let in again, on its page. */
  EXPIRED: 'EXPIRED',
} as const;

export const SubStatus = {
  /** It is connected, but nobody has said yet how time and attendance go with it. */
  TAA_SETUP_NEEDED: 'TAA_SETUP_NEEDED',
} as const;

export const PartnerType = { INT_PTNR: 'INT_PTNR', MARKETPLACE: 'MARKETPLACE' } as const;

/** By which `loadPermissions` tells what a user may do with integrated applications. */
export const intAppsSecurityGuid: string = '00P2INTAPPS04VQ8K1ZD';

/** Where the registry's `paths` say that outside pages are. */
export const partnerSiteIds = {
  marketplace: 'vandrel.partners.marketplace',
  onlineSupport: 'vandrel.partners.onlineSupport',
} as const;

export const partnerSwitches = {
  purchaserPermissionsMessage: 'INT_APPS_V2_PURCHASER_PERMISSIONS_MESSAGE',
  payOnDemand: 'PAY_ON_DEMAND_TILE',
} as const;

/** What somebody can see to once a year. */
export const checkupTaskNames = {
  /** One for each that is due soon, or is overdue. */
  takeTraining: 'TAKE_TRAINING',
  seeOffers: 'SEE_OFFERS',
} as const;
