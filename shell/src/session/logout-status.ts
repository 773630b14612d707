export class LogoutStatus {
  static readonly registeredName = 'LogoutStatus';
  /** Resolves when the user is signed out. Undefined until signing out begins. */
  ending: Promise<void> | undefined = undefined;
  /** True after the user has signed out, until the page is closed. */
  isLoggedOut = false;
}
