import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { fillRegistry } from '@vandrel/framework/page';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ask, askForFile, codesIn } from './remote';

// There are no texts outside a page.
beforeEach(() => provide(LocaleService, { getLocaleId: () => 'es' } as LocaleService));
afterEach(() => {
  vi.unstubAllGlobals();
  fillRegistry({});
});

test.each([
  ['https://plans.example/retirement-rem/census/?plan=7', 'https://ours.example/retirement-rem/census/employees?plan=7&id=5'],
  [
    'https://plans.example/v1/retirementquon-rem/contacts?client=9',
    'https://other.example/retirementquon-rem/contacts/employees?client=9&id=5',
  ],
])('behind the link %s its own service is asked, with all that the link says', async (href, expected) => {
  const fetch = vi.fn(async (_address: string) => Response.json({ content: 1 }));
  vi.stubGlobal('fetch', fetch);
  vi.stubGlobal('location', new URL('https://portal.example/'));
  fillRegistry({ urlPrefix: { nonCdn: { retirement: 'https://ours.example', retirementquon: 'https://other.example' } } });
  await ask({ links: [{ rel: 'any', href }] }, 'any', { suffix: '/employees', params: { id: 5 } });
  expect(fetch.mock.lastCall?.[0]).toBe(expected);
});

test('an empty file is none', async () => {
  vi.stubGlobal('fetch', async () => new Response('', { headers: { 'content-type': 'application/vnd.ms-excel' } }));
  vi.stubGlobal('location', new URL('https://portal.example/'));
  await expect(askForFile({ links: [{ rel: 'any', href: 'https://plans.example/retirement-rem/template' }] }, 'any')).rejects.toThrow(
    'empty',
  );
});

test('a refusal brings the service’s own words, and its codes', async () => {
  const errors = [null, { code: 'bank.Closed', description: 'The bank is closed today.' }, { code: 'other' }];
  vi.stubGlobal('fetch', async () => Response.json({ errors }, { status: 422 }));
  vi.stubGlobal('location', new URL('https://portal.example/'));
  const error = await ask({ links: [{ rel: 'any', href: 'https://plans.example/retirement-rem/x' }] }, 'any').catch((reason) => reason);
  expect([codesIn(error), error.messageGroup.messages.map(({ text }: { text: string }) => text)]).toEqual([
    ['bank.Closed', 'other'],
    ['The bank is closed today.'],
  ]);
  expect(JSON.stringify(error)).not.toContain('The bank');
});
