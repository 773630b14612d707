import { companyProfile } from '@vandrel/company/profile';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { ticketService } from './ticket-service';

test('A ticket offers the new delivery address after the company changes where its W-2s are sent', async () => {
  const { conditions } = signInToSandbox('admin');
  const caid = 'A10071';
  expect(await ticketService.addressesOf(caid)).toEqual(['27 Bank Street, Columbus, OH 43215']);
  const street = {
    postalAddressType: 'STREET_ADDRESS',
    poBoxNumber: null,
    address1: '4 Elm Court',
    address2: null,
  } as const;
  const postalAddress = {
    ...street,
    city: 'New Albany',
    state: 'OH',
    country: 'US',
    postalCode: '43054',
  };
  await companyProfile.changeDeliveries({ caid }, [
    { deliveryPackageId: '14', deliveryAddress: { postalAddress } },
  ]);
  expect(await ticketService.addressesOf(caid)).toContain('4 Elm Court, New Albany, OH 43054');
  conditions.add({ address: '/packages', body: {} });
  vi.setSystemTime(Date.now() + 60_001);
  expect(await ticketService.addressesOf(caid)).toEqual([]);
});
