import { expect, test } from 'vitest';
import { addressText, inOneLine, linesOf } from './delivery';

test.each([
  ['Leave it with Maria at the side door', 'Leave it with Maria at the\nside door'],
  ['x'.repeat(65), ['x'.repeat(30), 'x'.repeat(30), 'x'.repeat(5)].join('\n')],
  ['A\r\n\nB', 'A\nB'],
  ['\n\n', ''],
])('%j is kept in short lines', (written, kept) => {
  expect(linesOf(written)).toBe(kept);
});

test('however often an instruction is read and saved again, its words stay whole', () => {
  const written = 'Leave it with Maria at the side door, or ring twice';
  expect(inOneLine(linesOf(inOneLine(linesOf(written))))).toBe(written);
});

test.each([
  [
    { addressLine1: '4 Elm Court', addressLine2: null, poBoxIndicator: false, city: 'Columbus', countrySubdivision: 'OH' },
    { countryCodeISO: 'US', usPostalCodeComponents: { zip: '43085', plus4: '1204' } },
    '4 Elm Court, Columbus, OH 43085-1204',
  ],
  [
    { postalAddressType: 'PO_BOX_ADDRESS', poBoxNumber: '12', city: 'Toronto', state: 'ONTARIO' },
    { country: 'CA', postalCode: 'M5V 2T6' },
    'PO Box 12, Toronto, ON M5V 2T6, CA',
  ],
  [
    { postalAddressType: 'STREET_ADDRESS', address1: '4 Elm Court', city: 'Columbus', stateGaId: 46, stateName: 'Ohio' },
    { countryGaId: 1, countryName: 'United States', postalCode: '43085' },
    '4 Elm Court, Columbus, OH 43085',
  ],
])('an address reads alike, however its parts are called', (one, other, text) => {
  expect(addressText({ ...one, ...other } as Parameters<typeof addressText>[0])).toBe(text);
});
