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

export function showStartFailure(error: unknown): void {
  console.error(error);
  const text = texts[chosenLanguage() ?? 'en'];
  const reason = (error as Error).name === 'TimeoutError' ? text.late : text.lost;
  const retry = async () => {
    const isServerUp = await checkServer();
    if (!isServerUp) {
      // Shows the message again, because the retry has failed.
      notice.querySelector('p')!.textContent = text.lost;
      return;
    }
    const loadedFiles = performance.getEntriesByType('resource').map(({ name }) => name);
    await fetchAnew(loadedFiles.filter((address) => address.includes('/assets/')));
    location.reload();
  };
  const notice = fullPageNotice({
    title: text.title,
    text: reason,
    buttonText: text.again,
    onClick: retry,
  });
  // Removes the content behind the message, so that keyboard and screen reader users don't find it.
  for (const id of ['appContainer', 'loginContainer', 'helpContainer'])
    document.getElementById(id)?.remove();
  document.body.prepend(notice);
}

/**
 * Returns whether the server responds. A reload is needed to load the page's scripts again, but
 * without a server it would show an empty page.
 */
const checkServer = () =>
  // `AbortSignal.timeout` may be missing in older browsers, because its replacement may not be
  // loaded.
  fetch(location.href, { cache: 'no-store', signal: AbortSignal.timeout?.(30_000) }).then(
    ({ ok }) => ok,
    () => false,
  );
