import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  chooseClient,
  heading,
  hoursField,
  openFromNavigation,
  openPayEntry,
  payee,
  signedInPage,
  signIn,
  visitorPage,
} from './walk';

const payroll = '/#?app=PAYROLL_HTML&clients=A10071';
const hours = (page: Page) => hoursField(page, 'Alvarez');
/** Returns who has which client open, such as "admin 0071 4482". */
async function openClients(page: Page): Promise<string[]> {
  const answer = await page.request.get('/sandbox/client-access');
  const accesses: { client: string; username: string }[] = await answer.json();
  return accesses.map(({ username, client }) => `${username} ${client}`);
}

test('Staff who open a client by a link hold it open until they return to their dashboard', async () => {
  const page = await signedInPage('staff', { path: '/#?app=PAYROLL_HTML' });
  const waysHome = [
    () => openFromNavigation(page, 'Dashboard'),
    () => button(page, /Back to dashboard/).click(),
  ];
  await chooseClient(page, 'Juniper');
  for (const goHome of waysHome) {
    await heading(page, 'Payroll').waitFor();
    await expect.poll(() => openClients(page)).toEqual(['staff 0071 4482']);
    expect(await page.evaluate('quon.state.mode')).toBe('applications');
    await goHome();
    await heading(page, /Theo/).waitFor();
    await expect.poll(() => openClients(page)).toEqual([]);
    expect(await page.evaluate('quon.state.mode')).toBe('support');
    await openFromNavigation(page, 'Payroll');
  }
});

test('After switching clients, Back shows the current client’s payrolls and not a missing one', async () => {
  const page = await signedInPage('staff', { path: '/#?app=PAYROLL_HTML' });
  await chooseClient(page, 'Juniper');
  const startButton = button(page, /^Start payroll/).first();
  await startButton.click();
  await button(page, 'Enter pay').click();
  await hours(page).waitFor();
  await button(page, /Juniper/).click();
  await page.getByLabel('Company name or ID').fill('finch');
  await button(page, /^Finch Street/).click();
  await startButton.waitFor();
  await page.goBack();
  expect(page.url()).toContain('route=payroll');
  await startButton.waitFor();
  expect(await page.getByText('This isn’t available').count()).toBe(0);
});

test('Two users working for the same client can both save at once, as saving opens the client for them', async () => {
  const nora = await signedInPage('admin', { path: payroll });
  await openPayEntry(nora);
  const theo = await signedInPage('staff', {
    sameSandboxAs: nora,
    path: '/?lang=es#?app=PAYROLL_HTML',
  });
  await chooseClient(theo, 'Juniper');
  await button(theo, /^(Iniciar nómina|Continuar)/)
    .first()
    .click();
  expect(await openClients(nora)).toEqual(['admin 0071 4482']);

  const second = await nora.context().newPage();
  await second.goto(payroll);
  await heading(second, 'Payroll').waitFor();
  await expect.poll(() => openClients(nora)).toEqual(['admin 0071 4482', 'admin 0071 4482']);
  await second.close({ runBeforeUnload: true });
  await expect.poll(() => openClients(nora)).toEqual(['admin 0071 4482']);

  await button(theo, 'Ingresar pagos').click();
  await payee(theo, 'Alvarez').waitFor();
  expect(await openClients(nora)).toEqual(['staff 0071 4482']);

  await hours(nora).fill('41.25');
  await button(nora, 'Save').click();
  await button(nora, 'Saved').waitFor();
  expect(await openClients(nora)).toEqual(['admin 0071 4482']);
});

test('Saving waits until the client is open, and opens it again if that failed before', async () => {
  const page = await visitorPage({ path: payroll });
  await addServiceCondition(page, { address: 'openClient', status: 400, times: 1 });
  await signIn(page, 'admin');
  await openPayEntry(page);
  expect(await openClients(page)).toEqual([]);
  await hours(page).fill('40');
  await addServiceCondition(page, { address: 'openClient', delay: 1000, times: 1 });
  await button(page, 'Save').click();
  await button(page, 'Saved').waitFor();
  expect(await openClients(page)).toEqual(['admin 0071 4482']);
});
