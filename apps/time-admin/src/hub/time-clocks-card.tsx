import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { terminalStatuses } from '@vandrel/time/codes';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import type { Key as BoardKey } from '../status-board/texts/en';
import { hubAnalytics } from './hub-analytics';
import { HubCard } from './hub-card';
import { hubLoad } from './hub-load';
import type { Key } from './texts/en';
import { clockStatuses, loadClocks, type TimeClockOverview } from './time-clocks';

const shownAtOnce = 4;
/** The status of all clocks together, for analytics. */
const statusOf = ({ offline }: TimeClockOverview) => (offline > 0 ? 'Offline' : 'Online');

export const TimeClocksCard = observer(function TimeClocksCard() {
  const text = useText<Key>();
  const { load } = useController(() => hubLoad(loadClocks));
  // Stays the same when the card reloads, so that analytics counts only one view.
  const displayed = load.value ? 'clocks' : load.state;
  useEffect(() => {
    const { value } = load;
    if (value) hubAnalytics.showClocks({ success: true, status: statusOf(value), ...value });
    else if (displayed === 'failed') hubAnalytics.showClocks({ success: false });
  }, [load, displayed]);
  const open = (shown: TimeClockOverview) => {
    hubAnalytics.openClocks({ ...shown, status: statusOf(shown) });
    const id = 'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer';
    openDrawer(id, { account: shown.account });
  };
  const online = ({ allClocks, online: count }: TimeClockOverview) =>
    allClocks.length > 0 &&
    text('vandrel.app.time.admin.hub.clocks.online', count, allClocks.length);
  return (
    <HubCard name="clocks" autoId="timeClocks" load={load} description={online} onOpen={open}>
      {({ allClocks }) => <OfflineClocks clocks={allClocks} />}
    </HubCard>
  );
});

/** Lists the clocks that are offline. */
function OfflineClocks({ clocks }: { clocks: TimeClockOverview['allClocks'] }) {
  const text = useText<Key | BoardKey>();
  if (clocks.length === 0)
    return <QelEmptyStateMessage title="vandrel.app.time.admin.hub.clocks.none" />;
  const offline = clocks.filter(({ statusID }) => statusID === terminalStatuses.OFFLINE);
  if (offline.length === 0) return <p>{text('vandrel.app.time.admin.hub.clocks.fine')}</p>;
  const { look, text: status } = clockStatuses[terminalStatuses.OFFLINE]!;
  return (
    <>
      <QelCardList>
        {offline.slice(0, shownAtOnce).map(({ terminalID, description }) => (
          <li key={terminalID}>
            <span>{description}</span>
            <QelStatusIndicator statusType={look} text={status} />
          </li>
        ))}
      </QelCardList>
      {offline.length > shownAtOnce && (
        <p className="time-hub-more">
          {text('vandrel.app.time.admin.more', offline.length - shownAtOnce)}
        </p>
      )}
    </>
  );
}
