/** Addresses of the session, all of them settings of a deployment. */
export const LoginConstants = {
  LOGOUT_URI: '/landing_remote/logout',
  INTERNAL_LOGOUT_URI: '/landing_remote/internal-logout',
  OIDC_LOGOUT_URI: '/landing_remote/oidc/logout',
  LANDING_SESSION_INVALIDATE: 'landing_remote/invalidateSession.do',
} as const;
