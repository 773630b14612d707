import { chosenLanguage } from '@vandrel/framework/language';
import { fetchAnew } from './fetch-anew';
import { fullPageNotice } from './full-page-notice';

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

/** Nothing has been loaded yet that the page could go on with. */
export function showStartFailure(error: unknown): void {
  console.error(error);
  const text = texts[chosenLanguage() ?? 'en'];
  const reason = (error as Error).name === 'TimeoutError' ? text.late : text.lost;
  const notice = fullPageNotice(text.title, reason, text.again, async () => {
    if (!(await isServerThere())) {
      // Said once more.
      notice.querySelector('p')!.textContent = text.lost;
      return;
    }
    const had = performance.getEntriesByType('resource').map(({ name }) => name);
    await fetchAnew(had.filter((address) => address.includes('/assets/')));
    location.reload();
  });
  // Nobody is to find a form behind it, by key or by ear.
  for (const id of ['appContainer', 'loginContainer', 'helpContainer']) document.getElementById(id)?.remove();
  document.body.prepend(notice);
}

/** Only a new document asks again for the scripts that it names itself; without a server there would be none. */
const isServerThere = () =>
  // What older browsers are lent may not have come either.
  fetch(location.href, { cache: 'no-store', signal: AbortSignal.timeout?.(30_000) }).then(
    ({ ok }) => ok,
    () => false,
  );
