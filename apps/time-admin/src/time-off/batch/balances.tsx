import { useController } from '@vandrel/framework/controller';
import { QelList } from '@vandrel/framework/kit/list';
import { QelLoad } from '@vandrel/framework/kit/load';
import { list } from '@vandrel/framework/list';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { type ManyHost, type ManyPerson, nameOf } from '@vandrel/time/many-people-frame';
import { observer } from 'mobx-react-lite';
import { timeOffRights } from '../host';
import { hoursText } from '../hours';
import type { Key as TimeOffKey } from '../texts/en';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.admin.timeOff';

interface BalancesProps {
  host: ManyHost;
  people: readonly ManyPerson[];
  /** Of time off. */
  type: string;
  /** What it does to each balance, where that is known: the name of the column, and the hours. */
  change?: readonly [text: Key, hours: string];
  /** For tests and automation. */
  testId: string;
}

function balancesOf({ host, people, type, change }: BalancesProps) {
  // Whoever schedules time off may do so without knowing what anybody has left.
  const seesBalances = timeOffRights(host.access).balances;
  const asked = { UserIDs: people.map(({ UserID }) => UserID), PayTypeID: Number(type) };
  const balances = new Load(async () => (await host.account.call('GETTIMEOFFBALANCESFORMULTIPLEEMPLOYEES', asked)).TimeOffBalances);
  const Available = observer(function Available({ row }: { row: ManyPerson }) {
    const seconds = balances.value?.[row.UserID];
    return typeof seconds === 'number' ? hoursText(seconds) : '—';
  });
  const shown = list<ManyPerson>()({
    key: ({ UserID }) => `${UserID}`,
    load: async () => people,
    columns: {
      name: {
        text: `${own}.person` satisfies TimeOffKey,
        value: nameOf,
        search: true,
      },
      EmpIdentifier: { text: `${own}.employeeId` satisfies TimeOffKey, search: true },
      available: { text: `${own}.batch.available`, draw: Available, align: 'end', hidden: !seesBalances },
      change: { text: change?.[0] ?? '', value: () => change?.[1], align: 'end', hidden: !change },
    },
  });
  const connect = (place: Place) => {
    if (seesBalances) void balances.run();
    return [...shown.connect(place), balances.end];
  };
  /** Where there is no room for a table, each figure says what it is. */
  function Card({ row }: { row: ManyPerson }) {
    const text = useText<Key>();
    return (
      <div className="qel-list-main days-off-batch-card">
        <span className="qel-list-name">{nameOf(row)}</span>
        {row.EmpIdentifier && <p>{row.EmpIdentifier}</p>}
        {seesBalances && (
          <span>
            {text(`${own}.batch.available`)}: <Available row={row} />
          </span>
        )}
        {change && (
          <span>
            {text(change[0])}: {change[1]}
          </span>
        )}
      </div>
    );
  }
  return { balances, shown, connect, Card, seesBalances };
}

/** Whom it is for, with what they have now. When the balances don’t come, the people can be looked through all the same. */
export function Balances(props: BalancesProps) {
  const { balances, shown, Card, seesBalances } = useController(() => balancesOf(props));
  return (
    <div className="days-off-batch-people">
      {seesBalances && (
        <QelLoad load={balances} header={`${own}.batch.balancesFailed`} skeleton={null} className="days-off-failure">
          {() => null}
        </QelLoad>
      )}
      <QelList list={shown} card={Card} label={`${own}.batch.people`} autoId={`${props.testId}.balances`} />
    </div>
  );
}
