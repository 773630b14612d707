import { preview } from 'vite';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { startOwnServices } from './own-services/services';
import {
  button,
  enabledButton,
  heading,
  hoursField,
  openFromNavigation,
  openPayEntry,
  signIn,
  signOut,
  visitorPage,
  waitForText,
} from './walk';

// The services of a firm that has only built a few of them. Their responses have other formats than
// those of the sandbox.
let services: Awaited<ReturnType<typeof startOwnServices>>;
let portal: Awaited<ReturnType<typeof preview>>;

beforeEach(async () => {
  services = await startOwnServices();
  process.env['SERVICES'] = services.address;
  portal = await preview({ logLevel: 'silent', preview: { port: 0, strictPort: false } });
});
afterEach(async () => {
  delete process.env['SERVICES'];
  await portal?.close();
  services?.close();
});

async function visit(username: string, password: string) {
  const page = await visitorPage({ baseURL: portal.resolvedUrls!.local[0] });
  await signIn(page, username, password);
  return page;
}

test('An employee clocks in, and is still shown as at work after a reload', async () => {
  const page = await visit('ben', 'butter');
  await heading(page, /Ben/).waitFor();
  await enabledButton(page, 'Clock in').click();
  await page.getByText('At work').waitFor();
  await page.reload();
  await page.getByText('At work').waitFor();
  expect(await page.getByText('About this link').count()).toBe(0);
});

test('An administrator enters pay for two employees and submits the payroll', async () => {
  const page = await visit('ada', 'flour');
  await heading(page, /Ada/).waitFor();
  await page.getByText('Not started').waitFor();
  await page.getByText('Submit by Tuesday, 5:00 PM').waitFor();
  await openFromNavigation(page, 'Payroll');
  await openPayEntry(page, 'Okafor');
  await hoursField(page, 'Okafor').fill('40');
  await hoursField(page, 'Marsh').fill('36');
  await button(page, 'Review and submit').click();
  await button(page, 'Save and continue').click();
  await button(page, 'Submit payroll').click();
  await page.getByText('Submit this payroll?').waitFor();
  await button(page, 'Submit payroll').last().click();
  await page.getByText('Your payroll is submitted').waitFor();
  // 40 hours at $24.50, and 36 hours at $31.
  await waitForText(page, '$2,096.00');
  await openFromNavigation(page, 'Dashboard');
  await page.getByText('Your people will be paid on Thursday, December 31.').waitFor();
});

test('An administrator finds an employee and opens their record and a document', async () => {
  const page = await visit('ada', 'flour');
  await openFromNavigation(page, 'People');
  await page.getByRole('searchbox').fill('cleo');
  await expect.poll(() => page.getByText('Okafor, Ben').count()).toBe(0);
  await page.getByText('Marsh, Cleo').click();
  await page.getByRole('link', { name: 'cleo@example.com' }).waitFor();
  await button(page, 'Close').click();

  await openFromNavigation(page, 'Documents');
  await page.getByText('Safety in the bakery').click();
  await page.getByText('Flour dust burns.').waitFor();
  await signOut(page);
  await heading(page, 'Sign in').waitFor();
});
