import { QelField, type QelFieldProps } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import type { TimePreference } from '@vandrel/time/records';
import type { TimeOffBalance } from '@vandrel/time/time-off';
import { hoursText } from './hours';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.admin.timeOff';

interface TypeFieldProps extends Pick<QelFieldProps, 'name' | 'value' | 'onChange' | 'autoId'> {
  balances: readonly TimeOffBalance[];
  preference: TimePreference;
}

/** Which kind of time off, with what is left of it. */
export function TypeField({ balances, preference, ...field }: TypeFieldProps) {
  const text = useText<Key>();
  const withBalance = ({ PayTypeName, CurrentAvailableSecs }: TimeOffBalance) =>
    text(`${own}.typeWithBalance`, PayTypeName, hoursText(CurrentAvailableSecs, preference));
  return (
    <QelField
      {...field}
      label={`${own}.type` satisfies Key}
      required
      error={`${own}.typeMissing` satisfies Key}
      empty={`${own}.chooseType` satisfies Key}
      options={balances.map((balance) => [balance.PayTypeID, withBalance(balance)])}
    />
  );
}
