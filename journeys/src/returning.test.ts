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

const questions = ['applicationRemote/load', 'v1/preferences', 'v1/checkAppAvailability'];

/** Records which of these services the page calls, and the user's guid in each request. */
function listen(page: Page) {
  const asked: string[] = [];
  page.on('request', (request) => {
    const question = questions.find((one) => request.url().includes(one));
    if (question)
      asked.push([question, request.headers()['vndl_prl_vl']].filter(Boolean).join(' '));
  });
  return asked;
}

async function nora() {
  const page = await signedInPage('admin');
  await heading(page, /Nora/).waitFor();
  return page;
}

test('A returning user’s data is requested only once, before the portal knows who they are', async () => {
  const page = await nora();
  const asked = listen(page);
  let beforeReply: string[] = [];
  await page.route('**/landing_remote/json', async (route) => {
    await expect.poll(() => asked.length, { timeout: 20_000 }).toBe(3);
    beforeReply = [...asked];
    await route.continue();
  });
  await page.reload();
  await heading(page, /Nora/).waitFor();
  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  expect(beforeReply).toHaveLength(3);
  expect(asked).toEqual(['applicationRemote/load guid-admin-okafor', ...questions.slice(1)]);
});

test('When another user signs in, nothing of the previous user’s session is shown or used', async () => {
  const page = await nora();
  // Lists store the last search in the same way.
  await page.evaluate(() => sessionStorage.setItem('searched', 'by Nora'));
  const asked = listen(page);
  const answered = page.waitForResponse(/applicationRemote\/load/);
  await page.route('**/landing_remote/json', async (route) => {
    expect((await answered).status()).toBe(200);
    const response = await route.fetch();
    const reply = await response.json();
    reply.transferObject.window._isLoginTransaction = true;
    await route.fulfill({ json: reply });
  });
  await page.reload();
  await signIn(page, 'employee');
  await heading(page, /Marisol/).waitFor();
  expect(asked.filter((question) => question.includes('load'))).toEqual([
    'applicationRemote/load guid-admin-okafor',
    'applicationRemote/load guid-employee-alvarez',
  ]);
  expect(await page.locator('body').innerText()).not.toContain('Nora');
  expect(await page.evaluate(() => sessionStorage.getItem('searched'))).toBeNull();
});

test('Going back after another user has signed in shows only the new user’s data', async () => {
  const page = await nora();
  await page.goto('/unsupported.html');
  await postToService(page, '/landing_remote/login', { username: 'employee', password: 'sandbox' });
  const asked = listen(page);
  await page.goBack();
  await heading(page, /Marisol/).waitFor();
  expect(asked).toContain('applicationRemote/load guid-employee-alvarez');
  expect(await page.locator('body').innerText()).not.toContain('Nora');
});

test.each([
  ['fails', { status: 500 }],
  ['is refused', { status: 401 }],
  ['is never answered', { delay: 10_000 }],
])('The dashboard opens even if an early request %s', async (_what, condition) => {
  const page = await nora();
  // The page waits for all of these requests except the last one.
  for (const address of 'delay' in condition ? questions.slice(2) : questions)
    await addServiceCondition(page, { address, times: 1, ...condition });
  await page.reload();
  await heading(page, /Nora/).waitFor();
});

test('A refused early request doesn’t make the page reload again and again', async () => {
  const page = await nora();
  await addServiceCondition(page, { address: questions[1]!, status: 401 });
  await addServiceCondition(page, { address: questions[0]!, delay: 1000 });
  await page.reload();
  await heading(page, /Nora/).waitFor();
});

test('Browser storage is kept per user even if the start-up response doesn’t name the user', async () => {
  const page = await nora();
  await page.route('**/landing_remote/json', async (route) => {
    const reply = await (await route.fetch()).json();
    delete reply.transferObject.window.smGuid;
    await route.fulfill({ json: reply });
  });
  await page.evaluate(() => localStorage.clear());
  await page.reload();
  await heading(page, /Nora/).waitFor();
  await expect
    .poll(() => page.evaluate(() => Object.keys(localStorage).join()))
    .toContain('lastCompany');
  const kept = await page.evaluate(() => Object.keys(localStorage));
  expect(kept.filter((key) => !key.startsWith('guid-admin-okafor'))).toEqual([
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
  const other = await page.context().newPage();
  await other.goto('/');
  await heading(other, /Nora/).waitFor();
  await signOut(page);
  await other.locator('#username').waitFor();
});
