import '../inbox/inbox.css';
import './notifications.css';
import { useController } from '@vandrel/framework/controller';
import { GlobalStateService, isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelBackLink } from '@vandrel/framework/kit/trail';
import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { observer } from 'mobx-react-lite';
import { useDayFormatter } from '../inbox/day-formatter';
import { useKeptFocus } from '../inbox/kept-focus';
import { NoCommunications } from '../inbox/no-communications';
import type { Key } from '../texts/en';
import { filterRules, type NotificationFilter, type NotificationOrder } from './filters';
import { MessagesLink } from './messages-link';
import { NotificationRow } from './notification-rows';
import { NotificationsController } from './notifications-controller';

/** The page with the user's to-dos and updates. Each company has its own. */
export function NotificationsApp() {
  return <Notifications key={usePlace().company?.caid} />;
}

function Notifications() {
  const notifications = useController(() => new NotificationsController());
  return (
    <div className="inbox">
      <QelUnifiedHeader
        titleKey="notifications.title"
        breadcrumb={
          <QelBackLink otherwise={wayBack()} autoId="vandrel.app.notifications.header.backButton" />
        }
        actions={<MessagesLink />}
        autoId="vandrel.app.notifications.header"
      />
      <QelLoad
        load={notifications.inbox.load}
        header="notifications.notLoaded"
        skeleton={<QelSkeleton className="zrt-container" />}
      >
        {() => <Content notifications={notifications} />}
      </QelLoad>
    </div>
  );
}

function wayBack() {
  if (isAppAvailable('TASKS'))
    return { title: 'notifications.backToTasks', open: () => openApp('TASKS') };
  return {
    title: 'notifications.backToDashboard',
    open: () => inject(GlobalStateService).returnToDefaultApp(),
  };
}

interface PartProps {
  notifications: NotificationsController;
}

const Content = observer(function Content({ notifications }: PartProps) {
  const { all, rows, filter } = notifications;
  const formatDay = useDayFormatter();
  const focusProps = useKeptFocus<HTMLDivElement>(rows);
  if (all.length === 0)
    return <NoCommunications title="notifications.none" description="notifications.noneText" />;
  return (
    <div className="notifications">
      <Filters notifications={notifications} />
      <div {...focusProps} className="inbox inbox-list">
        <QelMessages id="notifications" />
        <Tools notifications={notifications} />
        {rows.length > 0 ? (
          <div className="inbox-card">
            <QelCardList>
              {rows.map((one, index) => (
                <NotificationRow
                  key={one.id}
                  notification={one}
                  index={index}
                  notifications={notifications}
                  formatDay={formatDay}
                />
              ))}
            </QelCardList>
          </div>
        ) : (
          <QelEmptyStateMessage
            title={filter === 'ALL' ? 'notifications.none' : 'notifications.nothingHere'}
          />
        )}
      </div>
    </div>
  );
});

const idOf = (filter: NotificationFilter) =>
  `vandrel.app.notifications.navfilter.${filter.toLowerCase()}`;

const Filters = observer(function Filters({ notifications }: PartProps) {
  const text = useText<Key>();
  const { filter: chosen, counts, choose } = notifications;
  const group = filterRules[chosen].within ?? chosen;
  return (
    <fieldset aria-label={text('notifications.filters')} className="notifications-filters">
      {(Object.keys(filterRules) as NotificationFilter[]).map((filter) => (
        <button
          key={filter}
          type="button"
          aria-pressed={filter === chosen}
          data-within={filterRules[filter].within}
          data-open={filter === group || filterRules[filter].within === group || undefined}
          onClick={() => choose(filter)}
          data-testid={idOf(filter)}
        >
          <span data-testid={`${idOf(filter)}.description`}>{text(filterRules[filter].text)}</span>
          {counts[filter] ? (
            <span className="notifications-count" data-testid={`${idOf(filter)}.count`}>
              {counts[filter]}
            </span>
          ) : null}
        </button>
      ))}
    </fieldset>
  );
});

/** The sort order, and the button that dismisses all updates. */
const Tools = observer(function Tools({ notifications }: PartProps) {
  const text = useText<Key>();
  const { rows, orders, order, filter, dismissingAll, orderBy } = notifications;
  const hasOrders = orders.length > 1 && rows.length > 1;
  const canDismiss = (filter === 'UPDATE' || filter === 'UNREAD') && rows.length > 0;
  if (!hasOrders && !canDismiss) return null;
  return (
    <div className="notifications-tools">
      {hasOrders && (
        <ZrtInputContainer>
          <select
            aria-label={text('notifications.order')}
            value={order}
            onChange={({ target }) => orderBy(target.value as NotificationOrder)}
          >
            {orders.map((one) => (
              <option key={one} value={one}>
                {text(`notifications.order.${one}`)}
              </option>
            ))}
          </select>
        </ZrtInputContainer>
      )}
      {canDismiss && (
        <QelButton
          kind="tertiary"
          text="notifications.dismissAll"
          loading={dismissingAll.isRunning}
          onClick={() => void dismissingAll.run()}
          autoId="update.dismiss.all.button"
        />
      )}
    </div>
  );
});
