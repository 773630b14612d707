export class LogoutStatus {
  static readonly registeredName = 'LogoutStatus';
  /** Settles when the user is signed out; none before somebody begins with that. */
  ending: Promise<void> | undefined = undefined;
  /** From the end of a sign-out to that of the page. */
  isLoggedOut = false;
}
