import { readFile } from 'node:fs/promises';
import { resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type Connect, type PreviewServer, transformWithOxc, type ViteDevServer } from 'vite';

const address = '/sandbox/phone/';
const folder = fileURLToPath(new URL('.', import.meta.url));
const contentTypes: Record<string, string> = {
  html: 'text/html; charset=utf-8',
  css: 'text/css',
  ts: 'text/javascript',
};
/** The first script of the app's page. The simulated phone adds its bridge there. */
const entryScript = 'enter.js';

/**
 * Serves the simulated phone, and the portal's page inside its app. The built portal doesn't
 * contain any of this.
 */
export function phonePagesMiddleware(
  server: ViteDevServer | PreviewServer,
): Connect.NextHandleFunction {
  const { root, build } = server.config;
  const readPortalPage = async (url: string) => {
    if (!('transformIndexHtml' in server))
      return readFile(resolve(root, build.outDir, 'index.html'), 'utf8');
    const source = await readFile(resolve(root, 'index.html'), 'utf8');
    return server.transformIndexHtml(url, source);
  };
  const readAppPage = async (url: string) => {
    const page = await readPortalPage(url);
    return page.replace('<head>', `<head><script src="${address}${entryScript}"></script>`);
  };
  const readPhoneFile = async (name: string) => {
    if (name === entryScript) return 'parent.phone?.enter(window)';
    const text = await readFile(resolve(folder, name), 'utf8');
    if (!name.endsWith('.ts')) return text;
    const { code } = await transformWithOxc(text, name);
    return code;
  };

  return (request, response, next) => {
    const { pathname } = new URL(request.url ?? '/', 'http://sandbox');
    const send = (extension: string, text: Promise<string>) => {
      const contentType = contentTypes[extension] ?? 'text/javascript';
      text.then((body) => {
        response.setHeader('cache-control', 'no-cache').setHeader('content-type', contentType);
        response.end(body);
      }, next);
    };
    if (pathname === '/' && request.headers['sec-fetch-dest'] === 'iframe') {
      send('html', readAppPage(request.url!));
    } else if (/^\/sandbox\/phone\/([\w-]+\.\w+)?$/.test(pathname)) {
      const name = pathname.slice(address.length) || 'index.html';
      send(name.split('.').at(-1)!, readPhoneFile(name));
    } else next();
  };
}
