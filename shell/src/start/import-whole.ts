/** What has come, or is on its way, by address. */
const files = new Map<string, Promise<void>>();

/**
 * Stands before every `import()` of the built page, with the files that it needs. Many browsers never ask again for a script that an
 * import has missed once, nor for those that import it: so all are fetched first, and another try is one.
 */
async function importWhole<T>(load: () => Promise<T>, needed: readonly string[] = []): Promise<T> {
  await Promise.all(needed.map((file) => come(new URL(import.meta.env.BASE_URL + file, location.href).href)));
  return load();
}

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
  if (linksTo(address).length > 0) return;
  const answer = await fetch(address);
  // For a file that a new release has removed, a server may give the page.
  const isScript = /(java|ecma)script/.test(answer.headers.get('content-type') ?? '');
  if (!answer.ok || !isScript) throw new Error(`${address} could not be fetched.`);
  await answer.arrayBuffer();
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
  if (!hasStyles(link)) throw new Error(`${address} could not be fetched.`);
}

/** By the name that the build calls it. */
export { importWhole as __vitePreload };
