import { UserCancellationError } from '@vandrel/framework/errors';
import { expect, test, vi } from 'vitest';
import { EnrolmentAddressEditor } from './enrolment-address-editor';

test('An address that a colleague has entered is shown before the user can replace it', async () => {
  const at = (addressLine1: string) => ({
    addressLine1,
    city: 'Albany',
    state: 'NY',
    zipCode: '12207',
  });
  const guide = {
    enrolment: {},
    saveStep: vi.fn(),
    reloadAgency: async () => Object.assign(guide.enrolment, { address: at('1 Elm Court') }),
  };
  const forms = new EnrolmentAddressEditor(guide as never);
  forms.change({
    address1: '12 Canal Street',
    city: 'Albany',
    state: 'New York',
    postalCode: '12207',
    country: 'US',
  });
  await expect(forms.store()).rejects.toThrow(UserCancellationError);
  expect(forms.isEditing).toBe(false);
  expect(guide.saveStep.mock.calls).toEqual([]);
  await forms.startEditing();
  await forms.store();
  expect(guide.saveStep.mock.lastCall).toEqual([{ address: at('12 Canal Street') }]);
});
