import type { Key } from './texts/en';

/** The legal notices for some partners' offers. */
export const footnotes: ReadonlyMap<string, { number: number; text: Key }> = new Map([
  ['vandrelpay', { number: 1, text: 'myOffers.partners.vandrelpay.footer' }],
  ['paypaldirectdeposit', { number: 2, text: 'myOffers.partners.paypaldirectdeposit.footer' }],
]);
