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
  /** By the id of the browser's sample data. The one that was used last comes last. */
  const listeners = new Map<string, Listener>();

  const listenerOf = (worldId: string): Listener => {
    const listener = listeners.get(worldId) ?? listenerTo(createSandbox());
    listeners.delete(worldId);
    listeners.set(worldId, listener);
    if (listeners.size > worldsKept) listeners.delete(listeners.keys().next().value!);
    return listener;
  };

  /**
   * Returns the id of the browser's sample data. The cookie is already set with the page, as the
   * page then sends several requests at once.
   */
  const worldIdOf = (request: IncomingMessage, response: ServerResponse): string => {
    const cookieValue = request.headers.cookie?.match(`${worldCookie}=([\\w-]+)`)?.[1];
    if (cookieValue) return cookieValue;
    const id = crypto.randomUUID();
    response.appendHeader('set-cookie', `${worldCookie}=${id}; Path=/; SameSite=Lax; HttpOnly`);
    return id;
  };

  const answer: Connect.NextHandleFunction = (request, response, next) => {
    const worldId = worldIdOf(request, response);
    if (!serviceAddressPattern.test(request.url ?? '')) return next();
    const listener = listenerOf(worldId);
    void listener(request, response);
  };

  const addTo = (server: ViteDevServer | PreviewServer) => {
    const { middlewares, config } = server;
    middlewares.use(phonePagesMiddleware(server));
    middlewares.use(answer);
    const userLines = createUsers().map(
      ({ username, firstName, lastName, about }) =>
        `  ${username.padEnd(12)}${firstName} ${lastName} ${about}`,
    );
    config.logger.info(
      `\nSign in as one of these. The password is "${samplePassword}".\n\n${userLines.join('\n')}\n`,
    );
    config.logger.info(
      `On a simulated phone: http://phone.localhost:${config.server.port}/sandbox/phone/\n`,
    );
  };
  return { name: 'sandbox', configureServer: addTo, configurePreviewServer: addTo };
}
