import './phone-page.css';
import { nativeBridge } from '@vandrel/framework/native-bridge';
import { pageVariables } from '@vandrel/framework/page';
import { hideSplashScreenNow } from './bridge';
import { phoneText } from './texts';

/** What the page needs in the phone app before anything else runs. */
export function preparePhonePage(): void {
  askForCookies();
  // A plugin may put its own class of that name in the place of the browser's.
  pageVariables.publish({ HTML5File: nativeBridge()?.replaced?.['File'] ?? File });
  // On iOS the status bar lies over the page until it has been scrolled once.
  scrollBy(0, -1);
  scrollBy(0, 1);
  document.body.classList.add('native');
}

const acceptedAt = 'cookieBannerDisplayed';
const cookiesLast = 180 * 24 * 60 * 60 * 1000;

/** Once, and again when the answer has become old. */
function askForCookies() {
  const stored = localStorage.getItem(acceptedAt);
  if (stored !== null && !(Date.now() - Number(stored) > cookiesLast)) return;
  const button = Object.assign(document.createElement('button'), {
    type: 'button',
    className: 'cookie-button',
    textContent: phoneText('accept'),
  });
  const banner = notice('cookie-container', 'cookies');
  banner.append(button);
  banner.classList.add('active');
  // What reaches down to the edge of the screen ends above it.
  const makeRoom = () => document.body.style.setProperty('--cookie-note-height', `${banner.offsetHeight}px`);
  new ResizeObserver(makeRoom).observe(banner);
  button.addEventListener('click', () => {
    banner.classList.remove('active');
    localStorage.setItem(acceptedAt, String(Date.now()));
  });
}

export function showOfflineNotification(isOffline: boolean): void {
  const shown = document.querySelector('.networkNotificationContainer') ?? notice('networkNotificationContainer', 'offline');
  shown.classList.toggle('on-screen', isOffline);
  if (isOffline) hideSplashScreenNow();
}

function notice(className: string, key: 'offline' | 'cookies'): HTMLElement {
  const element = document.body.appendChild(document.createElement('div'));
  element.className = className;
  element.setAttribute('role', 'status');
  element.append(Object.assign(document.createElement('p'), { textContent: phoneText(key) }));
  return element;
}
