import { fetchAnew } from './fetch-anew';

/** Files that are loaded or are loading, by URL. */
const filesByAddress = new Map<string, Promise<void>>();

/**
 * An event on the window for files that a new release has removed. Its detail is the time of the
 * request.
 */
export const newReleaseEvent = 'vandrel.newRelease';

/**
 * The error for a file that a new release has removed. A retry doesn't help. Views that show errors
 * show its message.
 */
class NewReleaseError extends Error {
  override name = 'NewReleaseError';
  messageGroup = {
    messages: [
      {
        messageId: newReleaseEvent,
        messageText: 'qel.landing.newRelease.text',
        messageStatus: 'ERROR',
      },
    ],
  };
}
export const isNewReleaseError = (error: unknown) =>
  (error as Error | undefined)?.name === 'NewReleaseError';

/**
 * The key in the local storage for the current release and the scripts that this browser has
 * already loaded. They are in its cache, so they don't need to be fetched first.
 */
const storageKey = 'vandrel.app.landing.scripts';
const cachedScripts = readCachedScripts();
const loadedScripts = new Set(cachedScripts);
addEventListener('pagehide', () => {
  try {
    localStorage.setItem(storageKey, JSON.stringify([import.meta.url, ...loadedScripts]));
  } catch {
    // Without storage, the next visit fetches all scripts first.
  }
});

function readCachedScripts(): ReadonlySet<string> {
  try {
    const [release, ...files]: string[] = JSON.parse(localStorage.getItem(storageKey) ?? '[]');
    return new Set(release === import.meta.url ? files : []);
  } catch {
    return new Set();
  }
}

/**
 * Runs before each `import()` in the built page, with the files that it needs. Many browsers never
 * retry a script if an import has failed once. So all files are fetched first, which makes a retry
 * possible.
 */
async function importWhole<T>(
  load: () => Promise<T>,
  neededFiles: readonly string[] = [],
): Promise<T> {
  const requestedAt = Date.now();
  try {
    const uncachedFiles = neededFiles.filter((file) => !cachedScripts.has(file));
    await Promise.all(uncachedFiles.map((file) => loadFile(addressOf(file))));
  } catch (error) {
    if (isNewReleaseError(error))
      dispatchEvent(new CustomEvent(newReleaseEvent, { detail: requestedAt }));
    throw error;
  }
  try {
    const loadedModule = await load();
    for (const file of neededFiles) if (file.endsWith('.js')) loadedScripts.add(file);
    return loadedModule;
  } catch (error) {
    for (const file of neededFiles) loadedScripts.delete(file);
    // A syntax error means that a file was cut off.
    const isCut = error instanceof SyntaxError;
    if (isCut) await fetchAnew(neededFiles.map(addressOf));
    // The browser may have deleted a script from its cache and then failed to load it. Only a new
    // page can load it again, so this is handled like a new release.
    else if (!neededFiles.some((file) => cachedScripts.has(file))) throw error;
    dispatchEvent(new CustomEvent(newReleaseEvent, { detail: requestedAt }));
    throw new NewReleaseError('A script that was kept is of no use.', { cause: error });
  }
}

const addressOf = (file: string) => new URL(import.meta.env.BASE_URL + file, location.href).href;

function loadFile(address: string): Promise<void> {
  let loading = filesByAddress.get(address);
  if (!loading) {
    loading = address.endsWith('.css') ? addStyles(address) : fetchScript(address);
    filesByAddress.set(address, loading);
    loading.catch(() => filesByAddress.delete(address));
  }
  return loading;
}

const linksTo = (address: string) =>
  Array.from(document.querySelectorAll('link')).filter(({ href }) => href === address);

async function fetchScript(address: string): Promise<void> {
  // Scripts that the document links to are already loading.
  if (linksTo(address).length === 0) await fetchFile(address, /(java|ecma)script/);
}

/** The time limit in milliseconds. Without it, a broken connection might never be noticed. */
const requestTimeout = 90_000;

/**
 * Fetches a file and checks its type. For a file that a new release has removed, a server may
 * return the HTML page.
 */
async function fetchFile(address: string, type: RegExp): Promise<void> {
  // Tries again without the cache, because some browsers have stored the error of a server that
  // didn't have the file yet.
  for (const cache of ['default', 'reload'] as const) {
    // `AbortSignal.timeout` may be missing: for old browsers, it is in one of these files.
    const response = await fetch(address, { cache, signal: AbortSignal.timeout?.(requestTimeout) });
    const isThere = response.ok && type.test(response.headers.get('content-type') ?? '');
    if (isThere) {
      await response.arrayBuffer();
      return;
    }
    if (!response.ok && response.status !== 404)
      throw new Error(`${address} answered ${response.status}.`);
  }
  throw new NewReleaseError(`${address} is no longer there.`);
}

/**
 * Returns whether a stylesheet was loaded. After an error, or if the server returned a page
 * instead, it is empty or not readable.
 */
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
  const link = Object.assign(document.createElement('link'), {
    rel: 'stylesheet',
    crossOrigin: '',
    href: address,
  });
  await new Promise((resolve) => {
    link.addEventListener('load', resolve);
    link.addEventListener('error', resolve);
    document.head.append(link);
  });
  if (hasStyles(link)) return;
  // Fetches the file again to find the reason, because a `link` element doesn't report it.
  await fetchFile(address, /css/);
  throw new Error(`${address} could not be applied.`);
}

/**
 * Like `importWhole`, for scripts that must still be run after loading. `load` returns the function
 * that runs them.
 */
async function importAndRun<T>(
  load: () => Promise<(() => T) | undefined>,
  needed?: readonly string[],
): Promise<T | undefined> {
  const run = await importWhole(load, needed);
  return run?.();
}

/** The names that the build tool uses for these functions. */
export { importAndRun as __vitePreloadThunk, importWhole as __vitePreload };
