import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  openFromNavigation,
  phoneSize,
  postToService,
  row,
  setServiceTime,
  signIn,
  tab,
  visitorPage,
} from './walk';

test('An administrator filters time cards, approves ten at once, and sees the same after a reload', async () => {
  const page = await visitorPage();
  const approvals: string[][] = [];
  page.on('request', (request) => {
    if (request.url().includes('TIMECARD.APPROVE'))
      approvals.push(Object.keys(request.postDataJSON().empIdAndHashDict));
  });

  await signIn(page, 'admin');
  await openFromNavigation(page, 'Time & attendance');
  await tab(page, 'Time cards').click();
  await row(page, /Alvarez, Marisol/).waitFor();
  const currentPeriod = await page.getByRole('heading', { name: /\d – /, level: 2 }).innerText();
  await button(page, 'Previous period').click();
  await page
    .getByRole('heading', { name: currentPeriod, exact: true })
    .waitFor({ state: 'detached' });

  await button(page, 'Missing punches').click();
  await row(page, /Alvarez, Marisol/).waitFor({ state: 'detached' });
  await row(page, /Khalil, Omar.*Missing punches/).waitFor();
  await row(page, /Usmani, Noor/).waitFor();
  await button(page, /^Filter/).click();
  await page.getByRole('searchbox', { name: 'Organization' }).fill('deliveries');
  await page.getByRole('option', { name: 'Deliveries Main Street' }).click();
  await button(page, 'Apply').click();
  await row(page, /Usmani, Noor/).waitFor({ state: 'detached' });
  await row(page, /Khalil, Omar/).waitFor();
  await expectAccessible(page);
  await button(page, /^Filter/).click();
  await button(page, 'Reset').click();
  await button(page, 'Apply').click();
  await button(page, 'Missing punches').click();

  await button(page, /^Columns/).click();
  await button(page, 'Payday check').click();
  await page.getByRole('columnheader', { name: 'Sick time' }).waitFor();
  await button(page, /^Columns/).click();
  await button(page, 'Make this my default').click();

  await button(page, 'Approve time cards').click();
  await page.getByRole('checkbox', { name: 'Select Alvarez, Marisol' }).waitFor();
  // The first checkbox of the table selects all rows.
  for (let index = 1; index <= 10; index++)
    await page.getByRole('table').getByRole('checkbox').nth(index).check();
  await button(page, 'Approve 10').click();
  await page.getByText('Time cards approved: 9').waitFor();
  await page.getByText('Not approved because of missing punches: 1.').waitFor();
  await row(page, /Alvarez, Marisol/).waitFor({ state: 'detached' });
  expect(approvals.map((people) => people.length)).toEqual([10]);

  await page.reload();
  await page.getByRole('columnheader', { name: 'Sick time' }).waitFor();
  await button(page, 'Done').click();
  await row(page, /Alvarez, Marisol.*Approved/).waitFor();
});

/** Marisol Alvarez adds an expense, as if in her own browser. */
async function changeTimeCard(page: Page, day: string) {
  const answer = await postToService(page, '/time-rem/token', {
    caid: 'T10071',
    userGuid: 'guid-employee-alvarez',
  });
  const { token } = await answer.json();
  const expense = {
    PayAdjustmentID: 1,
    PayAdjustmentDate: `${day}T00:00:00`,
    Unit: '5',
    Notes: '',
  };
  await postToService(
    page,
    '/time-rem/EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA',
    expense,
    { proprietarytoken: token },
  );
}

test('Staff approve ten time cards on a phone, and one that was changed in the meantime needs a second press', async () => {
  const page = await visitorPage({
    ...phoneSize,
    timezoneId: 'America/New_York',
    path: '/?lang=es#?app=TAA_ADMIN_INTERNAL',
  });
  // The last evening of a pay period. Nobody punches at this time.
  await setServiceTime(page, '2026-03-15T22:00');
  await page.clock.setFixedTime('2026-03-15T22:00:00-04:00');
  await signIn(page, 'staff');
  await page.getByLabel('Nombre o ID de la empresa').fill('juniper');
  await page.keyboard.press('Enter');
  await tab(page, 'Tarjetas de tiempo').click();

  await button(page, 'Aprobar tarjetas de tiempo').click();
  const people = page.getByRole('listitem').filter({ has: page.getByRole('checkbox') });
  for (let index = 0; index < 10; index++) await people.nth(index).getByRole('checkbox').check();
  await changeTimeCard(page, '2026-03-13');
  await button(page, 'Aprobar 10').click();
  await page.getByText('Tarjetas de tiempo aprobadas: 7').waitFor();
  await page.getByText('Sin aprobar por registros faltantes: 2.').waitFor();
  const changed = page
    .getByRole('status')
    .filter({ hasText: 'Cambiaron desde que usted las seleccionó' });
  await expect
    .poll(() => changed.getByRole('listitem').allInnerTexts())
    .toEqual([expect.stringContaining('Alvarez, Marisol')]);
  expect(await changed.evaluate((notice) => notice.getBoundingClientRect().top)).toBeGreaterThan(0);
  await expectAccessible(page);
  await button(page, 'Aprobar 1').click();
  await changed.waitFor({ state: 'detached' });
  await page.getByText('Sin aprobar por registros faltantes: 1').waitFor();
});
