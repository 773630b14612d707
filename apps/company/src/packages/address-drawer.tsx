import { isPOBox, noAddress, readAddress } from '@vandrel/company/address';
import { AddressFields } from '@vandrel/company/address-fields';
import type { NewAddress } from '@vandrel/company/records';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { observer } from 'mobx-react-lite';
import type { DeliveryDrawerContext } from './delivery-drawer';
import type { ReceivingAddress } from './delivery-form';
import { packageAnalytics } from './packages-analytics';

function receiverOf(entered: NewAddress): { to: ReceivingAddress } {
  const { address1, address2, poBoxNumber, postalCode, ...others } = readAddress(entered);
  const [code = '', postalExtension] =
    others.country === 'US' ? postalCode.split('-') : [postalCode];
  const address = {
    ...others,
    postalCode: code,
    ...(postalExtension && { postalExtension }),
    ...(isPOBox(others) ? { poBoxNumber } : { address1, address2 }),
  };
  return { to: { address } };
}

const addressDrawer = () =>
  new EditDrawer<NewAddress, DeliveryDrawerContext>({
    open: () => noAddress,
    save: receiverOf,
    returnsResult: true,
    onLeave: ({ cause }, context) => cause !== 'saved' && packageAnalytics.cancelAddress(context),
  });

/** The drawer to enter a new address. It returns the address to the drawer below. */
export const AddressDrawer = observer(function AddressDrawer() {
  const edit = useController(addressDrawer);
  return (
    <EditDrawerFrame edit={edit} title="company.address.title" save="company.address.use">
      {(address) => <AddressFields value={address} onFieldsChange={edit.change} />}
    </EditDrawerFrame>
  );
});
