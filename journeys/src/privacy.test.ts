import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import {
  addServiceCondition,
  heading,
  openFromNavigation,
  signedInPage,
  signIn,
  signOut,
  visitorPage,
} from './walk';

const otherOrigin = 'https://elsewhere.example';

/** Simulates another site, and records the requests to it. */
async function otherSite(page: Page, content = '') {
  const requests: string[] = [];
  await page.context().route(`${otherOrigin}/**`, (route) => {
    const request = route.request();
    requests.push(`${new URL(request.url()).pathname} ${request.postData() ?? ''}`.trim());
    return route.fulfill({ contentType: 'text/html', body: content });
  });
  return requests;
}

test('Service responses aren’t left in the browser for the next user', async () => {
  const page = await visitorPage();
  const requests = new Set<string>();
  page.on('response', (response) => {
    if (response.request().method() === 'GET' && /-rem\/|\/token$/.test(response.url()))
      requests.add(response.url());
  });
  await signIn(page, 'admin');
  await openFromNavigation(page, 'Payroll');
  // The dashboard has the same button. So wait until the payroll is open.
  await heading(page, 'Payroll').waitFor();
  await page
    .getByRole('button', { name: /^(Start|Continue)/ })
    .first()
    .click();
  await page.getByText('How do you want to start?').waitFor();
  await signOut(page);
  await page.getByRole('heading', { name: 'Sign in' }).waitFor();
  const cachedAddresses = await page.evaluate(
    async (addresses) => {
      const cached: string[] = [];
      for (const address of addresses) {
        await fetch(address, { cache: 'only-if-cached', mode: 'same-origin' }).then(
          () => cached.push(address),
          () => undefined,
        );
      }
      return cached;
    },
    [...requests],
  );
  expect([...requests].filter((address) => address.includes('/payees/'))).toHaveLength(1);
  expect(cachedAddresses).toEqual([]);
});

test('Closing the page while signing out still ends the session', async () => {
  const page = await signedInPage('admin');
  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  const nextPage = await page.context().newPage();
  await addServiceCondition(page, { address: 'closeClient', delay: 5000 });
  await signOut(page);
  await page.getByText('Signing out').waitFor();
  await page.close({ runBeforeUnload: true });
  await expect
    .poll(async () => {
      const cookies = await nextPage.context().cookies();
      return cookies.some(({ value }) => value === 'ACTIVE');
    })
    .toBe(false);
  await nextPage.goto(inject('address'));
  await nextPage.getByRole('heading', { name: 'Sign in' }).waitFor();
});

test('A form inside a notice can’t send a user’s password to another site', async () => {
  const page = await visitorPage({ path: '/unsupported.html' });
  const requests = await otherSite(page);
  await page.route('**/landing_remote/json', async (route) => {
    const response = await route.fetch();
    const json = await response.json();
    const message = `<form method="post" action="${otherOrigin}/take"><input name="secret" value="x"><button>Go on</button></form>`;
    json.transferObject.window.jspVars.deployedPhonegapRegistries['quondowntime-msg'] = {
      'display.downtime': 'show',
      'downtime.title': 'Sign in here.',
      'downtime.message': message,
    };
    await route.fulfill({ response, json });
  });
  await page.goto(inject('address'));
  const blockedDirective = page.evaluate(
    () =>
      new Promise((resolve) =>
        document.addEventListener('securitypolicyviolation', (event) =>
          resolve(event.effectiveDirective),
        ),
      ),
  );
  await page.getByRole('button', { name: 'Go on' }).click({ noWaitAfter: true });
  expect(await blockedDirective).toBe('form-action');
  expect(requests).toEqual([]);
});

test('A report on another site can’t navigate the portal’s own window', async () => {
  const page = await visitorPage();
  await otherSite(page, `<script>document.title = opener ? 'Opener' : 'Alone'</script>`);
  const opening = page.waitForEvent('popup');
  await page.evaluate((location) => {
    const opened = window.open('/content/downloadPlaceholder.html')!;
    addEventListener('message', () => opened.postMessage(JSON.stringify({ location }), '*'), {
      once: true,
    });
  }, `${otherOrigin}/report`);
  const report = await opening;
  await report.waitForURL(`${otherOrigin}/report`);
  expect(await report.title()).toBe('Alone');
});
