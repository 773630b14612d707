import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { fillRegistry } from '@vandrel/framework/page';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { HiddenData } from './pay-figures';
import { ask, askForFile, codesIn } from './remote';

const company = { links: [{ rel: 'any', href: 'https://plans.example/retirement-rem/x' }] };
const serviceAnswers = (answer: () => Response) => vi.stubGlobal('fetch', async () => answer());
beforeEach(() => {
  // Texts are only loaded with a page, so the test provides its own service.
  provide(LocaleService, { getLocaleId: () => 'es' });
  vi.stubGlobal('location', new URL('https://portal.example/'));
});
afterEach(() => fillRegistry({}));

test.each([
  [
    'https://plans.example/retirement-rem/census/?plan=7',
    'https://ours.example/retirement-rem/census/employees?plan=7&id=5',
  ],
  [
    'https://plans.example/v1/retirementquon-rem/contacts?client=9',
    'https://other.example/retirementquon-rem/contacts/employees?client=9&id=5',
  ],
])(
  'The link %s is requested from its own service, with all of its parameters',
  async (href, expected) => {
    const fetch = vi.fn(async (_address: string) => Response.json({ content: 1 }));
    vi.stubGlobal('fetch', fetch);
    fillRegistry({
      urlPrefix: {
        nonCdn: { retirement: 'https://ours.example', retirementquon: 'https://other.example' },
      },
    });
    await ask.done({ links: [{ rel: 'any', href }] }, 'any', {
      suffix: '/employees',
      params: { id: 5 },
    });
    expect(fetch.mock.lastCall?.[0]).toBe(expected);
  },
);

test('An empty file is reported as an error', async () => {
  serviceAnswers(
    () => new Response('', { headers: { 'content-type': 'application/vnd.ms-excel' } }),
  );
  await expect(askForFile(company, 'any')).rejects.toThrow('empty');
});

const bankClosed = { code: 'bank.Closed', description: 'The bank is closed today.' };
const otherError = { code: 'other' };
const errors = [null, bankClosed, otherError];
test.each([422, 200])(
  'Errors in a response with the status %s are shown in the service’s words and keep their codes',
  async (status) => {
    serviceAnswers(() => Response.json({ errors }, { status }));
    const error: any = await ask.done(company, 'any').catch((reason) => reason);
    expect(codesIn(error)).toEqual(['bank.Closed', 'other']);
    expect(error.messageGroup.messages.map(({ text }: { text: string }) => text)).toEqual([
      'The bank is closed today.',
    ]);
    // Errors are logged, so they must not contain the service's text.
    if (status === 422) expect(JSON.stringify(error)).not.toContain('The bank');
  },
);

const links = [{ rel: 'draft', href: '/draft' }];
test.each([
  ['in an envelope', { content: { id: 7 }, links, errors, metadata: { confirmationNumber: 'C1' } }],
  ['bare', { id: 7, links, errors, confirmationNumber: 'C1' }],
])(
  'Links, errors and confirmation numbers are read from a record that is %s',
  async (_, answer) => {
    serviceAnswers(() => Response.json(answer));
    expect(await ask.record(company, 'any')).toMatchObject({ id: 7, links });
    expect(await ask.saved(company, 'any')).toMatchObject({ id: 7, confirmationNumber: 'C1' });
    const found = await ask.withErrors(company, 'any');
    expect(found.content).toEqual(expect.objectContaining({ id: 7 }));
    expect(found.errors).toEqual([bankClosed, otherError]);
  },
);

test('A response with only errors returns them if the caller asks for them', async () => {
  serviceAnswers(() => Response.json({ errors }));
  expect(await ask.withErrors(company, 'any')).toEqual({
    content: undefined,
    errors: [bankClosed, otherError],
  });
});

test('Bank account numbers that the user can’t see are masked, whatever the service sends', async () => {
  const found = {
    maskedBankAccount: 'Elm Bank •••• 4418',
    loan: { collectionsBankAccount: { accountDisplayName: 'Savings 700012344200' } },
    bankAccount: { bankName: 'Elm Bank', lastFourDigits: '4200' },
  };
  serviceAnswers(() => Response.json({ content: found }));
  const askWith = (hidden: HiddenData[]) => ask.record({ ...company, hidden }, 'any');
  expect(await askWith(['companyAccounts', 'workerAccounts'])).toEqual({
    maskedBankAccount: 'Elm Bank ••••••',
    loan: { collectionsBankAccount: { accountDisplayName: 'Savings ••••••' } },
    bankAccount: { bankName: 'Elm Bank' },
  });
  expect(await askWith([])).toEqual(found);
  expect(await askWith(['workerAccounts except last digits'])).toEqual({
    ...found,
    loan: { collectionsBankAccount: { accountDisplayName: 'Savings ••••••••4200' } },
  });
});
