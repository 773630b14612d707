import type { IncomingMessage, ServerResponse } from 'node:http';
import { getRequestListener } from '@hono/node-server';
import { Hono } from 'hono';
import { compress } from 'hono/compress';
import type { Connect, Plugin, PreviewServer, ViteDevServer } from 'vite';
import { phonePagesMiddleware } from './phone/pages';
import { createSandbox, type Sandbox } from './sandbox';
import { serviceAddressPattern } from './service-address';
import { createUsers, samplePassword } from './users';

const worldCookie = 'sandbox_world';
const worldsKept = 64;

type Listener = ReturnType<typeof getRequestListener>;

/** Compresses the responses, as real services do. */
function listenerTo(sandbox: Sandbox): Listener {
  const zipped = new Hono().use(compress()).all('*', ({ req }) => sandbox.fetch(req.raw));
  return getRequestListener(zipped.fetch);
}

/**
 * Adds the sandbox to the server of the portal. Each browser has its own sample data, so that users
 * and tests don't affect one another.
 */
export function sandboxServer(): Plugin {
  const worlds = new Map<string, Listener>();

  const worldOf = (id: string): Listener => {
    const world = worlds.get(id) ?? listenerTo(createSandbox());
    worlds.delete(id);
    worlds.set(id, world);
    if (worlds.size > worldsKept) worlds.delete(worlds.keys().next().value!);
    return world;
  };

  /**
   * Returns the id of the browser's sample data. The cookie is already set with the page, as the
   * page then sends several requests at once.
   */
  const idOf = (request: IncomingMessage, response: ServerResponse): string => {
    const known = request.headers.cookie?.match(`${worldCookie}=([\\w-]+)`)?.[1];
    const id = known ?? crypto.randomUUID();
    if (!known)
      response.appendHeader('set-cookie', `${worldCookie}=${id}; Path=/; SameSite=Lax; HttpOnly`);
    return id;
  };

  const answer: Connect.NextHandleFunction = (request, response, next) => {
    const id = idOf(request, response);
    if (!serviceAddressPattern.test(request.url ?? '')) return next();
    void worldOf(id)(request, response);
  };

  const join = (server: ViteDevServer | PreviewServer) => {
    const { middlewares, config } = server;
    middlewares.use(phonePagesMiddleware(server));
    middlewares.use(answer);
    const who = createUsers().map(
      ({ username, firstName, lastName, about }) =>
        `  ${username.padEnd(12)}${firstName} ${lastName} ${about}`,
    );
    config.logger.info(
      `\nSign in as one of these. The password is "${samplePassword}".\n\n${who.join('\n')}\n`,
    );
    config.logger.info(
      `On a simulated phone: http://phone.localhost:${config.server.port}/sandbox/phone/\n`,
    );
  };
  return { name: 'sandbox', configureServer: join, configurePreviewServer: join };
}
