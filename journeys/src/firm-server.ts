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
 * Reads the server's configuration that the build has written: who answers an address, and with
 * which headers.
 */
function placesIn(configuration: string) {
  const places = Array.from(
    configuration.matchAll(/^location (?:(\S+) )?(\S+) \{([^}]*)\}/gm),
    ([, kind = '', address = '', body = '']) => {
      const matches = (path: string) =>
        kind === '='
          ? path === address
          : kind === '~'
            ? new RegExp(address).test(path)
            : address !== '@services' && path.startsWith(address);
      const headers = Object.fromEntries(
        Array.from(body.matchAll(/add_header (\S+) "([^"]*)"/g), ([, name, value]) => [
          name!,
          value!,
        ]),
      );
      return {
        order: ['=', '^~', '~', ''].indexOf(kind),
        matches,
        headers,
        isClosed: body.includes('return 404'),
        isServices: /none @services/.test(body),
      };
    },
  );
  const ordered = places.toSorted((one, other) => one.order - other.order);
  return (path: string) => ordered.find(({ matches }) => matches(path))!;
}

/**
 * A payroll firm's host, set up as `deploying.md` says: the files of a release, as the build
 * configures their server, and the services at every other address, whose cookies are for the
 * firm's whole domain.
 */
export async function startFirmServer(release: string) {
  const { fetch: serve, conditions, world } = createSandbox();

  /** Scripts that come only in part, as while a release is being copied. */
  let cut: RegExp | undefined;

  async function file(path: string): Promise<Response | undefined> {
    const place = placesIn(await readFile(join(release, 'nginx.conf'), 'utf8'))(path);
    if (place.isClosed) return new Response(null, { status: 404 });
    if (place.isServices) return undefined;
    const name = join(release, path.endsWith('/') ? `${path}index.html` : path);
    const isFile = await stat(name).then(
      (found) => found.isFile(),
      () => false,
    );
    if (!isFile) return undefined;
    const content = await readFile(name);
    return new Response(cut?.test(path) ? content.subarray(0, content.length / 2) : content, {
      headers: {
        'content-type': types[extname(name)] ?? 'application/octet-stream',
        'last-modified': monthAgo,
        ...place.headers,
      },
    });
  }

  async function service(request: Request): Promise<Response> {
    const answer = await serve(request);
    const headers = new Headers(answer.headers);
    headers.delete('set-cookie');
    for (const cookie of answer.headers.getSetCookie())
      headers.append('set-cookie', `${cookie}; Domain=${domain}; Secure`);
    return new Response(answer.body, { status: answer.status, headers });
  }

  const server = createServer(
    getRequestListener(
      async (request) => (await file(new URL(request.url).pathname)) ?? service(request),
    ),
  );
  await new Promise<void>((resolve) => server.listen(0, resolve));
  const { port } = server.address() as AddressInfo;
  return {
    address: `http://portal.${domain}:${port}`,
    /** The same for those who know no such domain, like Node. */
    services: `http://localhost:${port}`,
    /** The next requests to an address are refused. */
    refuse: (address: string, times: number) => conditions.add({ address, status: 403, times }),
    /** Until it is called without any. */
    cutOff(files?: RegExp) {
      cut = files;
    },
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
