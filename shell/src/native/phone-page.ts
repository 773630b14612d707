import './phone-page.css';
import { nativeBridge } from '@vandrel/framework/native-bridge';
import { pageVariables } from '@vandrel/framework/page';
import { hideSplashScreenNow } from './bridge';
import { phoneText } from './texts';

/** Prepares the page for the phone app. Must run before anything else. */
export function preparePhonePage(): void {
  askForCookies();
  // Publishes the browser's `File`, because a plugin may replace it with its own class.
  pageVariables.publish({ HTML5File: nativeBridge()?.replaced?.['File'] ?? File });
  // On iOS, the status bar covers the page until it is scrolled once.
  scrollBy(0, -1);
  scrollBy(0, 1);
  document.body.classList.add('native');
}

const acceptedAtKey = 'cookieBannerDisplayed';
const consentLifetime = 180 * 24 * 60 * 60 * 1000;

/** Asks the user to accept cookies. The question is repeated when the answer has expired. */
function askForCookies() {
  const acceptedAt = localStorage.getItem(acceptedAtKey);
  const isExpired = Date.now() - Number(acceptedAt) > consentLifetime;
  if (acceptedAt !== null && !isExpired) return;
  const button = Object.assign(document.createElement('button'), {
    type: 'button',
    className: 'cookie-button',
    textContent: phoneText('accept'),
  });
  const banner = addNotice('cookie-container', 'cookies');
  banner.append(button);
  banner.classList.add('active');
  // Sets the height of the cookie message, so that content at the bottom of the screen stays above
  // it.
  const makeRoom = () =>
    document.body.style.setProperty('--cookie-note-height', `${banner.offsetHeight}px`);
  new ResizeObserver(makeRoom).observe(banner);
  button.addEventListener('click', () => {
    banner.classList.remove('active');
    localStorage.setItem(acceptedAtKey, String(Date.now()));
  });
}

export function showOfflineNotification(isOffline: boolean): void {
  const notification =
    document.querySelector('.networkNotificationContainer') ??
    addNotice('networkNotificationContainer', 'offline');
  notification.classList.toggle('on-screen', isOffline);
  if (isOffline) hideSplashScreenNow();
}

function addNotice(className: string, key: 'offline' | 'cookies'): HTMLElement {
  const element = document.body.appendChild(document.createElement('div'));
  element.className = className;
  element.setAttribute('role', 'status');
  element.append(Object.assign(document.createElement('p'), { textContent: phoneText(key) }));
  return element;
}
