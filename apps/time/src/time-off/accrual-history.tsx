import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelField } from '@vandrel/framework/kit/field';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { ledgerLine, type TimeOffAccrual, type TimeOffPolicyData } from '@vandrel/time/time-off';
import { hoursText } from './hours';
import { isBalanceShown, typeNameOf } from './own-time-off';
import type { Key } from './texts/en';

interface AccrualHistoryProps {
  account: TimeAccount;
  policy: TimeOffPolicyData;
  /** The id of the type of time off. Empty if none is chosen. */
  type: string;
  onTypeChange(type: string): void;
}

/** Shows how the balance of a type of time off has changed. */
export function AccrualHistory({ account, policy, type, onTypeChange }: AccrualHistoryProps) {
  const types = policy.TimeOffPolicyDetails.filter(isBalanceShown);
  const chosenType = types.length === 1 ? `${types[0]!.PayTypeID}` : type;
  return (
    <>
      {types.length > 1 && (
        <QelField
          name="type"
          className="time-off-choice"
          label="app.time.off.type"
          value={chosenType}
          onChange={onTypeChange}
          empty="app.time.employee.pto.drawer.tab.accrualhistory.type.selector"
          options={types.map((one) => [one.PayTypeID, typeNameOf(one)])}
          autoId="timeOff.history.type"
        />
      )}
      {chosenType && <Entries key={chosenType} account={account} type={Number(chosenType)} />}
    </>
  );
}

const pageSize = 20;

/**
 * Entries have no unique data, as the same correction can occur twice in a day. So their position is
 * the key.
 */
interface Entry extends TimeOffAccrual {
  index: number;
}

const historyOf = (account: TimeAccount, PayTypeID: number) =>
  list<Entry>()({
    key: ({ index }) => `${index}`,
    load: async () => {
      const entries = await account.rows('EMPLOYEE.PTO.GET_TIME_OFF_ACCRUAL_DETAILS', {
        PayTypeID,
      });
      return entries.map((entry, index) => ({ ...ledgerLine(entry), index }));
    },
    columns: {
      ActionType: { text: 'app.time.off.history.what', texts: actionTexts },
      ApplyToDateTime: {
        text: 'app.time.off.history.day',
        value: ({ ApplyToDateTime }) => dayIn(ApplyToDateTime),
        date: 'medium',
      },
      DurationSecs: {
        text: 'app.time.off.history.change',
        value: ({ DurationSecs }) =>
          DurationSecs ? hoursText(DurationSecs, { isChange: true }) : '',
        align: 'end',
      },
      AvailableSecs: { text: 'app.time.off.history.left', draw: RemainingBalance, align: 'end' },
    },
    size: pageSize,
  });

const actionTexts = Object.fromEntries(
  [
    'ACCRUAL',
    'GRANTED',
    'USED',
    'ADJUSTMENT',
    'ANCHORPOINT',
    'ROLLOVER',
    'ROLLOVERTRANSFEROUT',
    'ROLLOVERTRANSFERIN',
    'ACCRUALCAPREACHED',
    'PAUSE',
    'ADDEDACCRUALS',
  ].map((action) => [action, `app.time.off.history.${action}`]),
);

function RemainingBalance({ row }: { row: TimeOffAccrual }) {
  const text = useText<Key>();
  return (
    row.AvailableSecs !== undefined && (
      <small>{text('app.time.off.history.leftNow', hoursText(row.AvailableSecs))}</small>
    )
  );
}

function Entries({ account, type }: { account: TimeAccount; type: number }) {
  const history = useController(() => historyOf(account, type));
  return (
    <QelList
      list={history}
      label="app.time.employee.pto.drawer.tab.accrualhistory.title"
      empty={<QelEmptyStateMessage title="app.time.off.history.none" />}
    />
  );
}
