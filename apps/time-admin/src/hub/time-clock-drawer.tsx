import { useController } from '@vandrel/framework/controller';
import { DrawerBase, type LeaveCause } from '@vandrel/framework/drawer-base';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { Load } from '@vandrel/framework/load';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import type { TimeAccount } from '@vandrel/time/account';
import { browserWallClockAt, displayTime } from '@vandrel/time/clock';
import { sendNotice } from '@vandrel/time/notices';
import type { TimeClockTerminal } from '@vandrel/time/operations';
import type { TimePreference } from '@vandrel/time/records';
import { observer } from 'mobx-react-lite';
import type { ClockSettingsArguments } from './clock-settings-button';
import { hubAnalytics } from './hub-analytics';
import type { Key } from './texts/en';
import { clockStatuses, loadClocks, offlineNotice } from './time-clocks';

export interface TimeClockDrawerContext {
  account: TimeAccount;
}

const shownAtOnce = 10;
const closeAnalyticsNames: Partial<Record<LeaveCause, string>> = {
  overlay: 'Negative Space',
  closeButton: 'X',
};

class TimeClockDetails {
  showsAll = false;
  hasDismissed = false;
  readonly clocks = new Load(() => loadClocks(this.drawer.context!.account));
  readonly settingsArguments: readonly [ClockSettingsArguments] = [
    {
      globalState: inject(GlobalStateService).getState(),
      refreshCallback: () => void this.renew(),
    },
  ];
  private readonly drawer = new DrawerBase<TimeClockDrawerContext>({
    onLeave: ({ cause }) => {
      const { counts } = this;
      if (!counts) return;
      hubAnalytics.closeClocks({
        ...counts,
        navType: closeAnalyticsNames[cause ?? ''] ?? 'Unknown',
        notificationsDisplayed: this.notice ? 1 : 0,
      });
    },
  });

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    void this.drawer.register(this, {
      id,
      init: () => this.load(() => this.clocks.clearAndLoad()),
    });
    return this.clocks.end;
  }

  get notice() {
    const { value } = this.clocks;
    return value && !this.hasDismissed ? offlineNotice(value) : undefined;
  }
  get rows(): readonly TimeClockTerminal[] {
    const all = this.clocks.value?.allClocks ?? [];
    return this.showsAll ? all : all.slice(0, shownAtOnce);
  }

  dismiss() {
    this.hasDismissed = true;
  }
  showAll() {
    if (this.counts) hubAnalytics.loadAllClocks(this.counts);
    this.showsAll = true;
  }
  async refresh() {
    if (this.clocks.state === 'loading') return;
    await this.renew();
    const { counts } = this;
    hubAnalytics.refreshClocks(counts ? { success: true, ...counts } : { success: false });
  }

  private async renew() {
    await this.load(() => this.clocks.keepAndLoad());
    sendNotice('REFRESH_ADMIN_HUB', undefined);
  }

  private get counts() {
    const { value } = this.clocks;
    return (
      value && {
        online: value.online,
        offline: value.offline,
        clocksDisplayed: this.rows.length,
        totalClocks: value.allClocks.length,
      }
    );
  }

  private async load(run: () => Promise<void>) {
    this.hasDismissed = false;
    await run();
    const { counts, notice } = this;
    if (!counts || !notice) return;
    const { text } = inject(LocaleService);
    hubAnalytics.tellOfOffline({
      ...counts,
      title: text(notice.title),
      message: text(notice.text),
      clocksPossible: counts.totalClocks,
    });
  }
}

export const TimeClockDrawer = observer(function TimeClockDrawer() {
  const text = useText<Key>();
  const details = useController(() => new TimeClockDetails());
  const { clocks, notice, rows, refresh, showAll, dismiss, settingsArguments } = details;
  const { hasSettings } = clocks.value ?? {};
  return (
    <DrawerFrame
      title="vandrel.app.time.admin.hub.clocks.title"
      actions={
        <>
          {hasSettings && (
            <QelZrtLazyload
              className="time-hub-clock-settings"
              component="TimeClockStatusSettingsButton"
              loadArguments={settingsArguments}
            />
          )}
          <QelButton
            text={`${drawer}.details.card.header.button.refresh.label`}
            autoId="vandrel.app.time.admin.hub.timeClocks.refresh"
            loading={clocks.state === 'loading'}
            onClick={() => void refresh()}
          />
        </>
      }
    >
      <QelLoad load={clocks} header="vandrel.app.time.admin.hub.clocks.failed">
        {({ allClocks, preference }) => (
          <div className="time-hub-clocks">
            {notice && (
              <QelAlert
                status="WARNING"
                header={notice.title}
                text={notice.text}
                onDismiss={notice.isDismissible ? dismiss : undefined}
              />
            )}
            {allClocks.length === 0 && (
              <QelEmptyStateMessage title="vandrel.app.time.admin.hub.clocks.none" />
            )}
            <QelCardList>
              {rows.map((clock) => (
                <Clock key={clock.terminalID} clock={clock} preference={preference} />
              ))}
            </QelCardList>
            {rows.length < allClocks.length && (
              <QelButton
                kind="tertiary"
                text={`${text(`${drawer}.details.card.table.loadAll.button.label`)} (${allClocks.length})`}
                autoId="vandrel.app.time.admin.hub.timeClocks.loadAll"
                onClick={showAll}
              />
            )}
          </div>
        )}
      </QelLoad>
    </DrawerFrame>
  );
});

const drawer = 'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeClockDetailsDrawer';

function Clock({ clock, preference }: { clock: TimeClockTerminal; preference: TimePreference }) {
  const text = useText<Key>();
  const dates = useDates();
  const { look, text: status } = clockStatuses[clock.statusID] ?? {};
  const lastContact = clock.lastCommunicationDateTime && new Date(clock.lastCommunicationDateTime);
  return (
    <li>
      <span>
        {clock.description}
        <br />
        <small>
          {lastContact
            ? text(
                'vandrel.app.time.admin.hub.clocks.heard',
                dates.day(lastContact, 'shortWeekday'),
                displayTime(browserWallClockAt(lastContact), preference),
              )
            : text('vandrel.app.time.admin.hub.clocks.neverHeard')}
        </small>
      </span>
      <QelStatusIndicator statusType={look} text={status} />
    </li>
  );
}
