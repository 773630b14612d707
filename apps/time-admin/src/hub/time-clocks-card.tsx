import { useController } from '@vandrel/framework/controller';
import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelRows } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { terminalStatuses } from '@vandrel/time/codes';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { hubAnalytics } from './hub-analytics';
import { hubLoad } from './hub-load';
import type { Key } from './texts/en';
import { type Clocks, clockStatuses, clocksOf } from './time-clocks';

const shownAtOnce = 4;
const wordsFor = ({ offline }: Clocks) => (offline > 0 ? 'Offline' : 'Online');

export const TimeClocksCard = observer(function TimeClocksCard() {
  const text = useText<Key>();
  const { load } = useController(() => hubLoad(clocksOf));
  const clocks = load.value;
  const hasFailed = load.state === 'failed';
  const hasCome = clocks !== undefined;
  useEffect(() => {
    if (hasFailed) hubAnalytics.TimeClockStatusCardDisplayed({ success: false });
  }, [hasFailed]);
  useEffect(() => {
    if (hasCome && load.value) hubAnalytics.TimeClockStatusCardDisplayed({ success: true, status: wordsFor(load.value), ...load.value });
  }, [hasCome, load]);
  const open = () => {
    if (!clocks) return;
    hubAnalytics.ViewTimeClockStatusLink({ ...clocks, status: wordsFor(clocks), linkText: 'View details' });
    const id = 'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer';
    void inject(DrawerManager).openDrawer(id, 'appDrawer', { account: clocks.account });
  };
  return (
    <QelCard
      autoId="vandrel.app.time.admin.hub.timeClocks"
      header={text('vandrel.app.time.admin.hub.clocks.title')}
      description={clocks && clocks.all.length > 0 && text('vandrel.app.time.admin.hub.clocks.online', clocks.online, clocks.all.length)}
      actions={
        <QelButton
          kind="tertiary"
          text="vandrel.app.time.admin.hub.details"
          autoId="vandrel.app.time.admin.hub.timeClocks.details"
          disabled={!clocks}
          onClick={open}
        />
      }
    >
      <QelLoad load={load} header="vandrel.app.time.admin.hub.clocks.failed">
        {({ all }) => <Silent clocks={all} />}
      </QelLoad>
    </QelCard>
  );
});

/** Those that somebody should look after. */
function Silent({ clocks }: { clocks: Clocks['all'] }) {
  const text = useText<Key>();
  if (clocks.length === 0) return <QelEmptyStateMessage title="vandrel.app.time.admin.hub.clocks.none" />;
  const offline = clocks.filter(({ statusID }) => statusID === terminalStatuses.OFFLINE);
  if (offline.length === 0) return <p>{text('vandrel.app.time.admin.hub.clocks.fine')}</p>;
  const { look, text: status } = clockStatuses[terminalStatuses.OFFLINE];
  return (
    <>
      <QelRows>
        {offline.slice(0, shownAtOnce).map(({ terminalID, description }) => (
          <li key={terminalID}>
            <span>{description}</span>
            <QelStatusIndicator statusType={look} text={status} />
          </li>
        ))}
      </QelRows>
      {offline.length > shownAtOnce && (
        <p className="time-hub-more">{text('vandrel.app.time.admin.hub.more', offline.length - shownAtOnce)}</p>
      )}
    </>
  );
}
