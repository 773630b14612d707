import { useController } from '@vandrel/framework/controller';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { boardOpeningAnalytics } from '../status-board/board-opening-analytics';
import { boardSettings } from '../status-board/board-settings';
import { type StatusId, statuses, statusIds } from '../status-board/codes';
import { LatePeople } from '../status-board/late-people';
import { openPerson } from '../status-board/open-person';
import type { Key as BoardKey } from '../status-board/texts/en';
import { loadAttendance } from '../status-board/who-is-in';
import { HubCard } from './hub-card';
import { hubLoad, minute } from './hub-load';

const statusesExceptAbsent = statusIds.filter((id) => id !== 'absent');

async function loadWhoIsIn(account: TimeAccount) {
  const [people, settings] = await Promise.all([loadAttendance(account), boardSettings(account)]);
  return { ...people, settings };
}

/** Shows how many employees are at work, and who should be but isn't. */
export function WhoIsInCard({ onOpen }: { onOpen(status: readonly StatusId[]): void }) {
  const text = useText<BoardKey>();
  const { load } = useController(() => hubLoad(loadWhoIsIn, minute));
  const open = (linkText: string, status: readonly StatusId[]) => {
    boardOpeningAnalytics.open('Time & Attendance: Overview', linkText);
    onOpen(status);
  };
  return (
    <HubCard
      name="board"
      autoId="statusBoard"
      load={load}
      openText="vandrel.app.time.admin.hub.board.open"
      onOpen={() => open('Status board', [])}
    >
      {({ counts, late, due, settings }) => (
        <>
          <dl className="time-hub-counts">
            {statusesExceptAbsent.map((id) => (
              <div key={id}>
                <dt>{text(statuses[id].text)}</dt>
                <dd>{counts[id]}</dd>
              </div>
            ))}
          </dl>
          <LatePeople
            count={counts.absent}
            people={late}
            due={due}
            onOpen={() => open('Late or absent', ['absent'])}
            onOpenPerson={
              settings.canOpenPeople
                ? (person) =>
                    openPerson(person, settings, 'app.time.shared.title.timeAndAttendance')
                : undefined
            }
          />
        </>
      )}
    </HubCard>
  );
}
