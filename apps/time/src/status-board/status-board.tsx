import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { optionsFilter } from '@vandrel/framework/filters';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelList } from '@vandrel/framework/kit/list';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { list } from '@vandrel/framework/list';
import { displayTime } from '@vandrel/time/clock';
import { isAway } from '@vandrel/time/codes';
import type { StatusBoardEntry } from '@vandrel/time/records';
import { memoize } from 'es-toolkit';
import { reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { StatusBoardSummary } from './status-board-summary';
import { statuses } from './statuses';
import type { WhoIsIn } from './who-is-in';

const texts = Object.fromEntries(statuses.map(({ status, text }) => [status, text]));

function colleagues({ board }: WhoIsIn) {
  // Memoized, because hundreds of colleagues have punched within the same few minutes.
  const timeOf = memoize((minute: string) => displayTime(minute, board.value?.preference));
  return list<StatusBoardEntry>()({
    key: ({ UserID }) => `${UserID}`,
    load: async () => board.value?.people ?? [],
    columns: {
      name: {
        text: 'qel.core.label.name',
        value: ({ FirstName, LastName }) => standardFormatName(FirstName, LastName),
        sort: 'asc',
        search: true,
      },
      HomeOrgDisplayName: { text: 'app.time.board.department', sort: 'asc', search: true },
      since: {
        text: 'app.time.board.since',
        // The time is hidden for colleagues who have left, because it is private.
        value: ({ StatusType, TransactionDateTime: at }) =>
          at && !isAway(StatusType) ? timeOf(at.slice(0, 16)) : undefined,
      },
      StatusType: { text: 'app.time.board.status', draw: Status },
    },
    filters: { StatusType: optionsFilter(texts) },
    onChange: (changed) => reaction(() => board.value, changed),
  });
}

export const StatusBoard = observer(function StatusBoard({ whoIsIn }: { whoIsIn: WhoIsIn }) {
  const people = useController(() => colleagues(whoIsIn));
  return (
    <>
      <QelCard>
        <StatusBoardSummary whoIsIn={whoIsIn} />
      </QelCard>
      {whoIsIn.board.value && (
        <QelList list={people} label="app.time.board.title" autoId="vandrel.app.time.statusBoard" />
      )}
    </>
  );
});

function Status({ row: { StatusType } }: { row: StatusBoardEntry }) {
  const status = statuses.find((one) => one.status === StatusType);
  return status && <QelStatusIndicator statusType={status.look} text={status.text} />;
}
