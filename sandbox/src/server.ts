import type { IncomingMessage, ServerResponse } from 'node:http';
import { getRequestListener } from '@hono/node-server';
import type { Connect, Plugin } from 'vite';
import { createSandbox, isServiceAddress, type Sandbox } from './sandbox';
import { samplePassword } from './world';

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
    if (!isServiceAddress(new URL(request.url ?? '/', 'http://localhost').pathname)) return next();
    const world = worldOf(request, response);
    void getRequestListener((asked) => world.fetch(asked))(request, response);
  };

  const greet = (addresses?: { local: string[] } | null) => {
    console.log(`\nThe portal is open at ${addresses?.local[0] ?? ''}`);
    console.log(`Sign in as admin, employee, staff, advisor or newcomer. The password is "${samplePassword}".\n`);
  };

  return {
    name: 'sandbox',
    configureServer(server) {
      server.middlewares.use(answer);
      server.httpServer?.once('listening', () => setTimeout(() => greet(server.resolvedUrls)));
    },
    configurePreviewServer(server) {
      server.middlewares.use(answer);
      server.httpServer.once('listening', () => setTimeout(() => greet(server.resolvedUrls)));
    },
  };
}
