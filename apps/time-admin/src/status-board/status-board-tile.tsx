import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { timeAccount } from '@vandrel/time/account';
import { onNotice } from '@vandrel/time/notices';
import { openBoard } from '../open-stage';
import { boardOpeningAnalytics } from './board-opening-analytics';
import { type StatusId, statuses, statusIds } from './codes';
import { LatePeople } from './late-people';
import type { Key } from './texts/en';
import { loadAttendance } from './who-is-in';

const textPrefix = 'vandrel.app.time.admin.statusBoard';
const statusesExceptAbsent = statusIds.filter((id) => id !== 'absent');

async function load(company: ClientSelectionItem) {
  const account = timeAccount(company);
  // Both load at the same time. Whether this fails doesn't matter if there is no status board.
  const loadingAttendance = loadAttendance(account);
  loadingAttendance.catch(() => undefined);
  const features = await account.features();
  // Companies that only manage time off here have no status board.
  if (features.has('TIMEOFFMANAGEMENT')) return undefined;
  try {
    const attendance = await loadingAttendance;
    boardOpeningAnalytics.load(attendance.counts);
    return attendance;
  } catch (error) {
    boardOpeningAnalytics.load(undefined);
    throw error;
  }
}

/** The dashboard tile that shows how many employees are at work, and who should be but isn't. */
export function StatusBoardTile() {
  const text = useText<Key>();
  const attendance = useTile({
    load,
    onChange: (changed) => onNotice('REFRESH_ADMIN_HUB', changed),
  });
  if (!attendance) return null;
  const { counts, late, due } = attendance;
  const open = (linkText: Key, status?: StatusId) => {
    boardOpeningAnalytics.show(counts);
    boardOpeningAnalytics.open('Dashboard', text(linkText));
    openBoard(status);
  };
  return (
    <QelCard
      autoId="vandrel.app.time.admin.tile.quonEmployeeStatusBoardTile"
      header={`${textPrefix}.title`}
      actions={
        <QelButton
          kind="tertiary"
          text={`${textPrefix}.open`}
          onClick={() => open(`${textPrefix}.open`)}
        />
      }
    >
      <LatePeople
        count={counts.absent}
        people={late}
        due={due}
        onOpen={() => open(statuses.absent.text, 'absent')}
      />
      <Facts align="end">
        {statusesExceptAbsent.map((id) => (
          <Fact key={id} label={statuses[id].text}>
            {counts[id]}
          </Fact>
        ))}
      </Facts>
    </QelCard>
  );
}
