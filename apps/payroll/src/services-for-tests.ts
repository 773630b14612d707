import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject, provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { createServer as createVite } from 'vite';
import { vi } from 'vitest';

/** Two of the sample companies. */
export const bakery = { caid: 'A10071', displayId: '0071 4482', displayName: 'Juniper & Finch Bakery' };
export const catering = { caid: 'A10088', displayId: '0088 1720', displayName: 'Finch Street Catering' };

/** The sample services, as the page reaches them: by address. Each visitor finds a world of their own. */
export async function startServices() {
  const vite = await createVite({
    logLevel: 'silent',
    server: { middlewareMode: true, hmr: false, ws: false, watch: null },
    optimizeDeps: { noDiscovery: true, include: [] },
  });
  const server = createServer(vite.middlewares);
  await new Promise<void>((listening) => server.listen(0, listening));
  const address = `http://localhost:${(server.address() as AddressInfo).port}`;
  const ask = globalThis.fetch;

  return {
    /** From now on, until the test ends, requests are this user's. */
    async signIn(username: string, language = 'en') {
      const cookies = new Map<string, string>();
      const fetch = vi.fn<typeof globalThis.fetch>(async (url, init) => {
        const headers = new Headers(init?.headers);
        headers.set('cookie', [...cookies].map((pair) => pair.join('=')).join('; '));
        const answer = await ask(address + url, { ...init, headers });
        for (const [name = '', value = ''] of answer.headers.getSetCookie().map((one) => one.split(';')[0]!.split('=')))
          cookies.set(name, value);
        return answer;
      });
      vi.stubGlobal('fetch', fetch);
      provide(LocaleService, { getLocaleId: () => language } as LocaleService);
      const post = (url: string, body: unknown) => fetch(url, { method: 'POST', body: JSON.stringify(body) });
      await fetch('/landing_remote/json');
      await post('/landing_remote/login', { username, password: 'sandbox' });
      const entitlements = await post('/landing_remote/do/json/applicationRemote/getEntitlements', {});
      inject(ClientEntitlementsService).setComponentPermissions((await entitlements.json()).data);
      const answered = fetch.getMockImplementation()!;
      return {
        fetch,
        disturb: (condition: object) => post('/sandbox/conditions', condition),
        /** The next answer waits until it is let go. */
        holdNextAnswer() {
          let letGo!: () => void;
          const released = new Promise<void>((resolve) => {
            letGo = resolve;
          });
          fetch.mockImplementationOnce(async (url, init) => {
            const answer = await answered(url, init);
            await released;
            return answer;
          });
          return letGo;
        },
        /** The service does what it is asked, but the page never hears of it. */
        loseNextAnswer: () =>
          fetch.mockImplementationOnce(async (url, init) => {
            await answered(url, init);
            throw new TypeError('Failed to fetch');
          }),
      };
    },
    async stop() {
      vi.unstubAllGlobals();
      server.closeAllConnections();
      server.close();
      await vite.close();
    },
  };
}
