import { readFile, stat } from 'node:fs/promises';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join } from 'node:path';
import { getRequestListener } from '@hono/node-server';
import { createSandbox } from '@vandrel/sandbox';

const domain = 'firm.localhost';
const types: Record<string, string> = {
  '.css': 'text/css',
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.woff2': 'font/woff2',
};
const monthAgo = new Date(Date.now() - 30 * 86_400_000).toUTCString();

/**
 * A payroll firm's host, set up as the README says: the files of a release, with their headers, and the services at every other address,
 * whose cookies are for the firm's whole domain.
 */
export async function openFirm(release: string) {
  const { fetch: serve, conditions, world } = createSandbox();

  async function file(path: string): Promise<Response | undefined> {
    const name = join(release, path.endsWith('/') ? `${path}index.html` : path);
    const isFile = await stat(name).then(
      (found) => found.isFile(),
      () => false,
    );
    if (!isFile) return undefined;
    const headersOf = JSON.parse(await readFile(join(release, 'headers.json'), 'utf8'));
    const own = headersOf[path] ?? headersOf[path.startsWith('/assets/') ? '/assets/*' : '*'];
    return new Response(await readFile(name), {
      headers: { 'content-type': types[extname(name)] ?? 'application/octet-stream', 'last-modified': monthAgo, ...own },
    });
  }

  async function service(request: Request): Promise<Response> {
    const answer = await serve(request);
    const headers = new Headers(answer.headers);
    headers.delete('set-cookie');
    for (const cookie of answer.headers.getSetCookie()) headers.append('set-cookie', `${cookie}; Domain=${domain}; Secure`);
    return new Response(answer.body, { status: answer.status, headers });
  }

  const server = createServer(getRequestListener(async (request) => (await file(new URL(request.url).pathname)) ?? service(request)));
  await new Promise<void>((resolve) => server.listen(0, resolve));
  const { port } = server.address() as AddressInfo;
  return {
    address: `http://portal.${domain}:${port}`,
    /** The same for those who know no such domain, like Node. */
    services: `http://localhost:${port}`,
    /** The next requests to an address are refused. */
    refuse: (address: string, times: number) => conditions.add({ address, status: 403, times }),
    endSessions: () => world.sessions.clear(),
    /** Nothing of the former one stays. */
    release(folder: string) {
      release = folder;
    },
    close() {
      server.closeAllConnections();
      server.close();
    },
  };
}
