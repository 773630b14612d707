import { readAddress } from '@vandrel/company/address';
import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { PostalAddress } from '@vandrel/people/records';
import { beforeEach, expect, test } from 'vitest';
import { enteredAddressOf } from '../person/address-form';
import { addressTextsOf, letterText } from './addresses';

beforeEach(() => provide(LocaleService, { getLocaleId: () => 'en' }));

const columbus = { addressLine1: '12 mill  street', city: 'columbus', state: 'oh' };

test.each<[string, PostalAddress, string]>([
  [
    'nine digits',
    { ...columbus, postalCode: '432151234' },
    '12 Mill Street\nColumbus, OH 43215-1234\nUnited States',
  ],
  [
    'a hyphen',
    { ...columbus, postalCode: '43215-1234', country: 'US' },
    '12 Mill Street\nColumbus, OH 43215-1234\nUnited States',
  ],
  ['no code', columbus, '12 Mill Street\nColumbus, OH\nUnited States'],
  [
    'a box',
    {
      ...columbus,
      addressLine1: 'P.O. Box 312',
      addressLine2: 'Suite 4',
      poBoxIndicator: true,
      postalCode: '43215',
    },
    'PO Box 312\nColumbus, OH 43215\nUnited States',
  ],
  [
    'a box on a rural route',
    { ...columbus, addressLine1: 'RR 2 Box A15', poBoxIndicator: true },
    'RR 2 Box A15\nColumbus, OH\nUnited States',
  ],
  [
    'Canada',
    {
      addressLine1: '4210 Rue Saint-Denis',
      city: 'Montréal',
      state: 'QC',
      postalCode: 'h2j2k8',
      country: 'CA',
    },
    '4210 Rue Saint-Denis\nMontréal, QC H2J 2K8\nCanada',
  ],
  [
    'another country',
    { addressLine1: 'Hauptstr. 3', city: 'Bonn', postalCode: '53111', country: 'DE' },
    'Hauptstr. 3\nBonn, 53111\nGermany',
  ],
  ['nothing', { country: 'US' }, ''],
])('An address with %s is formatted correctly', (_, address, text) => {
  expect(letterText(address)).toBe(text);
});

test.each(['RESIDENTIAL', 'HOME'])(
  'An address with the use %s is shown as residential, and one without a use as the delivery address',
  (name) => {
    const home = { ...columbus, usageTypes: [{ name }] };
    const post = { addressLine1: 'PO Box 7', poBoxIndicator: true };
    expect(addressTextsOf({ home })).toMatchObject({ delivery: '', isOnlyOne: true });
    expect(addressTextsOf({ home, post, odd: null })).toEqual({
      delivery: 'PO Box 7\nUnited States',
      residential: '12 Mill Street\nColumbus, OH\nUnited States',
      isOnlyOne: false,
    });
  },
);

test.each([
  ['P.O. Box 312 B', 'PO Box 312 B'],
  ['PO Box 7-A', 'PO Box 7-A'],
  ['PO BOX P. O. Box #12', 'PO Box 12'],
  ['Apartado postal A', 'PO Box A'],
  ['312', 'PO Box 312'],
  ['RR 2 Box 15A', 'RR 2 Box 15A'],
  ['Postfach 10 20 30', 'Postfach 10 20 30'],
])(
  'A PO box entered as “%s” is kept when another part of the address changes',
  (addressLine1, line1) => {
    const stored = readAddress({
      ...columbus,
      addressLine1,
      addressLine2: 'c/o Alvarez',
      poBoxIndicator: true,
    });
    expect(enteredAddressOf({ ...stored, city: 'Dublin' })).toMatchObject({
      line1,
      line2: 'c/o Alvarez',
      city: 'Dublin',
    });
  },
);

test('States and countries are recognized in different spellings', () => {
  expect(
    enteredAddressOf(readAddress({ line1: '4 Elm Court', state: 'ohio ', country: 'USA' })),
  ).toMatchObject({
    state: 'OH',
    country: 'US',
  });
});
