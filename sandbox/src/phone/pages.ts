import { readFile } from 'node:fs/promises';
import { resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type Connect, type PreviewServer, transformWithOxc, type ViteDevServer } from 'vite';

const address = '/sandbox/phone/';
const folder = fileURLToPath(new URL('.', import.meta.url));
const types: Record<string, string> = {
  html: 'text/html; charset=utf-8',
  css: 'text/css',
  ts: 'text/javascript',
};
/** The first script of the app's page. The simulated phone adds its bridge there. */
const entrance = 'enter.js';

/**
 * Serves the simulated phone, and the portal's page inside its app. The built portal doesn't
 * contain any of this.
 */
export function phonePagesMiddleware(
  server: ViteDevServer | PreviewServer,
): Connect.NextHandleFunction {
  const { root, build } = server.config;
  const portal = async (url: string) => {
    if (!('transformIndexHtml' in server))
      return readFile(resolve(root, build.outDir, 'index.html'), 'utf8');
    return server.transformIndexHtml(url, await readFile(resolve(root, 'index.html'), 'utf8'));
  };
  const file = async (name: string) => {
    if (name === entrance) return 'parent.phone?.enter(window)';
    const text = await readFile(resolve(folder, name), 'utf8');
    return name.endsWith('.ts') ? (await transformWithOxc(text, name)).code : text;
  };

  return (request, response, next) => {
    const { pathname } = new URL(request.url ?? '/', 'http://sandbox');
    const send = (type: string, text: Promise<string>) =>
      text.then(
        (body) =>
          response.setHeader('cache-control', 'no-cache').setHeader('content-type', type).end(body),
        next,
      );
    if (pathname === '/' && request.headers['sec-fetch-dest'] === 'iframe') {
      const script = `<script src="${address}${entrance}"></script>`;
      void send(
        types['html']!,
        portal(request.url!).then((page) => page.replace('<head>', `<head>${script}`)),
      );
    } else if (/^\/sandbox\/phone\/([\w-]+\.\w+)?$/.test(pathname)) {
      const name = pathname.slice(address.length) || 'index.html';
      void send(types[name.split('.').at(-1)!] ?? 'text/javascript', file(name));
    } else next();
  };
}
