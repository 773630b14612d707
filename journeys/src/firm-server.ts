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
 * Reads the `location` blocks of the configuration that the build has written for nginx. Returns a
 * function that finds the block for a path.
 */
function locationFinder(configuration: string) {
  const blocks = configuration.matchAll(/^location (?:(\S+) )?(\S+) \{([^}]*)\}/gm);
  const locations = Array.from(blocks, ([, kind = '', address = '', body = '']) => {
    const matches = (path: string) => {
      if (kind === '=') return path === address;
      if (kind === '~') return new RegExp(address).test(path);
      return address !== '@services' && path.startsWith(address);
    };
    const headers: Record<string, string> = {};
    for (const [, name, value] of body.matchAll(/add_header (\S+) "([^"]*)"/g))
      headers[name!] = value!;
    return {
      order: ['=', '^~', '~', ''].indexOf(kind),
      matches,
      headers,
      isClosed: body.includes('return 404'),
      isServices: /none @services/.test(body),
    };
  });
  const ordered = locations.toSorted((one, other) => one.order - other.order);
  return (path: string) => ordered.find(({ matches }) => matches(path))!;
}

/**
 * Starts the host of a payroll firm, as `deploying.md` describes it. It serves the files of a
 * release with the configuration that the build has written. The sandbox answers all other
 * addresses, and its cookies apply to the firm's whole domain.
 */
export async function startFirmServer(release: string) {
  const { fetch: serve, conditions, world } = createSandbox();

  /** Files of which only a part is sent, as while a release is being copied. */
  let incompleteFiles: RegExp | undefined;

  async function file(path: string): Promise<Response | undefined> {
    const locationOf = locationFinder(await readFile(join(release, 'nginx.conf'), 'utf8'));
    const location = locationOf(path);
    if (location.isClosed) return new Response(null, { status: 404 });
    if (location.isServices) return undefined;
    const name = join(release, path.endsWith('/') ? `${path}index.html` : path);
    const isFile = await stat(name).then(
      (found) => found.isFile(),
      () => false,
    );
    if (!isFile) return undefined;
    const content = await readFile(name);
    const firstHalf = content.subarray(0, content.length / 2);
    return new Response(incompleteFiles?.test(path) ? firstHalf : content, {
      headers: {
        'content-type': types[extname(name)] ?? 'application/octet-stream',
        'last-modified': monthAgo,
        ...location.headers,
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
    /** The same server, for Node, which doesn't know the firm's domain. */
    services: `http://localhost:${port}`,
    /** The next requests to an address are refused. */
    refuse: (address: string, times: number) => conditions.add({ address, status: 403, times }),
    /** Sends only the first half of these files. Without a pattern, all files are complete again. */
    cutOff(files?: RegExp) {
      incompleteFiles = files;
    },
    endSessions: () => world.sessions.clear(),
    /** Replaces all files with those of another release. */
    release(folder: string) {
      release = folder;
    },
    close() {
      server.closeAllConnections();
      server.close();
    },
  };
}
