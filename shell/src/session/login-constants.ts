const { VITE_LOGOUT_URI, VITE_INTERNAL_LOGOUT_URI, VITE_OIDC_LOGOUT_URI, VITE_SUPPORT_SITE, VITE_STAFF_SIGN_IN_URI, VITE_CLASSIC_PORTAL } =
  import.meta.env;

/** Addresses of the session, which a deployment may set. */
export const LoginConstants = {
  /** The logged-out page of client users. */
  LOGOUT_URI: VITE_LOGOUT_URI || '/landing_remote/logout',
  INTERNAL_LOGOUT_URI: VITE_INTERNAL_LOGOUT_URI || '/landing_remote/internal-logout',
  OIDC_LOGOUT_URI: VITE_OIDC_LOGOUT_URI || '/landing_remote/oidc/logout',
  /** A page of ours that only opens to staff who are signed in: its server asks the others to do so. */
  STAFF_SIGN_IN_URI: VITE_STAFF_SIGN_IN_URI || '/',
  /** The older portal, or "none". */
  CLASSIC_URI: VITE_CLASSIC_PORTAL || '/landing_remote/classic?',
  /** At the landing service, wherever the registry says that is. */
  LANDING_SESSION_INVALIDATE: 'landing_remote/invalidateSession.do',
  /** In the origin of the site where staff support clients. */
  SUPPORT_SITE_MARKER: VITE_SUPPORT_SITE || '//support.',
} as const;
