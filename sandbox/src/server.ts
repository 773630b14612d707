import type { IncomingMessage, ServerResponse } from 'node:http';
import { getRequestListener } from '@hono/node-server';
import type { Connect, Plugin, PreviewServer, ViteDevServer } from 'vite';
import { createSandbox, type Sandbox } from './sandbox';
import { serviceAddress } from './service-address';
import { samplePassword, users } from './users';

const worldCookie = 'sandbox_world';
const worldsKept = 64;

/** Puts the sandbox behind the portal: one world for each browser, so that people and tests don't meet. */
export function sandboxServer(): Plugin {
  const worlds = new Map<string, Sandbox>();

  const worldOf = (request: IncomingMessage, response: ServerResponse): Sandbox => {
    const known = request.headers.cookie?.match(`${worldCookie}=([\\w-]+)`)?.[1];
    const id = known ?? crypto.randomUUID();
    const world = worlds.get(id) ?? createSandbox();
    worlds.delete(id);
    worlds.set(id, world);
    if (worlds.size > worldsKept) worlds.delete(worlds.keys().next().value!);
    if (!known) response.appendHeader('set-cookie', `${worldCookie}=${id}; Path=/; SameSite=Lax; HttpOnly`);
    return world;
  };

  const answer: Connect.NextHandleFunction = (request, response, next) => {
    if (!serviceAddress.test(request.url ?? '')) return next();
    const world = worldOf(request, response);
    void getRequestListener((asked) => world.fetch(asked))(request, response);
  };

  const join = ({ middlewares, config }: ViteDevServer | PreviewServer) => {
    middlewares.use(answer);
    const who = users().map(({ username, firstName, lastName, about }) => `  ${username.padEnd(12)}${firstName} ${lastName} ${about}`);
    config.logger.info(`\nSign in as one of these. The password is "${samplePassword}".\n\n${who.join('\n')}\n`);
  };
  return { name: 'sandbox', configureServer: join, configurePreviewServer: join };
}
