import { useController } from '@vandrel/framework/controller';
import { QelList } from '@vandrel/framework/kit/list';
import { QelLoad } from '@vandrel/framework/kit/load';
import { list } from '@vandrel/framework/list';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import {
  type ManyPeopleEnvironment,
  type ManyPerson,
  nameOf,
} from '@vandrel/time/many-people-frame';
import { observer } from 'mobx-react-lite';
import { timeOffRights } from '../environment';
import { hoursText } from '../hours';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.timeOff';

interface BalancesProps {
  host: ManyPeopleEnvironment;
  people: readonly ManyPerson[];
  /** The type of time off. */
  type: string;
  /** The column that shows how each balance changes. Missing if that isn't known. */
  change?: { title: Key; hours: string };
  /** For tests and automation. */
  testId: string;
}

function balancesOf({ host, people, type, change }: BalancesProps) {
  // Some users may schedule time off, but not see balances.
  const seesBalances = timeOffRights(host.access).canViewBalances;
  const params = { UserIDs: people.map(({ UserID }) => UserID), PayTypeID: Number(type) };
  const balances = new Load(async () => {
    const answer = await host.account.call('GETTIMEOFFBALANCESFORMULTIPLEEMPLOYEES', params);
    return answer.TimeOffBalances;
  });
  const Available = observer(function Available({ row }: { row: ManyPerson }) {
    const seconds = balances.value?.[row.UserID];
    return typeof seconds === 'number' ? hoursText(seconds) : '—';
  });
  const peopleList = list<ManyPerson>()({
    key: ({ UserID }) => `${UserID}`,
    load: async () => people,
    columns: {
      name: {
        text: `${textPrefix}.person`,
        value: nameOf,
        search: true,
      },
      EmpIdentifier: { text: `${textPrefix}.employeeId`, search: true },
      available: {
        text: `${textPrefix}.batch.available`,
        draw: Available,
        align: 'end',
        hidden: !seesBalances,
      },
      change: {
        text: change?.title ?? '',
        value: () => change?.hours,
        align: 'end',
        hidden: !change,
      },
    },
  });
  const connect = (place: Place) => {
    return [seesBalances && balances.start(), ...peopleList.connect(place)];
  };
  return { balances, peopleList, connect, Available, seesBalances };
}

/**
 * Lists the chosen employees with their current balances. If the balances can't be loaded, the list
 * is still shown.
 */
export function Balances(props: BalancesProps) {
  const text = useText<Key>();
  const { change, testId } = props;
  const { balances, peopleList, Available, seesBalances } = useController(() => balancesOf(props));
  return (
    <div className="days-off-batch-people">
      {seesBalances && (
        <QelLoad
          load={balances}
          header={`${textPrefix}.batch.balancesFailed`}
          skeleton={null}
          className="days-off-failure"
        >
          {() => null}
        </QelLoad>
      )}
      <QelList
        list={peopleList}
        label={`${textPrefix}.batch.people`}
        autoId={`${testId}.balances`}
        // On narrow screens there is no table header, so each number has a label.
        narrowRow={(row) => (
          <div className="qel-list-main days-off-batch-card">
            <span className="qel-list-name">{nameOf(row)}</span>
            {row.EmpIdentifier && <p>{row.EmpIdentifier}</p>}
            {seesBalances && (
              <span>
                {text(`${textPrefix}.batch.available`)}: <Available row={row} />
              </span>
            )}
            {change && (
              <span>
                {text(change.title)}: {change.hours}
              </span>
            )}
          </div>
        )}
      />
    </div>
  );
}
