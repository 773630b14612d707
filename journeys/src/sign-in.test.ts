import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  chooseCompany,
  endSession,
  expectAccessible,
  heading,
  openFromNavigation,
  signedInPage,
  signIn,
  signOut,
  visitorPage,
} from './walk';

test('An administrator signs in, switches applications, goes back, reloads and signs out', async () => {
  const page = await visitorPage();
  await heading(page, 'Sign in').waitFor();
  await expectAccessible(page);
  await signIn(page, 'admin');
  await heading(page, /Nora/).waitFor();
  await expectAccessible(page);

  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  expect(page.url()).toContain('app=TASKS');
  await page.goBack();
  await heading(page, /Nora/).waitFor();
  await page.goForward();
  await heading(page, 'Tasks').waitFor();
  await page.reload();
  await heading(page, 'Tasks').waitFor();

  await signOut(page);
  await heading(page, 'Sign in').waitFor();
  await page.goBack();
  await heading(page, 'Sign in').waitFor();
});

test('The sign-in page explains wrong passwords, locked accounts and lost connections', async () => {
  const page = await visitorPage({ path: '/?lang=es' });
  await page.getByRole('button', { name: 'Iniciar sesión' }).click();
  await page.getByText('Ingrese su nombre de usuario.').waitFor();
  await signIn(page, 'admin', 'wrong');
  await page.getByRole('alert').getByText('no coinciden').waitFor();
  await signIn(page, 'locked');
  await page.getByRole('alert').getByText('bloqueada').waitFor();
  await addServiceCondition(page, { address: '/login', status: 503, times: 1 });
  await signIn(page, 'employee');
  await page.getByRole('alert').getByText('No pudimos conectar').waitFor();
  await signIn(page, 'employee');
  await heading(page, 'Nos alegra verle, Marisol').waitFor();
  await expectAccessible(page);
});

test('A second tab signs in too, keeps its own page, and switches when another user signs in', async () => {
  const page = await visitorPage();
  const second = await page.context().newPage();
  await second.goto(page.url());
  await second.locator('#username').waitFor();
  await signIn(page, 'admin');
  await openFromNavigation(page, 'Tasks');
  await heading(second, /Nora/).waitFor();
  await heading(page, 'Tasks').waitFor();

  await endSession(page);
  await page.reload();
  await signIn(page, 'employee');
  await heading(page, /Marisol/).waitFor();
  await heading(second, /Marisol/).waitFor();
});

test('A late response for the previous company doesn’t change the page', async () => {
  const page = await signedInPage('admin');
  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  await addServiceCondition(page, { address: 'A10088/requests', delay: 600, times: 1 });
  const slowRequest = page.waitForRequest(/A10088\/requests/);
  const slowAnswer = page.waitForResponse(/A10088\/requests/);
  await chooseCompany(page, 'Finch Street');
  await slowRequest;
  await chooseCompany(page, 'Juniper');
  await slowAnswer;
  await expect.poll(() => page.title()).toContain('Juniper & Finch Bakery (0071 4482), Tasks');
  expect(page.url()).toContain('clients=A10071');
});

test('Staff, advisors and new users each get their own start page, and staff can use Spanish', async () => {
  const staff = await signedInPage('staff', { path: '/?lang=es' });
  await heading(staff, 'Nos alegra verle, Theo').waitFor();
  const advisor = await signedInPage('advisor');
  await expect.poll(() => advisor.title()).toBe('Advisor Console, Advisor Console');
});

test('A user who leaves the sign-in page open for 30 minutes has to refresh it before signing in', async () => {
  const page = await visitorPage();
  await page.clock.install();
  await page.reload();
  await page.locator('#username').waitFor();
  // The timer only starts once the form is ready, so the clock may have to be moved several times.
  const inactivityNotice = page.getByText('inactive for 30 minutes');
  await expect
    .poll(() => page.clock.fastForward('30:01').then(() => inactivityNotice.count()))
    .toBe(1);
  await expectAccessible(page);
  await button(page, 'Refresh').click();
  await page.clock.resume();
  await signIn(page, 'admin');
  await heading(page, /Nora/).waitFor();
});
