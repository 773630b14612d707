import { fetchAnew } from './fetch-anew';

/** What has come, or is on its way, by address. */
const files = new Map<string, Promise<void>>();

/** Dispatched on the window, with the time when the page asked for what is gone. */
export const newReleaseEvent = 'vandrel.newRelease';

/** A new release has taken a file away: no other try brings it back. Whoever shows this shows its message. */
class NewReleaseError extends Error {
  override name = 'NewReleaseError';
  messageGroup = { messages: [{ messageId: newReleaseEvent, messageText: 'qel.landing.newRelease.text', messageStatus: 'ERROR' }] };
}
export const isNewReleaseError = (error: unknown) => (error as Error | undefined)?.name === 'NewReleaseError';

/** In local storage: the present release, and which of its scripts this browser has had. Its cache keeps them: they need not be fetched first. */
const keptAs = 'vandrel.app.landing.scripts';
const had = readHad();
const taken = new Set(had);
addEventListener('pagehide', () => {
  try {
    localStorage.setItem(keptAs, JSON.stringify([import.meta.url, ...taken]));
  } catch {
    // Then the next visit fetches them first, too.
  }
});

function readHad(): ReadonlySet<string> {
  try {
    const [release, ...files]: string[] = JSON.parse(localStorage.getItem(keptAs) ?? '[]');
    return new Set(release === import.meta.url ? files : []);
  } catch {
    return new Set();
  }
}

/**
 * Stands before every `import()` of the built page, with the files that it needs. Many browsers never ask again for a script that an
 * import has missed once, nor for those that import it: so all are fetched first, and another try is one.
 */
async function importWhole<T>(load: () => Promise<T>, needed: readonly string[] = []): Promise<T> {
  const askedAt = Date.now();
  try {
    await Promise.all(needed.filter((file) => !had.has(file)).map((file) => come(addressOf(file))));
  } catch (error) {
    if (isNewReleaseError(error)) dispatchEvent(new CustomEvent(newReleaseEvent, { detail: askedAt }));
    throw error;
  }
  try {
    const loaded = await load();
    for (const file of needed) if (file.endsWith('.js')) taken.add(file);
    return loaded;
  } catch (error) {
    for (const file of needed) taken.delete(file);
    // One of them has come cut off.
    const isCut = error instanceof SyntaxError;
    if (isCut) await fetchAnew(needed.map(addressOf));
    // The cache may also have dropped one that the connection then has lost. Only another page asks for it again, as after a new release.
    else if (!needed.some((file) => had.has(file))) throw error;
    dispatchEvent(new CustomEvent(newReleaseEvent, { detail: askedAt }));
    throw new NewReleaseError('A script that was kept is of no use.', { cause: error });
  }
}

const addressOf = (file: string) => new URL(import.meta.env.BASE_URL + file, location.href).href;

function come(address: string): Promise<void> {
  let coming = files.get(address);
  if (!coming) {
    coming = address.endsWith('.css') ? addStyles(address) : fetchScript(address);
    files.set(address, coming);
    coming.catch(() => files.delete(address));
  }
  return coming;
}

const linksTo = (address: string) => Array.from(document.querySelectorAll('link')).filter(({ href }) => href === address);

async function fetchScript(address: string): Promise<void> {
  // The document's own scripts are on their way already.
  if (linksTo(address).length === 0) await fetchFile(address, /(java|ecma)script/);
}

/** In milliseconds: a line that has gone dead may never say so. */
const patience = 90_000;

/** For a file that a new release has removed, a server may give the page. */
async function fetchFile(address: string, type: RegExp): Promise<void> {
  // Some browsers have kept the answer of a server that did not have the file yet.
  for (const cache of ['default', 'reload'] as const) {
    // The oldest browsers are lent a timeout by one of these files.
    const answer = await fetch(address, { cache, signal: AbortSignal.timeout?.(patience) });
    const isThere = answer.ok && type.test(answer.headers.get('content-type') ?? '');
    if (isThere) return void (await answer.arrayBuffer());
    if (!answer.ok && answer.status !== 404) throw new Error(`${address} answered ${answer.status}.`);
  }
  throw new NewReleaseError(`${address} is no longer there.`);
}

/** Styles that did not come, or a page in their place, leave a sheet that is empty or that nobody may read. */
function hasStyles({ sheet }: HTMLLinkElement): boolean {
  try {
    return Boolean(sheet?.cssRules.length);
  } catch {
    return false;
  }
}

async function addStyles(address: string): Promise<void> {
  const links = linksTo(address);
  if (links.some(hasStyles)) return;
  for (const link of links) link.remove();
  const link = Object.assign(document.createElement('link'), { rel: 'stylesheet', crossOrigin: '', href: address });
  await new Promise((resolve) => {
    link.addEventListener('load', resolve);
    link.addEventListener('error', resolve);
    document.head.append(link);
  });
  if (hasStyles(link)) return;
  // A link does not tell why.
  await fetchFile(address, /css/);
  throw new Error(`${address} could not be applied.`);
}

/** The same where the scripts, once they are there, still have to run: `load` gives what runs them. */
const importAndRun = async <T>(load: () => Promise<(() => T) | undefined>, needed?: readonly string[]): Promise<T | undefined> =>
  (await importWhole(load, needed))?.();

/** By the names that the build calls them. */
export { importAndRun as __vitePreloadThunk, importWhole as __vitePreload };
