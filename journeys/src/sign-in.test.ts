import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  chooseCompany,
  expectAccessible,
  heading,
  openFromNavigation,
  signedInPage,
  signIn,
  signOut,
  visitorPage,
} from './walk';

test('an administrator signs in, moves between applications, goes back, reloads and signs out', async () => {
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

test('wrong passwords, locked users and lost connections say what to do', async () => {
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

test('a second tab is signed in too, keeps its own place, and goes on for nobody else', async () => {
  const page = await visitorPage();
  const second = await page.context().newPage();
  await second.goto(page.url());
  await second.locator('#username').waitFor();
  await signIn(page, 'admin');
  await openFromNavigation(page, 'Tasks');
  await heading(second, /Nora/).waitFor();
  await heading(page, 'Tasks').waitFor();

  await page.request.delete('/sandbox/sessions');
  await page.reload();
  await signIn(page, 'employee');
  await heading(page, /Marisol/).waitFor();
  await heading(second, /Marisol/).waitFor();
});

test('a late answer for the company that was left changes nothing', async () => {
  const page = await signedInPage('admin');
  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  await addServiceCondition(page, { address: 'A10088/requests', delay: 600, times: 1 });
  const asked = page.waitForRequest(/A10088\/requests/);
  const late = page.waitForResponse(/A10088\/requests/);
  await chooseCompany(page, 'Finch Street');
  await asked;
  await chooseCompany(page, 'Juniper');
  await late;
  await expect.poll(() => page.title()).toContain('Juniper & Finch Bakery (0071 4482), Tasks');
  expect(page.url()).toContain('clients=A10071');
});

test('staff, advisers and newcomers each get their own start; staff may use Spanish', async () => {
  const staff = await signedInPage('staff', { path: '/?lang=es' });
  await heading(staff, 'Nos alegra verle, Theo').waitFor();
  const advisor = await signedInPage('advisor');
  await expect.poll(() => advisor.title()).toBe('Advisor Console, Advisor Console');
});

test('whoever has left the sign-in open for half an hour is told to begin anew, and signs in', async () => {
  const page = await visitorPage();
  await page.clock.install();
  await page.reload();
  await page.locator('#username').waitFor();
  // The timer only starts once the form is ready, so the clock may have to be moved several times.
  const told = page.getByText('inactive for 30 minutes');
  await expect.poll(() => page.clock.fastForward('30:01').then(() => told.count())).toBe(1);
  await expectAccessible(page);
  await button(page, 'Refresh').click();
  await page.clock.resume();
  await signIn(page, 'admin');
  await heading(page, /Nora/).waitFor();
});
