import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

test('A location that a second account pays for can’t be chosen for the first account', async () => {
  await openApplication(manifest, 'COMPANY_HTML', 'admin', {
    caid: 'A10071',
    context: { tab: 'accounts' },
  });
  await button('Assign more payments •••• 7730').click();
  await page.getByLabelText('What it pays for').selectOptions('Net pay');
  await button('Save').click();
  await expect
    .element(page.getByText(/^Choose at least one organization or location/))
    .toBeVisible();
  await button('Choose locations').click();
  await page.getByText('Main Street').click();
  await button('Apply').click();
  await button('Save').click();
  await expect.element(page.getByText('For Main Street')).toBeVisible();
  await expect.element(page.getByText('All others: •••• 8862')).toBeVisible();

  await button('Edit Net pay').first().click();
  await button('Choose locations').click();
  await expect.element(page.getByRole('option', { name: /Main Street/ })).toBeDisabled();
  await button('Cancel').first().click();
  await button('Cancel').click();

  await button('Edit Net pay').last().click();
  await page.getByLabelText('Use by default wherever no other account is assigned').click();
  await button('Remove Main Street').click();
  await button('Save').click();
  await expect.element(button('Edit Net pay')).toBeVisible();
  await expect.element(page.getByText('For Main Street')).not.toBeInTheDocument();
});

test('A location that a colleague has assigned to another account stays there', async () => {
  const { fetch, bodiesSentTo } = await openApplication(manifest, 'COMPANY_HTML', 'admin', {
    caid: 'A10071',
    context: { tab: 'accounts' },
  });
  await button('Assign more payments •••• 7730').click();
  await page.getByLabelText('What it pays for').selectOptions('Service fees');
  await button('Choose locations').click();
  await page.getByText('Main Street').click();
  await button('Apply').click();
  const colleagueAssigns = (account: string, body: object) =>
    fetch(`/company-rem/A10071/fundingaccounts/${account}`, {
      method: 'PUT',
      body: JSON.stringify(body),
    });
  const mainStreet = { kind: 'LOCATION', id: 'P110' };
  await colleagueAssigns('10071-A1/products/FEES', { isPrimary: true, assignments: [mainStreet] });
  await button('Save').click();
  await expect
    .element(page.getByText(/^Main Street is now assigned to the account •••• 8862/))
    .toBeVisible();
  expect(bodiesSentTo('/fundingaccounts')).toHaveLength(1);
});

test('A user who chooses another payment after a lost response is told that the first one was saved', async () => {
  const { fetch, bodiesSentTo } = await openApplication(manifest, 'COMPANY_HTML', 'admin', {
    caid: 'A10071',
    context: { tab: 'accounts' },
  });
  const service = fetch.getMockImplementation()!;
  await button('Assign more payments •••• 7730').click();
  const product = page.getByLabelText('What it pays for');
  await product.selectOptions('Net pay');
  await button('Choose locations').click();
  await page.getByText('Main Street').click();
  await button('Apply').click();
  let isLost = false;
  fetch.mockImplementation(async (address, init) => {
    const answer = await service(address, init);
    isLost ||= init?.method === 'PUT';
    if (isLost) throw new TypeError('Failed to fetch');
    return answer;
  });
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  fetch.mockImplementation(service);
  await product.selectOptions('Service fees');
  await button('Save').click();
  await expect.element(page.getByText(/^This account already pays for Net pay/)).toBeVisible();
  expect(bodiesSentTo('/fundingaccounts')).toHaveLength(1);
  await button('Assign both').click();
  await expect.element(page.getByText('The account’s payments are saved.')).toBeVisible();
  expect(bodiesSentTo('/fundingaccounts')).toHaveLength(2);
});

test('A colleague’s assignments to the same account are kept, even after a retry', async () => {
  const { fetch, conditions } = await openApplication(manifest, 'COMPANY_HTML', 'admin', {
    caid: 'A10071',
    context: {
      tab: 'accounts',
    },
  });
  await button('Assign more payments •••• 7730').click();
  await page.getByLabelText('What it pays for').selectOptions('Net pay');
  await button('Choose locations').click();
  await page.getByText('Harbor Market').click();
  await button('Apply').click();
  const colleagueAssigns = (account: string, body: object) =>
    fetch(`/company-rem/A10071/fundingaccounts/${account}`, {
      method: 'PUT',
      body: JSON.stringify(body),
    });
  const mainStreet = { kind: 'LOCATION', id: 'P110' };
  await colleagueAssigns('10071-A2/products/NET_PAY', {
    isPrimary: false,
    assignments: [mainStreet],
  });
  conditions.add({ address: '/fundingaccounts', method: 'PUT', refusal: 'Not now.', times: 1 });
  await button('Save').click();
  await expect.element(page.getByText('Not now.')).toBeVisible();
  await button('Save').click();
  await expect
    .element(page.getByText(/^For (Main Street, Harbor Market|Harbor Market, Main Street)$/))
    .toBeVisible();
});
