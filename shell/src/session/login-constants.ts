const {
  VITE_LOGOUT_URI,
  VITE_INTERNAL_LOGOUT_URI,
  VITE_OIDC_LOGOUT_URI,
  VITE_SUPPORT_SITE,
  VITE_STAFF_SIGN_IN_URI,
  VITE_CLASSIC_PORTAL,
} = import.meta.env;

/** The URLs for the session. The build can change them. */
export const LoginConstants = {
  /** The page that client users see after signing out. */
  LOGOUT_URI: VITE_LOGOUT_URI || '/landing_remote/logout',
  INTERNAL_LOGOUT_URI: VITE_INTERNAL_LOGOUT_URI || '/landing_remote/internal-logout',
  OIDC_LOGOUT_URI: VITE_OIDC_LOGOUT_URI || '/landing_remote/oidc/logout',
  /**
   * A page that only staff with a session can open. The server sends others to the staff's sign-in.
   */
  STAFF_SIGN_IN_URI: VITE_STAFF_SIGN_IN_URI || '/',
  /** The URL of the older portal, or "none". */
  CLASSIC_URI: VITE_CLASSIC_PORTAL || '/landing_remote/classic?',
  /** The path at the landing service, whose host is in the registry. */
  LANDING_SESSION_INVALIDATE: 'landing_remote/invalidateSession.do',
  /** Part of the URL of the support site, on which staff help clients. */
  SUPPORT_SITE_MARKER: VITE_SUPPORT_SITE || '//support.',
} as const;
