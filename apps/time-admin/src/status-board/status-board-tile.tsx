import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { tracked } from '@vandrel/framework/tracking';
import { timeAccount } from '@vandrel/time/account';
import { onNotice } from '@vandrel/time/notices';
import { openBoard } from '../stage/open-stage';
import { statuses, statusIds } from './codes';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.admin.statusBoard';
/** The dashboard does not wait for what only the statistics need. */
const report = (tell: (reports: typeof import('./tile-report')) => void) => void tracked(() => import('./tile-report').then(tell));

async function totalsOf(company: ClientSelectionItem) {
  try {
    const totals = await timeAccount(company).call('ADMIN.HUB.GET_EMPLOYEE_STATUS_TOTALS', {});
    report(({ reportTile }) => reportTile(totals));
    return totals;
  } catch (error) {
    report(({ reportTile }) => reportTile(undefined));
    throw error;
  }
}

/** On the dashboard: how many people are at work, and who should be. */
export function StatusBoardTile() {
  const text = useText<Key>();
  const totals = useTile({
    title: `${own}.title` satisfies Key,
    load: totalsOf,
    onChange: (changed) => onNotice('REFRESH_ADMIN_HUB', changed),
  });
  if (!totals) return null;
  const open = () => {
    report(({ reportOpening }) => reportOpening(totals, text(`${own}.open`)));
    openBoard();
  };
  return (
    <QelCard
      autoId="vandrel.app.time.admin.tile.quonEmployeeStatusBoardTile"
      header={text(`${own}.title`)}
      actions={<QelButton kind="tertiary" text={`${own}.open`} onClick={open} />}
    >
      <Facts align="end">
        {statusIds.map((id) => (
          <Fact key={id} label={statuses[id].text}>
            {totals[statuses[id].code]}
          </Fact>
        ))}
      </Facts>
    </QelCard>
  );
}
