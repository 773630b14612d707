/** From the end of a sign-out to that of the page. */
export class LogoutStatus {
  static readonly registeredName = 'LogoutStatus';
  isLoggedOut = false;
}
