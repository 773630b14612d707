import { postalAddressTypes } from '@vandrel/company/codes';
import { CanadianProvinceType, CountryGeoAreaType, StateGeoAreaType } from '@vandrel/company/geo-areas';
import type { NewAddress } from '@vandrel/company/records';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelField, type QelFieldProps } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { partition } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import type { DeliveryContext } from './delivery-drawer';
import { newStreetAddress, type Receiver } from './delivery-form';
import { packageReports } from './packages-analytics';

const named = ({ value, name }: { value: string; name: string }) => [value, name] as const;
// Those to which nearly everything goes stand first.
const countries = partition([...CountryGeoAreaType], ({ value }) => ['US', 'CA'].includes(value))
  .flatMap((some, index) => (index === 0 ? some.toReversed() : some))
  .map(named);
const regions: Record<string, readonly (readonly [string, string])[]> = {
  US: StateGeoAreaType.map(named),
  CA: CanadianProvinceType.map(named),
};

/** What the carriers can print. */
const lines = "[a-zA-Z0-9\\s#%&.',\\-\\/]+";
const cities = "[a-zA-Z0-9 .',\\-]+";
/** Of other countries nobody knows how they write them. */
const postalCodes: Record<string, string> = { US: '\\d{5}(-\\d{4})?', CA: '[A-Za-z]\\d[A-Za-z] ?\\d[A-Za-z]\\d' };

function receiverOf({ address1, address2, poBoxNumber, postalCode: typed, ...address }: NewAddress): { to: Receiver } {
  const isBox = address.postalAddressType === postalAddressTypes.box;
  const [postalCode = '', postalExtension] = address.country === 'US' ? typed.split('-') : [typed];
  const code = { postalCode, ...(postalExtension && { postalExtension }) };
  return { to: { address: { ...address, ...code, ...(isBox ? { poBoxNumber } : { address1, address2 }) } } };
}

const addressDrawer = () => {
  const edit: EditDrawer<NewAddress, DeliveryContext> = new EditDrawer<NewAddress, DeliveryContext>({
    open: () => newStreetAddress,
    save: receiverOf,
    handsBack: true,
    onLeft: ({ cause }) => cause !== 'saved' && packageReports.cancelAddress(edit.context!),
  });
  return edit;
};

/** An address that the company hasn't used yet, for the drawer below. */
export const AddressDrawer = observer(function AddressDrawer() {
  const text = useText<Key>();
  const edit = useController(addressDrawer);
  return (
    <EditFrame edit={edit} title={text('company.address.title')} save="company.address.use">
      {({ postalAddressType, country }) => (
        <>
          <QelField
            {...edit.field('postalAddressType')}
            label={text('company.address.kind')}
            options={[
              [postalAddressTypes.street, 'company.address.street'],
              [postalAddressTypes.box, 'company.address.box'],
            ]}
          />
          {postalAddressType === postalAddressTypes.box ? (
            <Line {...edit.field('poBoxNumber')} label="company.address.boxNumber" required error="company.address.boxMissing" />
          ) : (
            <>
              <Line {...edit.field('address1')} label="company.address.line1" required error="company.address.lineWrong" />
              <Line {...edit.field('address2')} label="company.address.line2" error="company.address.lineWrong" />
            </>
          )}
          <Line {...edit.field('city')} pattern={cities} label="company.address.city" required error="company.address.cityWrong" />
          <QelField
            {...edit.field('country')}
            onChange={(next) => edit.change({ country: next, state: '' })}
            label={text('company.address.country')}
            options={countries}
          />
          {regions[country] && (
            <QelField
              {...edit.field('state')}
              label={text(country === 'CA' ? 'company.address.province' : 'company.address.state')}
              required
              empty=""
              error={text('company.address.stateMissing')}
              options={regions[country]}
            />
          )}
          <Line
            {...edit.field('postalCode')}
            pattern={postalCodes[country] ?? lines}
            label="company.address.postalCode"
            required={country in regions}
            error="company.address.postalCodeWrong"
          />
        </>
      )}
    </EditFrame>
  );
});

interface LineProps extends QelFieldProps {
  pattern?: string;
  label: Key;
  error: Key;
}

const Line = ({ pattern = lines, ...field }: LineProps) => (
  <QelField {...field}>{(control) => <input {...control} type="text" pattern={pattern} />}</QelField>
);
