import { draw } from '@vandrel/framework/fixtures';
import { QelForm } from '@vandrel/framework/kit/form';
import { useState } from 'react';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { postalAddressTypes } from '../codes/codes';
import type { NewAddress } from '../records/records';
import { AddressFields } from './address-fields';

test('Address fields replace typographic characters and extra spaces with plain ones', async () => {
  const Address = () => {
    const [address, setAddress] = useState<NewAddress>({
      postalAddressType: postalAddressTypes.street,
      city: '',
      state: '',
      postalCode: '',
      country: 'US',
    });
    return (
      <QelForm id="address">
        <AddressFields
          value={address}
          onFieldsChange={(fields) => setAddress({ ...address, ...fields })}
        />
      </QelForm>
    );
  };
  draw(<Address />);
  const entered = [
    ['city', 'Coeur d’Alene', "Coeur d'Alene"],
    ['address1', '12–14\u00a0Main Street', '12-14 Main Street'],
    ['postalCode', '83814 1234 ', '83814-1234'],
  ] as const;
  for (const [name, typed, printed] of entered) {
    await expect.poll(() => document.querySelector(`[name="${name}"]`)).not.toBeNull();
    const field = page.elementLocator(document.querySelector(`[name="${name}"]`)!);
    await field.fill(typed);
    await expect.element(field).toHaveValue(printed);
    await expect.element(field).toBeValid();
  }
});
