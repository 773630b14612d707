import { chosenLanguage } from '@vandrel/framework/language';

const texts = {
  en: {
    title: 'The portal didn’t open',
    lost: 'Check your connection and try again.',
    late: 'Our service took too long to answer. Try again in a moment.',
    again: 'Try again',
  },
  es: {
    title: 'El portal no se abrió',
    lost: 'Revise su conexión e inténtelo de nuevo.',
    late: 'Nuestro servicio tardó demasiado en responder. Inténtelo de nuevo en un momento.',
    again: 'Intentar de nuevo',
  },
};

const element = <K extends keyof HTMLElementTagNameMap>(tag: K, textContent: string, className = '') =>
  Object.assign(document.createElement(tag), { textContent, className });

/** Nothing has been loaded yet that could draw this, so it is made by hand. */
export function showStartFailure(error: unknown): void {
  console.error(error);
  const text = texts[chosenLanguage() ?? 'en'];
  const notice = element('div', '', 'full-page-notice');
  notice.setAttribute('role', 'alert');
  const reason = element('p', text[(error as Error).name === 'TimeoutError' ? 'late' : 'lost']);
  const button = element('button', text.again, 'primary');
  notice.append(element('h1', text.title), reason, button);
  button.addEventListener('click', async () => {
    if (button.hasAttribute('aria-busy')) return;
    button.setAttribute('aria-busy', 'true');
    if (await isServerThere()) return location.reload();
    button.removeAttribute('aria-busy');
    // Said once more.
    reason.textContent = text.lost;
  });
  document.getElementById('appContainer')?.replaceChildren();
  const main = element('main', '');
  main.append(notice);
  document.body.prepend(main);
}

/** Only a new document asks again for the scripts that it names itself; without a server there would be none. */
const isServerThere = () =>
  // What older browsers are lent may not have come either.
  fetch(location.href, { cache: 'no-store', signal: AbortSignal.timeout?.(30_000) }).then(
    ({ ok }) => ok,
    () => false,
  );
