import { today } from '@vandrel/core/day';
import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { addressUses } from '@vandrel/people/codes';
import type { PostalAddress } from '@vandrel/people/records';
import { beforeEach, expect, test } from 'vitest';
import { changeIn, formOf } from './personal-form';
import type { PersonalRecord } from './personal-record';

beforeEach(() => provide(LocaleService, { getLocaleId: () => 'en' }));

const { delivery, residential } = addressUses;
const addressAt = (addressLine1: string, ...uses: string[]): PostalAddress => ({
  ...{ addressLine1, city: 'Columbus', state: 'OH', postalCode: '43215', country: 'US' },
  usageTypes: uses.map((name) => ({ name })),
});

test.each<
  [
    given: string,
    postal: Record<string, PostalAddress>,
    cities: { home: string; delivery: string | undefined },
  ]
>([
  [
    'one for both uses',
    { home: addressAt('1 Elm Court', delivery, residential) },
    { home: 'Dayton', delivery: undefined },
  ],
  [
    'the same one twice',
    { home: addressAt('1 Elm Court', residential), post: addressAt('1 Elm Court', delivery) },
    { home: 'Dayton', delivery: 'Dayton' },
  ],
  [
    'two',
    { home: addressAt('1 Elm Court', residential), post: addressAt('2 Mill Street', delivery) },
    { home: 'Dayton', delivery: undefined },
  ],
])(
  'Changing the home address also updates an identical delivery address, given %s',
  (_, postal, cities) => {
    const record = {
      selectedDate: today(),
      selectedPersonal: { worker: { communication: { postal } } },
    } as unknown as PersonalRecord;
    const form = formOf(record);
    const change = changeIn({ ...form, address: { ...form.address, city: 'Dayton' } }, record);
    expect(change.address?.city).toBe(cities.home);
    expect(change.deliveryAddress?.city).toBe(cities.delivery);
  },
);
