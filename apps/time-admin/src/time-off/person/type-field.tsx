import { QelField, type QelFieldProps } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { TimePreference } from '@vandrel/time/records';
import type { TimeOffBalance } from '@vandrel/time/time-off';
import { hoursText } from '../hours';
import type { Key } from '../texts/en';

const textPrefix = 'vandrel.app.time.admin.timeOff';

export type PayType = Pick<TimeOffBalance, 'PayTypeID' | 'PayTypeName'>;
type FieldProps = Pick<QelFieldProps, 'name' | 'value' | 'onChange' | 'autoId'>;

export const PlainTypeField = ({ types, ...field }: FieldProps & { types: readonly PayType[] }) => (
  <QelField
    {...field}
    label={`${textPrefix}.type`}
    required
    error={`${textPrefix}.typeMissing`}
    empty={`${textPrefix}.chooseType`}
    options={types.map(({ PayTypeID, PayTypeName = '–' }) => [PayTypeID, PayTypeName])}
  />
);

interface TypeFieldProps extends FieldProps {
  balances: readonly TimeOffBalance[];
  preference: TimePreference;
}

/** The field for the type of time off. Each option also shows its balance. */
export function TypeField({ balances, preference, ...field }: TypeFieldProps) {
  const text = useText<Key>();
  const withBalance = ({
    PayTypeID,
    PayTypeName = '–',
    CurrentAvailableSecs,
  }: TimeOffBalance): PayType => {
    const balance = hoursText(CurrentAvailableSecs, preference);
    if (!balance) return { PayTypeID, PayTypeName };
    return { PayTypeID, PayTypeName: text(`${textPrefix}.typeWithBalance`, PayTypeName, balance) };
  };
  return <PlainTypeField {...field} types={balances.map(withBalance)} />;
}
