import type { Key } from './texts/en';

/** What the law wants to be said of a partner's offers. */
export const footnotes: ReadonlyMap<string, { number: number; text: Key }> = new Map([
  ['vandrelpay', { number: 1, text: 'myOffers.partners.vandrelpay.footer' }],
  ['paypaldirectdeposit', { number: 2, text: 'myOffers.partners.paypaldirectdeposit.footer' }],
]);
