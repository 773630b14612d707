import './phone-page.css';
import { chosenLanguage, fallbackLanguage } from '@vandrel/framework/language';
import { pageVariables } from '@vandrel/framework/page';
import { nativeBridge } from './bridge';

/** They show before any translation can be read. */
const texts = {
  en: {
    offline: 'You’re offline. The portal opens as soon as you’re connected again.',
    cookies: 'We use cookies to keep you signed in and to see how the portal is used.',
    accept: 'OK',
  },
  es: {
    offline: 'No tiene conexión. El portal se abrirá en cuanto vuelva a conectarse.',
    cookies: 'Usamos cookies para mantener su sesión iniciada y para saber cómo se usa el portal.',
    accept: 'Aceptar',
  },
};
const text = (key: keyof typeof texts.en) => texts[chosenLanguage() ?? fallbackLanguage][key];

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
    textContent: text('accept'),
  });
  const banner = notice('cookie-container', 'cookies');
  banner.append(button);
  banner.classList.add('active');
  button.addEventListener('click', () => {
    banner.classList.remove('active');
    localStorage.setItem(acceptedAt, String(Date.now()));
  });
}

export function showOfflineNotification(isOffline: boolean): void {
  const shown = document.querySelector('.networkNotificationContainer') ?? notice('networkNotificationContainer', 'offline');
  shown.classList.toggle('on-screen', isOffline);
  // It would lie over the notice.
  if (isOffline) nativeBridge()?.splashscreen?.hide();
}

function notice(className: string, key: keyof typeof texts.en): HTMLElement {
  const element = document.body.appendChild(document.createElement('div'));
  element.className = className;
  element.setAttribute('role', 'status');
  element.append(Object.assign(document.createElement('p'), { textContent: text(key) }));
  return element;
}
