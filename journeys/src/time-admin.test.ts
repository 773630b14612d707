import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  chooseCompany,
  enabledButton,
  expectAccessible,
  heading,
  menuitem,
  openFromNavigation,
  removeServiceConditions,
  row,
  signedInPage,
  signIn,
  signOut,
  tab,
  visitorPage,
} from './walk';

test('Text typed in a classic page is kept while other tabs are open, and each company has its own tabs', async () => {
  const page = await visitorPage({ path: '/#?clients=A10140' });
  const addresses: string[] = [];
  page.on('request', (request) => addresses.push(request.url()));
  await signIn(page, 'group');
  await page.getByRole('heading', { name: 'Status board' }).waitFor();
  await addServiceCondition(page, {
    address: 'GET_FEATURE_ACCESS_TEMPLATE_ASSIGNMENT_DATA',
    status: 500,
  });
  await openFromNavigation(page, 'Time & attendance');
  const retry = button(page, 'Try again').first();
  await retry.waitFor();
  await removeServiceConditions(page);
  await retry.click();
  await tab(page, 'Time cards').click();
  const note = page.frameLocator('[title^="Time cards"]').getByLabel('Note on Linh Nguyen');
  await note.fill('Left early');
  await tab(page, 'Overview').click();
  await tab(page, 'Time cards').click();
  await expect.poll(() => note.inputValue()).toBe('Left early');
  await expectAccessible(page);

  await chooseCompany(page, 'Larkspur Markets');
  await button(page, 'Stay').click();
  await expect.poll(() => note.inputValue()).toBe('Left early');
  await chooseCompany(page, 'Larkspur Markets');
  await button(page, 'Leave without saving').click();
  await tab(page, 'Reports').waitFor({ state: 'detached' });
  await tab(page, 'Status board').waitFor();
  expect(addresses.filter((address) => /token=/.test(address))).toEqual([]);
});

test('A classic page without a tab leads back to the previous tab, even after a reload', async () => {
  const page = await signedInPage('group', { path: '/#?app=TAA_ADMIN&clients=A10140' });
  await tab(page, 'Reports').click();
  await button(page, 'Actions').click();
  await menuitem(page, 'Configuration').click();
  const classic = page
    .frameLocator('[title^="Configuration"]')
    .getByRole('heading', { name: 'Classic configuration' });
  await classic.waitFor();
  await page.reload();
  await classic.waitFor();
  await page.getByRole('main').getByRole('link', { name: 'Time & attendance' }).click();
  await heading(page, 'Time & attendance').waitFor();
  await page.getByRole('tab', { name: 'Reports', selected: true }).waitFor();
});

test('An employee who clocks in appears on the status board, which stays as it was after viewing a person', async () => {
  const page = await signedInPage('employee');
  await enabledButton(page, 'Clock in').click();
  await enabledButton(page, 'Start meal').waitFor();
  await signOut(page);
  await signIn(page, 'admin');
  await openFromNavigation(page, 'Time & attendance');
  await tab(page, 'Status board').click();
  await row(page, /Alvarez, Marisol.*At work/)
    .first()
    .waitFor();
  await tab(page, 'Punches').click();
  await row(page, /Alvarez, Marisol.*Clock in.*Portal/)
    .first()
    .waitFor();
  await expectAccessible(page);
  await signOut(page);

  await signIn(page, 'group');
  await chooseCompany(page, 'Larkspur Markets');
  await openFromNavigation(page, 'Time & attendance');
  await tab(page, 'Status board').click();
  await page.getByRole('searchbox').fill('an');
  await button(page, 'Last punch').click();
  // The number of rows rendered below the visible part varies, so only the first ones are compared.
  const names = async () => {
    const texts = await page.getByRole('rowheader').allTextContents();
    return texts.slice(0, 8);
  };
  await expect.poll(async () => (await names()).every((name) => /an/i.test(name))).toBe(true);
  const namesOnFirstPage = await names();
  await button(page, 'next page').click();
  await expect.poll(names).not.toEqual(namesOnFirstPage);
  const namesOnSecondPage = await names();
  await page.getByRole('rowheader').nth(2).getByRole('button').click();
  await page.getByRole('heading', { name: 'Punches this week' }).waitFor();
  await expectAccessible(page);
  await page.reload();
  await page.getByRole('main').getByRole('link', { name: 'Status board' }).click();
  await expect.poll(names).toEqual(namesOnSecondPage);
  await page.goBack();
  await page.getByRole('heading', { name: 'Punches this week' }).waitFor();
  await page.goBack();
  await expect.poll(names).toEqual(namesOnSecondPage);
  await expect.poll(() => page.getByRole('searchbox').inputValue()).toBe('an');

  const [person] = await names();
  await button(page, person!).click();
  await button(page, 'Time card').click();
  await page.getByRole('heading', { name: person!.replace(/ \d+$/, '') }).waitFor();
  await page.getByRole('main').getByRole('link', { name: 'Employee' }).click();
  await page.getByRole('heading', { name: 'Punches this week' }).waitFor();
});
