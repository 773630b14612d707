import { isPOBox, noAddress, readAddress } from '@vandrel/company/address';
import { AddressFields } from '@vandrel/company/address-fields';
import type { NewAddress } from '@vandrel/company/records';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { observer } from 'mobx-react-lite';
import type { DeliveryContext } from './delivery-drawer';
import type { Receiver } from './delivery-form';
import { packageReports } from './packages-analytics';

function receiverOf(entered: NewAddress): { to: Receiver } {
  const { address1, address2, poBoxNumber, postalCode: written, ...address } = readAddress(entered);
  const [postalCode = '', postalExtension] = address.country === 'US' ? written.split('-') : [written];
  const code = { postalCode, ...(postalExtension && { postalExtension }) };
  return { to: { address: { ...address, ...code, ...(isPOBox(address) ? { poBoxNumber } : { address1, address2 }) } } };
}

const addressDrawer = () =>
  new EditDrawer<NewAddress, DeliveryContext>({
    open: () => noAddress,
    save: receiverOf,
    handsBack: true,
    onLeft: ({ cause }, context) => cause !== 'saved' && packageReports.cancelAddress(context),
  });

/** An address that the company hasn't used yet, for the drawer below. */
export const AddressDrawer = observer(function AddressDrawer() {
  const edit = useController(addressDrawer);
  return (
    <EditFrame edit={edit} title="company.address.title" save="company.address.use">
      {(address) => <AddressFields value={address} onChange={edit.change} />}
    </EditFrame>
  );
});
