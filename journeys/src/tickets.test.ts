import { expect, test } from 'vitest';
import { addServiceCondition, button, expectAccessible, heading, signedInPage } from './walk';

test('A support ticket is sent once despite a lost response, appears in the list with its file and is answered', async () => {
  const page = await signedInPage('admin', { path: '/#?app=TicketManagementApp' });
  await heading(page, 'Support tickets').waitFor();
  await expectAccessible(page);
  const rows = page.getByRole('rowheader');
  await rows.first().waitFor();
  const countBefore = await rows.count();

  await button(page, 'Create ticket').click();
  await page.getByLabel('Category').selectOption('Payroll and taxes');
  await page.getByLabel('What is it about?').fill('A notice from the city');
  await page.getByLabel('Additional details').fill('It is about the third quarter.');
  await page
    .getByLabel('Files')
    .setInputFiles({ name: 'notice.txt', mimeType: 'text/plain', buffer: Buffer.from('Pay') });
  await expectAccessible(page);
  await addServiceCondition(page, {
    address: 'ticket/create',
    status: 504,
    isDone: true,
    times: 1,
  });
  await button(page, 'Send').click();
  await page.getByText('Your ticket has been created.').waitFor();
  await expect.poll(() => rows.count()).toBe(countBefore + 1);

  // The support answers after a few seconds.
  const isAnswered = async () => {
    await page.getByRole('button', { name: /A notice from the city/ }).click();
    await page.getByText('It is about the third quarter.').waitFor();
    const hasAnswer = await page.getByText(/We have got your ticket/).isVisible();
    if (!hasAnswer) await page.getByRole('link', { name: 'Support tickets' }).click();
    return hasAnswer;
  };
  await expect.poll(isAnswered, { timeout: 15_000, interval: 500 }).toBe(true);
  await expectAccessible(page);
  // The browser's "Back" and "Forward" lead to the list and the ticket. A reload stays on the same
  // page.
  await page.goBack();
  await heading(page, 'Support tickets').waitFor();
  await page.goForward();
  await page.getByText(/We have got your ticket/).waitFor();
  await page.reload();
  const saved = page.waitForEvent('download');
  await button(page, 'notice.txt').click();
  expect((await saved).suggestedFilename()).toBe('notice.txt');
});

test('Support tickets link back to the help center until the user opens a ticket', async () => {
  const page = await signedInPage('admin', { path: '/#?app=HLP_CTR_ADM' });
  const openTickets = () => button(page, 'Your support tickets').click();
  const helpCenterLink = page.getByRole('link', { name: 'Help center' });
  await openTickets();
  await helpCenterLink.click();
  await openTickets();
  await page.getByRole('rowheader').first().getByRole('button').click();
  await page.getByRole('link', { name: 'Support tickets' }).click();
  await heading(page, 'Support tickets').waitFor();
  expect(await helpCenterLink.count()).toBe(0);
});
