import type { Page } from 'playwright-core';
import { expect, inject, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  heading,
  phoneSize,
  signedInPage,
  type VisitOptions,
  visitorPage,
  waitForText,
} from './walk';

/** Returns the parameters of the address, such as "app=TASKS", in alphabetical order. */
function addressParameters(page: Page): string[] {
  const { hash } = new URL(page.url());
  const parameters = new URLSearchParams(hash.replace('#?', ''));
  return Array.from(parameters, ([name, value]) => `${name}=${value}`).sort();
}
const encodedJson = (value: unknown) => encodeURIComponent(JSON.stringify(value));
const recordDrawer = 'drawer=vandrel.app.party.adminPartyDrawer.overviewDrawer';

test('An emailed link opens its application, company and drawer after signing in, and a reload stays there', async () => {
  const context = encodedJson({ drawerType: 'appDrawer', ssoCaid: 'A10088', weid: 'W1024' });
  const page = await signedInPage('admin', {
    path: `/#?app=TSK&clients=A10088&${recordDrawer}&drawerContext=${context}`,
  });
  await page.getByRole('dialog', { name: /Abara/ }).waitFor();
  await expect.poll(() => page.title()).toBe('Finch Street Catering (0088 1720), Tasks');
  const address = ['app=TASKS', 'clients=A10088', 'mode=admin'];
  expect(addressParameters(page)).toEqual(address);
  await page.reload();
  await heading(page, 'Tasks').waitFor();
  expect(addressParameters(page)).toEqual(address);
  expect(await page.getByRole('dialog').count()).toBe(0);
});

test('A broken link opens what it can and tells the user once', async () => {
  const page = await signedInPage('employee', {
    path: `/?lang=es#?app=GONE&clients=A10088&panel=gone&${recordDrawer}&drawerContext=%7B%22weid`,
  });
  await heading(page, /Marisol/).waitFor();
  const notice = page.getByText('Abrimos lo que fue posible');
  await notice.waitFor();
  await expectAccessible(page);
  await button(page, 'Aceptar').click();
  await expect.poll(() => notice.count()).toBe(0);
  expect(addressParameters(page)).toEqual(['app=DASHBOARD_EMP', 'clients=A10071', 'mode=employee']);
});

test('A user without a company requests access to one, and learns why the request was refused', async () => {
  const page = await signedInPage('newcomer');
  await heading(page, 'Request access to your company').waitFor();
  await expectAccessible(page);

  // If the start fails for another reason, the requests that were sent early are repeated.
  await addServiceCondition(page, { address: 'applicationRemote/load', status: 500, times: 2 });
  await page.reload();
  await heading(page, 'Something went wrong').waitFor();
  await button(page, 'Reload').click();
  await heading(page, 'Request access to your company').waitFor();
  const requestAccess = async (companyId: string, answer: string) => {
    await page.getByLabel('Company ID', { exact: true }).fill(companyId);
    await button(page, 'Send request').click();
    await waitForText(page, answer);
  };
  await requestAccess('0099 9999', 'We couldn’t find a company with this ID.');
  await expectAccessible(page);
  await requestAccess('0093 0028', 'You already have access to this company.');
  await requestAccess('0093 0011', 'This company isn’t ready yet');
  await requestAccess('0093 0035', 'Your request wasn’t sent.');
  await addServiceCondition(page, {
    address: 'saveChangeRequestForUser',
    status: 503,
    isDone: true,
    times: 1,
  });
  await requestAccess('0071 4482', 'We’re not sure whether your request was sent.');
  await requestAccess('0071 4482', 'Your request has been sent.');
  await requestAccess('0071 4482', 'You’ve already requested access to this company.');
  await button(page, 'Sign out').click();
  await button(page, 'Leave without saving').click();
  await heading(page, 'Sign in').waitFor();
});

const windows = 'Mozilla/5.0 (Windows NT 10.0; Win64; x64; rv:100.0) Gecko/20100101 Firefox/100.0';
const mac =
  'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/14.1 Safari/605.1.15';
const iphone =
  'Mozilla/5.0 (iPhone; CPU iPhone OS 14_8 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/14.1 Mobile Safari/604.1';

test.each([
  [windows, 'FIREFOX 100', 'Microsoft Edge'],
  [mac, 'SAFARI 14', 'Safari'],
  [iphone, 'SAFARI 14', undefined],
])('A user with an outdated browser is told what to do: %s', async (userAgent, name, badge) => {
  const page = await visitorPage({ userAgent });
  await page.getByText(name).waitFor();
  await expectAccessible(page);
  await expect.poll(() => page.getByRole('link').allTextContents()).toEqual(badge ? [badge] : []);
  await expect.poll(() => page.getByText('latest update of your phone').isVisible()).toBe(!badge);
});

test.each([
  ['', 'a browser'],
  ['?browserName=Firefox&browserVersion=0', 'a version of Firefox'],
  [
    '?browserName=Samsung+Internet&browserVersion=x&browserName=Other',
    'a version of Samsung Internet',
  ],
])('The page for outdated browsers at "%s" names %s', async (parameters, name) => {
  const page = await visitorPage({ path: `/unsupported.html${parameters}` });
  await expect.poll(() => page.locator('#current-browser').textContent()).toBe(name);
});

test('The response to a silent sign-in goes only to the portal page that is waiting for it', async () => {
  const page = await visitorPage();
  /** Loads the page in a frame, and returns its message. The page may wait until it is asked. */
  const messageOf = (path: string, { isAsked }: { isAsked: boolean }) =>
    page.evaluate(
      ({ address, mustAsk }) =>
        new Promise((resolve) => {
          addEventListener('message', ({ data, source }) => {
            if (data !== 'ready') return resolve(data);
            const { port1, port2 } = new MessageChannel();
            port1.onmessage = (reply) => resolve(reply.data);
            if (mustAsk) (source as Window).postMessage({}, '*', [port2]);
          });
          document.body.append(Object.assign(document.createElement('iframe'), { src: address }));
        }),
      { address: path, mustAsk: isAsked },
    );
  const url = (path: string) => new URL(path, inject('address')).href;
  const shell = '/content/oidc-silent-redirect.html?state=1&code=2';
  expect(await messageOf(shell, { isAsked: false })).toEqual({
    source: 'oidc-client',
    url: url(shell),
    keepOpen: false,
  });
  const assistant = '/assistant/oidc-silent-redirect.html?state=3';
  expect(await messageOf(assistant, { isAsked: true })).toEqual({
    result: { url: url(assistant) },
  });
});

test('A report window waits for its address, and opens web addresses only', async () => {
  const page = await visitorPage();
  const opening = page.waitForEvent('popup');
  await page.evaluate(() => {
    const opened = open('/content/downloadPlaceholder.html')!;
    addEventListener('message', ({ data, source }) => {
      if (data !== 'ready' || source !== opened) return;
      for (const location of [
        'javascript:document.title="Taken"',
        undefined,
        '/unsupported.html',
      ]) {
        opened.postMessage(JSON.stringify({ location }), '*');
      }
      opened.postMessage('no report', '*');
    });
  });
  const report = await opening;
  await report.waitForURL('**/unsupported.html');
  expect(await report.title()).toBe('Update your browser');
});

/** Opens the portal as in the phone app, whose web view adds a `nativeBridge`. */
async function openPhoneApp(options: VisitOptions = {}) {
  const page = await visitorPage({ path: '/unsupported.html', ...phoneSize, ...options });
  await page.addInitScript(() => {
    const hide = () => undefined;
    Object.assign(globalThis, { nativeBridge: { splashscreen: { hide } } });
  });
  await page.goto('/');
  return page;
}

test('In the phone app, the portal starts once the phone and network are ready, and browsers skip the app’s code', async () => {
  const page = await openPhoneApp();
  await button(page, 'OK').click();
  expect(await page.locator('#username').count()).toBe(0);
  await page.context().setOffline(true);
  await page.evaluate(() => document.dispatchEvent(new Event('deviceready')));
  await page.getByText('You’re offline').waitFor();
  await page.context().setOffline(false);
  await heading(page, 'Sign in').waitFor();
  await expectAccessible(page);
  expect(await page.evaluate('vandrelDynamic.landing.featureSwitches.USE_NEW_REPO_ENT')).toBe(true);

  const browser = await signedInPage('admin');
  await heading(browser, /Nora/).waitFor();
  const scripts = await browser.evaluate(() =>
    performance.getEntriesByType('resource').map(({ name }) => name),
  );
  expect(scripts.filter((name) => /phone|push|watch/.test(name))).toEqual([]);
});
