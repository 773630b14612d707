import { expect, test } from 'vitest';
import { addressText, readAddress } from './address';

test.each([
  [
    {
      addressLine1: '4 Elm Court',
      addressLine2: null,
      poBoxIndicator: false,
      city: 'Columbus',
      countrySubdivision: 'OH',
      countryCodeISO: 'US',
      usPostalCodeComponents: { zip: '43085', plus4: '1204' },
    },
    '4 Elm Court, Columbus, OH 43085-1204',
  ],
  [
    {
      postalAddressType: 'PO_BOX_ADDRESS',
      poBoxNumber: '12',
      city: 'Toronto',
      state: 'ONTARIO',
      country: 'CA',
      postalCode: 'M5V 2T6',
    },
    'PO Box 12, Toronto, ON M5V 2T6, CA',
  ],
  [
    {
      postalAddressType: 'STREET_ADDRESS',
      address1: '4 Elm Court',
      city: 'Columbus',
      stateGaId: '46',
      stateName: 'Ohio',
      countryGaId: '1',
      countryName: 'United States',
      postalCode: '43085',
    },
    '4 Elm Court, Columbus, OH 43085',
  ],
  [
    {
      addressLine1: '8 Canal Street',
      addressLine2: 'Floor 2',
      city: 'Covington',
      countrySubdivision: 'US-KY',
      countryCodeISO: 'US',
      postalCode: '41011',
    },
    '8 Canal Street, Floor 2, Covington, KY 41011',
  ],
  [
    {
      line1: 'Apartado 12',
      line2: 'c/o Alvarez',
      city: 'Dublin',
      state: 'ohio ',
      country: 'USA',
      postalCode: '430171204',
    },
    'PO Box 12, c/o Alvarez, Dublin, OH 43017-1204',
  ],
  // The user has entered a street first, and has then chosen a PO box.
  [
    {
      postalAddressType: 'PO_BOX_ADDRESS',
      poBoxNumber: 'Box 12',
      address1: '4 Elm Court',
      address2: 'Floor 2',
      city: 'Dublin',
      state: 'OHIO',
      country: 'US',
      postalCode: '43017',
    },
    'PO Box 12, Dublin, OH 43017',
  ],
  // Other countries, and regions that aren't in our list, are shown as the service sends them.
  [
    {
      addressLine1: 'Av. Juárez 3',
      city: 'Guadalajara',
      countrySubdivision: 'MX-JAL',
      countryCodeISO: 'MX',
    },
    'Av. Juárez 3, Guadalajara, JAL, MX',
  ],
  [
    {
      addressLine1: '5 Calle Sol',
      city: 'Ponce',
      poBoxIndicator: false,
      state: 'PR',
      postalCode: '00730',
    },
    '5 Calle Sol, Ponce, PR 00730',
  ],
  // Some services send numbers instead of strings.
  [
    {
      addressLine1: '4 Elm Court',
      addressLine2: 12 as never,
      city: 'Dublin',
      countrySubdivision: 'OH',
      postalCode: 43017 as unknown as string,
    },
    '4 Elm Court, 12, Dublin, OH 43017',
  ],
])('An address is formatted the same way, whatever its fields are called', (address, text) => {
  expect(addressText(address)).toBe(text);
});

test.each(['Box Canyon Road 5', 'Box 12 Farm Road', 'Boxwood Lane 4', 'Apartamento 4'])(
  '“%s” is a street',
  (line1) => {
    expect(readAddress({ line1 })).toMatchObject({ address1: line1, poBoxNumber: '' });
  },
);
