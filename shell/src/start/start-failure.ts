import { chosenLanguage } from '@vandrel/framework/language';

const texts = {
  en: ['The portal didn’t open', 'Check your connection and try again.', 'Try again'],
  es: ['El portal no se abrió', 'Revise su conexión e inténtelo de nuevo.', 'Intentar de nuevo'],
};

/** Nothing has been loaded yet that could draw this, so it is made by hand. */
export function showStartFailure(error: unknown, retry: () => Promise<void>): void {
  console.error(error);
  const [title, text, again] = texts[chosenLanguage() ?? 'en'];
  const notice = document.createElement('main');
  notice.className = 'full-page-notice';
  notice.setAttribute('role', 'alert');
  const button = Object.assign(document.createElement('button'), { type: 'button', className: 'primary', textContent: again });
  notice.append(
    Object.assign(document.createElement('h1'), { textContent: title }),
    Object.assign(document.createElement('p'), { textContent: text }),
    button,
  );
  button.addEventListener('click', () => {
    notice.remove();
    retry().catch((next) => showStartFailure(next, retry));
  });
  document.body.prepend(notice);
}
