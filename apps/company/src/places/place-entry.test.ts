import { placeService } from '@vandrel/company/places';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { expect, test, vi } from 'vitest';
import { AddressInDoubt, PlaceEntry } from './place-entry';
import { formOf } from './place-form';

test('a place that the service keeps while it asks about the address is changed, not added again', async () => {
  const entry = new PlaceEntry({ caid: 'A1' } as ClientSelectionItem);
  const form = formOf({ locationName: 'Riverside', address: { addressLine1: '8 Canal', city: 'Covington', countryCodeISO: 'US' } });
  const companyLocation = { primaryId: { entityKey: 'L1' }, locationName: 'Riverside' };
  const normalizedAddress = { addressLine1: '8 Canal St' };
  vi.spyOn(placeService, 'all').mockResolvedValue([]);
  vi.spyOn(placeService, 'save').mockResolvedValue({ companyLocation, addressCleanseInfo: { invalidAddress: false, normalizedAddress } });
  const change = vi.spyOn(placeService, 'change').mockResolvedValue({ companyLocation });
  const doubt = await entry.save(form).catch((error) => error);
  expect(doubt).toBeInstanceOf(AddressInDoubt);
  entry.answer(doubt, normalizedAddress);
  await entry.save(form);
  expect(placeService.save).toHaveBeenCalledOnce();
  expect(change.mock.lastCall).toMatchObject([
    { locationId: 'L1' },
    { companyLocation: { address: normalizedAddress }, skipAddressCleanse: true },
  ]);
});
