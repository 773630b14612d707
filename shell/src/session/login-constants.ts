/** Addresses of the session, all of them settings of a deployment. */
export const LoginConstants = {
  /** The logged-out page of client users. */
  LOGOUT_URI: '/landing_remote/logout',
  INTERNAL_LOGOUT_URI: '/landing_remote/internal-logout',
  OIDC_LOGOUT_URI: '/landing_remote/oidc/logout',
  LANDING_SESSION_INVALIDATE: 'landing_remote/invalidateSession.do',
  /** In the origin of the site where staff support clients. */
  SUPPORT_SITE_MARKER: '//support.',
} as const;
