import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject, provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { beforeEach, expect, test, vi } from 'vitest';
import { readInvoice } from './invoice';

beforeEach(() => provide(LocaleService, { getLocaleId: () => 'en' }));

const invoice = { holdId: 'H1', amount: 486.2 };
test.each([
  [{ invoice }, invoice],
  [invoice, invoice],
  [{ invoicePayment: invoice }, invoice],
  [{ invoice: null }, null],
])('The response %j is read as an invoice, or as none', async (content, expected) => {
  vi.stubGlobal('fetch', async () => Response.json({ content }));
  expect(await readInvoice('A10071')).toEqual(expected);
});

test('An invoice’s bank account number is read as text even if the service sends a number', async () => {
  const components = { V1_COMPANY_BANK_ACCOUNT_NUMBERS: { visible: true } };
  inject(ClientEntitlementsService).setComponentPermissions({ A10071: { components } });
  const account = {
    accountNumber: 7700124418,
    routingNumber: '011000015',
    accountTypeDisplayName: 'Checking',
  };
  vi.stubGlobal('fetch', async () =>
    Response.json({ content: { ...invoice, existingBankAccount: account } }),
  );
  expect((await readInvoice('A10071'))?.existingBankAccount?.accountNumber).toBe('7700124418');
});
