// @ts-check

/**
 * The domain of the portal's hosts, such as "example.com". The build sets it. If it is empty, only
 * this host belongs to the portal.
 */
export const portalDomain = '';
