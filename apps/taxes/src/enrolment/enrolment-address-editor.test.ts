import { UserCancellationError } from '@vandrel/framework/errors';
import { expect, test, vi } from 'vitest';
import { EnrolmentAddressEditor } from './enrolment-address-editor';

test('An address that a colleague has entered is shown before the user can replace it', async () => {
  const addressInAlbany = (addressLine1: string) => ({
    addressLine1,
    city: 'Albany',
    state: 'NY',
    zipCode: '12207',
  });
  const guide = {
    enrolment: {},
    saveStep: vi.fn(),
    reloadAgency: async () =>
      Object.assign(guide.enrolment, { address: addressInAlbany('1 Elm Court') }),
  };
  const editor = new EnrolmentAddressEditor(guide as never);
  editor.change({
    address1: '12 Canal Street',
    city: 'Albany',
    state: 'New York',
    postalCode: '12207',
    country: 'US',
  });
  await expect(editor.save()).rejects.toThrow(UserCancellationError);
  expect(editor.isEditing).toBe(false);
  expect(guide.saveStep.mock.calls).toEqual([]);
  await editor.startEditing();
  await editor.save();
  expect(guide.saveStep.mock.lastCall).toEqual([{ address: addressInAlbany('12 Canal Street') }]);
});
