import { standardFormatName } from '@vandrel/core/person-name';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { employmentStatuses } from '@vandrel/time/codes';
import type { PersonOnBoard } from '@vandrel/time/operations';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { Key as StageKey } from '../stage/texts/en';
import { boardAnalytics } from '../status-board/board-analytics';
import { type BoardSettings, boardSettings } from '../status-board/board-settings';
import { statuses } from '../status-board/codes';
import { openPerson } from '../status-board/open-person';
import type { Key as BoardKey } from '../status-board/texts/en';
import { hubLoad, minute } from './hub-load';
import type { Key } from './texts/en';

const { absent: late, ...others } = statuses;
const shownAtOnce = 5;

/** As the totals count them. */
const whoeverWorksHere = { UserSearchString: '', EmployeeStatuses: [employmentStatuses.ACTIVE] };
const missing = { filter: `StatusType eq ${late.code}`, orderby: 'LastName, FirstName', top: shownAtOnce };

async function look(account: TimeAccount) {
  const [counts, { value: missed }, settings] = await Promise.all([
    account.call('ADMIN.HUB.GET_EMPLOYEE_STATUS_TOTALS', {}),
    account.call('ADMIN.HUB.GET_EMPLOYEE_STATUS_LIST', whoeverWorksHere, { query: missing }),
    boardSettings(account),
  ]);
  return { counts, missed, settings };
}

/** Who is at work now, and who should be. */
export function WhoIsInCard({ onOpen }: { onOpen(): void }) {
  const text = useText<Key>();
  const { load } = useController(() => hubLoad(look, minute));
  const open = () => {
    const origin = 'Time & Attendance: Overview';
    boardAnalytics.EmployeeStatusBoardNavigation({ origin, linkText: 'Status board', originDetails: 'Employee Status Board' });
    onOpen();
  };
  return (
    <QelCard
      autoId="vandrel.app.time.admin.hub.statusBoard"
      header={text('vandrel.app.time.admin.hub.board.title')}
      actions={
        <QelButton
          kind="tertiary"
          text="vandrel.app.time.admin.hub.board.open"
          autoId="vandrel.app.time.admin.hub.statusBoard.open"
          onClick={open}
        />
      }
    >
      <QelLoad load={load} header="vandrel.app.time.admin.hub.board.failed">
        {(board) => <WhoIsIn {...board} />}
      </QelLoad>
    </QelCard>
  );
}

function WhoIsIn({ counts, missed, settings }: Awaited<ReturnType<typeof look>>) {
  const text = useText<Key | BoardKey>();
  const absent = counts[late.code];
  return (
    <>
      <dl className="time-hub-counts">
        {Object.values(others).map(({ code, text: key }) => (
          <div key={code}>
            <dt>{text(key)}</dt>
            <dd>{counts[code]}</dd>
          </div>
        ))}
      </dl>
      {absent === 0 ? (
        <p>{text('vandrel.app.time.admin.hub.board.nobodyLate')}</p>
      ) : (
        <>
          <h3 className="time-hub-late">{`${text(late.text)}: ${absent}`}</h3>
          <ul className="time-hub-names">
            {missed.map((person) => (
              <li key={person.UserID}>
                <PersonName person={person} settings={settings} />
              </li>
            ))}
          </ul>
          {absent > missed.length && <p className="time-hub-more">{text('vandrel.app.time.admin.hub.more', absent - missed.length)}</p>}
        </>
      )}
    </>
  );
}

function PersonName({ person, settings }: { person: PersonOnBoard; settings: BoardSettings }) {
  const name = standardFormatName(person.FirstName, undefined, person.LastName);
  if (!settings.hasDetails) return name;
  const open = () => openPerson(person, settings, 'app.time.shared.title.timeAndAttendance' satisfies StageKey);
  return (
    <ZrtButton data-variant="inline" onClick={open}>
      {name}
    </ZrtButton>
  );
}
