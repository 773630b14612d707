import { dropEarlyAnswers } from '@vandrel/core/data-early';
import { pageCookie } from '@vandrel/core/page-cookie';
import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { sendEvent } from '@vandrel/framework/eventing';
import { Logger } from '@vandrel/framework/logger';
import { nativeBridge } from '@vandrel/framework/native-bridge';
import { pageVariables } from '@vandrel/framework/page';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Tracker } from '@vandrel/framework/tracking';
import { confirmRequestingUser } from '../start/early-requests';

const logger = Logger.get('vandrel.app.landing.login');
export const signInCookieName = '_vdxlandinglogin';
const tracking = { category: 'Global Frame', tags: ['load', 'login'] };

const container = () => document.getElementById('loginContainer')!;
const application = () => document.getElementById('appContainer')!;

let isLoginShown = false;
let signedInAt: number | undefined;
/** The time of the sign-in on this page. Undefined if no sign-in was needed. */
export const signInTime = () => signedInAt;
/** Returns whether the sign-in form is open. The user may be typing in it. */
export const isSigningIn = () => isLoginShown && signedInAt === undefined;
const loginShown = promiseWithResolvers();
/** Resolves when the sign-in form can be used. Everything else is loaded only after that. */
export const loginShownPromise = loginShown.promise;

/**
 * Returns whether the sign-in form is needed. Staff never use it. Client users need it without a
 * valid cookie, or during a login transaction.
 */
export function isLoginRequired(): boolean {
  const { jspVars } = pageVariables;
  if (isStaff()) return false;
  if (pageVariables.get('_isLoginTransaction')) return true;
  const isValid = (cookieName = '', loggedOffValue = '') => {
    const value = pageCookie(cookieName);
    return Boolean(value) && value!.toUpperCase() !== loggedOffValue;
  };
  const isSignedIn =
    isValid(signInCookieName, jspVars.oidcCookieLoggedOff) ||
    isValid(jspVars.smCookieName, jspVars.smCookieLoggedOff);
  return !isSignedIn;
}

/**
 * Deletes a cookie. It may have been set for the host only or for a parent domain, so it is deleted
 * for all of them.
 */
function expireCookie(name: string, path: string) {
  const labels = location.hostname.split('.');
  const domains = labels.map((_, index) => `; domain=${labels.slice(index).join('.')}`);
  for (const domain of ['', ...domains]) {
    // biome-ignore lint/suspicious/noDocumentCookie: the Cookie Store is not in every supported browser.
    document.cookie = `${name}=; expires=Thu, 01 Jan 1970 00:00:00 GMT; path=${path}${domain}`;
  }
}

export function expireSessionCookies(): void {
  const { smCookieName, smCookiePath } = pageVariables.jspVars;
  if (smCookieName) expireCookie(smCookieName, smCookiePath ?? '/');
  expireCookie('SSOSESSION', '/');
}

/** Deletes the session cookies, so that the next start asks for a sign-in. */
export function forgetSignIn(): void {
  expireSessionCookies();
  expireCookie(signInCookieName, '/');
}

/** Resolves when the user is signed in. Shows the sign-in form if necessary. */
export async function renderComplete(): Promise<void> {
  if (isLoginRequired()) await askForSignIn();
  else logger.info('Login not required.');
  confirmRequestingUser();
}

async function askForSignIn(): Promise<void> {
  // The early responses may belong to an older session of another user.
  dropEarlyAnswers();
  pageVariables.publish({ smGuid: undefined });
  Tracker.marks.start('Login Prompt', tracking);
  expireSessionCookies();
  try {
    const { showLogin } = nativeBridge()
      ? await import('../native/login/phone-screen')
      : await import('./login-page');
    await showLogin(onLoginReady);
    signedInAt = Date.now();
  } finally {
    Tracker.marks.set('User Authenticated', tracking);
    Tracker.marks.stop('Login Prompt', tracking);
  }
}

const announce = (topic: string, payload?: unknown) =>
  sendEvent('vandrel.app.landing.login', topic, payload);

/** Shows the sign-in form and hides the application, with an animation. */
function onLoginReady() {
  Tracker.marks.measure('login rendered and animated', 'Start: Login Prompt', undefined, tracking);
  document.body.classList.add('login-visible');
  container().classList.remove('hide', 'off-screen');
  container().classList.add('show');
  application().classList.add('off-screen');
  // Decides whether the help button is shown. In the phone app, it depends on a feature toggle.
  const { LOGIN_ASSISTANT_TOGGLE, LOGIN_ASSISTANT_TOGGLE_OVERRIDE } = pageVariables.featureSwitches;
  const hasHelp = !nativeBridge() || LOGIN_ASSISTANT_TOGGLE || LOGIN_ASSISTANT_TOGGLE_OVERRIDE;
  if (hasHelp)
    // Only logs an error, because users can also sign in without help.
    showHelpButton().catch((error) => logger.warn('The help button could not be loaded.', error));
  isLoginShown = true;
  loginShown.resolve();
}

async function showHelpButton() {
  const { drawLoginHelp } = await import('../help/login-help');
  drawLoginHelp();
  for (const className of ['hide', 'off-screen'])
    announce('app.vandrel.landing.login.fab.remove.class', { className });
}

export function hideLogin(): void {
  announce('app.vandrel.landing.login.hide');
  if (!isLoginShown) {
    removeLogin();
    return;
  }
  document.body.classList.remove('login-visible');
  application().classList.remove('off-screen');
  container().addEventListener('transitionend', removeLogin, { once: true });
  container().classList.add('off-screen');
  // If the animation is switched off, there is no `transitionend` event.
  const { transitionDuration } = getComputedStyle(container());
  if (Number.parseFloat(transitionDuration) === 0) removeLogin();
}

function removeLogin() {
  document.body.classList.remove('login-visible');
  container().classList.remove('show');
  container().classList.add('hide');
  document.getElementById('login')?.remove();
  isLoginShown = false;
}
