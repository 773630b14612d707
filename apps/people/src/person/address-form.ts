import { readAddress, stateCode, streetLine } from '@vandrel/company/address';
import type { NewAddress } from '@vandrel/company/records';
import type { EnteredAddress } from '@vandrel/people/adding';
import { pickBy } from 'es-toolkit';

export function enteredAddressOf(entered: NewAddress): EnteredAddress {
  const address = readAddress(entered);
  const { address2, city, postalCode, country } = address;
  return pickBy(
    {
      line1: streetLine(address),
      line2: address2 ?? '',
      city,
      state: stateCode(address),
      postalCode,
      country,
    },
    Boolean,
  );
}
