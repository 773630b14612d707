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
const at = (addressLine1: string, ...uses: string[]): PostalAddress => ({
  ...{ addressLine1, city: 'Columbus', state: 'OH', postalCode: '43215', country: 'US' },
  usageTypes: uses.map((name) => ({ name })),
});

test.each<[string, Record<string, PostalAddress>, (string | undefined)[]]>([
  ['one for both uses', { home: at('1 Elm Court', delivery, residential) }, ['Dayton', undefined]],
  [
    'the same one twice',
    { home: at('1 Elm Court', residential), post: at('1 Elm Court', delivery) },
    ['Dayton', 'Dayton'],
  ],
  [
    'two',
    { home: at('1 Elm Court', residential), post: at('2 Mill Street', delivery) },
    ['Dayton', undefined],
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
    expect([change.address?.city, change.deliveryAddress?.city]).toEqual(cities);
  },
);
