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
/** When somebody has signed in on this page; nothing when it has not asked for that. */
export const signInTime = () => signedInAt;
/** Somebody may be typing there. */
export const isSigningIn = () => isLoginShown && signedInAt === undefined;
const showing = promiseWithResolvers();
/** Settles once the form can be used: only then is anything else fetched. */
export const loginShownPromise = showing.promise;

/** Staff never sign in here; a client user does without a live cookie, or in the middle of a login transaction. */
export function isLoginRequired(): boolean {
  const { jspVars } = pageVariables;
  if (isStaff()) return false;
  if (pageVariables.get('_isLoginTransaction')) return true;
  const lives = (name = '', loggedOff = '') => {
    const value = pageCookie(name);
    return Boolean(value) && value!.toUpperCase() !== loggedOff;
  };
  return !lives(signInCookieName, jspVars.oidcCookieLoggedOff) && !lives(jspVars.smCookieName, jspVars.smCookieLoggedOff);
}

/** Whoever set it may have done so for the host alone, or for any domain that the host belongs to. */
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

/** The session has ended: the page's next start asks for a sign-in. */
export function forgetSignIn(): void {
  expireSessionCookies();
  expireCookie(signInCookieName, '/');
}

/** Settles when the user is signed in: at once, or when the form that this shows has done its work. */
export async function renderComplete(): Promise<void> {
  if (isLoginRequired()) await askForSignIn();
  else logger.info('Login not required.');
  confirmRequestingUser();
}

async function askForSignIn(): Promise<void> {
  // A session may still live, and whoever signs in now need not be its user.
  dropEarlyAnswers();
  pageVariables.publish({ smGuid: undefined });
  Tracker.marks.start('Login Prompt', tracking);
  expireSessionCookies();
  try {
    const { showLogin } = await (nativeBridge() ? import('../native/login/phone-screen') : import('./login-page'));
    await showLogin(loginReady);
    signedInAt = Date.now();
  } finally {
    Tracker.marks.set('User Authenticated', tracking);
    Tracker.marks.stop('Login Prompt', tracking);
  }
}

const announce = (topic: string, payload?: unknown) => sendEvent('vandrel.app.landing.login', topic, payload);

/** The form has been drawn: it slides in, the application out. */
function loginReady() {
  Tracker.marks.measure('login rendered and animated', 'Start: Login Prompt', undefined, tracking);
  document.body.classList.add('login-visible');
  container().classList.remove('hide', 'off-screen');
  container().classList.add('show');
  application().classList.add('off-screen');
  // Of the button for help. The phone app has it only where a switch says so.
  const { LOGIN_ASSISTANT_TOGGLE, LOGIN_ASSISTANT_TOGGLE_OVERRIDE } = pageVariables.featureSwitches;
  if (!nativeBridge() || LOGIN_ASSISTANT_TOGGLE || LOGIN_ASSISTANT_TOGGLE_OVERRIDE)
    // People sign in without it, too.
    showHelpButton().catch((error) => logger.warn('The help for signing in has not come.', error));
  isLoginShown = true;
  showing.resolve();
}

async function showHelpButton() {
  const { drawLoginHelp } = await import('../help/login-help');
  drawLoginHelp();
  for (const className of ['hide', 'off-screen']) announce('app.vandrel.landing.login.fab.remove.class', { className });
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
  // Without a transition, as under reduced motion, nothing would end.
  if (Number.parseFloat(getComputedStyle(container()).transitionDuration) === 0) removeLogin();
}

function removeLogin() {
  document.body.classList.remove('login-visible');
  container().classList.remove('show');
  container().classList.add('hide');
  document.getElementById('login')?.remove();
  isLoginShown = false;
}
