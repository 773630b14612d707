import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  heading,
  openFromNavigation,
  postToService,
  signedInPage,
  signIn,
  signOut,
  visitorPage,
} from './walk';

/** The requests that the page sends before it knows the user. */
const startRequests = ['applicationRemote/load', 'v1/preferences', 'v1/checkAppAvailability'];

/** Records these requests of the page, such as "v1/preferences", and the user's guid if it is sent. */
function recordStartRequests(page: Page) {
  const requests: string[] = [];
  page.on('request', (request) => {
    const address = startRequests.find((one) => request.url().includes(one));
    const guid = request.headers()['vndl_prl_vl'];
    if (address) requests.push(guid ? `${address} ${guid}` : address);
  });
  return requests;
}

async function openDashboardOfNora() {
  const page = await signedInPage('admin');
  await heading(page, /Nora/).waitFor();
  return page;
}

test('A returning user’s data is requested only once, before the portal knows who they are', async () => {
  const page = await openDashboardOfNora();
  const requests = recordStartRequests(page);
  let beforeReply: string[] = [];
  await page.route('**/landing_remote/json', async (route) => {
    await expect.poll(() => requests.length, { timeout: 20_000 }).toBe(3);
    beforeReply = [...requests];
    await route.continue();
  });
  await page.reload();
  await heading(page, /Nora/).waitFor();
  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  expect(beforeReply).toHaveLength(3);
  expect(requests).toEqual(['applicationRemote/load guid-admin-okafor', ...startRequests.slice(1)]);
});

test('When another user signs in, nothing of the previous user’s session is shown or used', async () => {
  const page = await openDashboardOfNora();
  // Lists store the last search in the same way.
  await page.evaluate(() => sessionStorage.setItem('searched', 'by Nora'));
  const requests = recordStartRequests(page);
  const loading = page.waitForResponse(/applicationRemote\/load/);
  await page.route('**/landing_remote/json', async (route) => {
    const answer = await loading;
    expect(answer.status()).toBe(200);
    const response = await route.fetch();
    const reply = await response.json();
    reply.transferObject.window._isLoginTransaction = true;
    await route.fulfill({ json: reply });
  });
  await page.reload();
  await signIn(page, 'employee');
  await heading(page, /Marisol/).waitFor();
  expect(requests.filter((request) => request.includes('load'))).toEqual([
    'applicationRemote/load guid-admin-okafor',
    'applicationRemote/load guid-employee-alvarez',
  ]);
  expect(await page.locator('body').innerText()).not.toContain('Nora');
  expect(await page.evaluate(() => sessionStorage.getItem('searched'))).toBeNull();
});

test('Going back after another user has signed in shows only the new user’s data', async () => {
  const page = await openDashboardOfNora();
  await page.goto('/unsupported.html');
  await postToService(page, '/landing_remote/login', { username: 'employee', password: 'sandbox' });
  const requests = recordStartRequests(page);
  await page.goBack();
  await heading(page, /Marisol/).waitFor();
  expect(requests).toContain('applicationRemote/load guid-employee-alvarez');
  expect(await page.locator('body').innerText()).not.toContain('Nora');
});

test.each([
  ['fails', { status: 500 }],
  ['is refused', { status: 401 }],
  ['is never answered', { delay: 10_000 }],
])('The dashboard opens even if an early request %s', async (_what, condition) => {
  const page = await openDashboardOfNora();
  // The page waits for all of these requests except the last one.
  for (const address of 'delay' in condition ? startRequests.slice(2) : startRequests)
    await addServiceCondition(page, { address, times: 1, ...condition });
  await page.reload();
  await heading(page, /Nora/).waitFor();
});

test('A refused early request doesn’t make the page reload again and again', async () => {
  const page = await openDashboardOfNora();
  await addServiceCondition(page, { address: startRequests[1]!, status: 401 });
  await addServiceCondition(page, { address: startRequests[0]!, delay: 1000 });
  await page.reload();
  await heading(page, /Nora/).waitFor();
});

test('Browser storage is kept per user even if the start-up response doesn’t name the user', async () => {
  const page = await openDashboardOfNora();
  await page.route('**/landing_remote/json', async (route) => {
    const response = await route.fetch();
    const reply = await response.json();
    delete reply.transferObject.window.smGuid;
    await route.fulfill({ json: reply });
  });
  await page.evaluate(() => localStorage.clear());
  await page.reload();
  await heading(page, /Nora/).waitFor();
  await expect
    .poll(() => page.evaluate(() => Object.keys(localStorage).join()))
    .toContain('lastCompany');
  const storedKeys = await page.evaluate(() => Object.keys(localStorage));
  expect(storedKeys.filter((key) => !key.startsWith('guid-admin-okafor'))).toEqual([
    'vandrel.app.landing.asker',
    'vandrel.app.landing.scripts',
  ]);
});

test('Users can sign in, and sign out in all tabs, with browser storage blocked', async () => {
  const page = await visitorPage();
  await page.context().addInitScript(() => {
    for (const name of ['localStorage', 'sessionStorage'])
      Object.defineProperty(window, name, {
        get() {
          throw new DOMException('Access is denied for this document.', 'SecurityError');
        },
      });
  });
  await page.reload();
  await signIn(page, 'admin');
  await heading(page, /Nora/).waitFor();
  const otherTab = await page.context().newPage();
  await otherTab.goto('/');
  await heading(otherTab, /Nora/).waitFor();
  await signOut(page);
  await otherTab.locator('#username').waitFor();
});
