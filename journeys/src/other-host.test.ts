import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { getRequestListener } from '@hono/node-server';
import { preview } from 'vite';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { buildRelease } from './release';
import { heading, openFromNavigation, signIn, visitorPage } from './walk';

/**
 * Serves services, pictures and classic applications. The portal's own host only has the page and
 * the sign-in.
 */
const otherHost = createServer();
const originOf = (server: typeof otherHost) =>
  `http://localhost:${(server.address() as AddressInfo).port}`;
let portal: Awaited<ReturnType<typeof preview>>;

beforeAll(async () => {
  await new Promise<void>((resolve) => otherHost.listen(0, resolve));
  const host = originOf(otherHost);
  const settings = {
    IMAGE_HOSTS: host,
    REQUEST_HOSTS: host,
    FRAME_HOSTS: host,
    PORTAL_DOMAIN: 'localhost',
  };
  const outDir = await buildRelease('other-host', settings);
  portal = await preview({
    logLevel: 'silent',
    build: { outDir },
    preview: { port: 0, strictPort: false },
  });
  otherHost.on('request', getRequestListener(answer));
}, 180_000);

afterAll(async () => {
  otherHost.closeAllConnections();
  otherHost.close();
  await portal?.close();
});

const requestedPaths: string[] = [];

/** Returns its own pictures and pages. All other requests go to the sandbox. */
async function answer(request: Request): Promise<Response> {
  const { pathname, search } = new URL(request.url);
  if (request.method !== 'OPTIONS') requestedPaths.push(pathname);
  if (pathname === '/users/nora.jpg') {
    const picture =
      '<svg xmlns="http://www.w3.org/2000/svg" width="40" height="40"><rect width="40" height="40"/></svg>';
    return new Response(picture, { headers: { 'content-type': 'image/svg+xml' } });
  }
  if (pathname === '/reports') {
    const silentPage = new URL(
      '/assistant/oidc-silent-redirect.html?code=1',
      portal.resolvedUrls!.local[0],
    );
    const page = `<h1>Reports of another host</h1><iframe src="${silentPage}"></iframe><output></output><script>
      addEventListener('message', ({ source }) => {
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = ({ data }) => { document.querySelector('output').textContent = data.result?.url; };
        source.postMessage({}, '*', [port2]);
      }, { once: true });
    </script>`;
    return new Response(page, { headers: { 'content-type': 'text/html' } });
  }
  const corsHeaders = {
    'access-control-allow-origin': request.headers.get('origin') ?? '',
    'access-control-allow-credentials': 'true',
    'access-control-allow-headers': request.headers.get('access-control-request-headers') ?? '',
    'access-control-allow-methods': 'GET, POST, PUT, DELETE',
  };
  if (request.method === 'OPTIONS')
    return new Response(null, { status: 204, headers: corsHeaders });
  const { method, headers } = request;
  const body = method === 'GET' ? undefined : await request.arrayBuffer();
  const answerOfPortal = await fetch(new URL(pathname + search, portal.resolvedUrls!.local[0]), {
    method,
    headers,
    body,
  });
  const type = answerOfPortal.headers.get('content-type') ?? '';
  return new Response(answerOfPortal.body, {
    status: answerOfPortal.status,
    headers: { ...corsHeaders, 'content-type': type },
  });
}

test('Services, pictures and frames can load from the hosts configured in the build', async () => {
  const page = await visitorPage({
    baseURL: portal.resolvedUrls!.local[0],
    path: '/unsupported.html',
  });
  const host = originOf(otherHost);
  // Changes the responses of the portal's host, so that they name the other host.
  const changes = [
    {
      address: '**/landing_remote/json',
      from: '"/photos-rem/workers","userCdnUrl":""',
      to: `"${host}/workers","userCdnUrl":"${host}/users"`,
    },
    {
      address: '**/htmlregistry.json',
      from: '"tovlik.landing.remote.url":""',
      to: `"tovlik.landing.remote.url":"${host}"`,
    },
    {
      address: '**/applicationRemote/load',
      from: '"url":"/landing_remote/classic/reports"',
      to: `"baseUrl":"${host}","url":"/reports"`,
    },
    { address: '**/v1/user-image/*', from: '{', to: '{"id":"nora"' },
  ];
  for (const { address, from, to } of changes) {
    await page.route(address, async (route) => {
      const response = await route.fetch();
      const text = await response.text();
      await route.fulfill({ response, body: text.replaceAll(from, to) });
    });
  }

  await page.goto('/');
  await signIn(page, 'admin');
  await heading(page, /Nora/).waitFor();
  expect(requestedPaths).toContain('/landing_remote/do/json/applicationRemote/getEntitlements');

  const picture = page.locator(`img[src="${host}/users/nora.jpg"]`).first();
  await expect
    .poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBe(40);

  await openFromNavigation(page, 'Classic reports');
  const frame = page.frameLocator('iframe[name=legacyAppIFrame]');
  await frame.getByRole('heading', { name: 'Reports of another host' }).waitFor();
  // A host of the same domain also receives the result of the assistant's silent sign-in.
  await frame.getByText('/assistant/oidc-silent-redirect.html?code=1').waitFor();
});
