import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { afterEach, expect, test, vi } from 'vitest';
import { readInvoice } from './invoice';

afterEach(() => void vi.unstubAllGlobals());

const invoice = { holdId: 'H1', amount: 486.2 };
test.each([
  [{ invoice }, invoice],
  [invoice, invoice],
  [{ invoice: null }, null],
])('of %j an invoice is read, or that there is none', async (content, expected) => {
  provide(LocaleService, { getLocaleId: () => 'en' } as LocaleService);
  vi.stubGlobal('fetch', async () => Response.json({ content }));
  expect(await readInvoice('A10071')).toEqual(expected);
});
