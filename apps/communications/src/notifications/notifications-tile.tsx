import '../inbox/inbox.css';
import { inboxAppOf } from '@vandrel/framework/application-constants';
import { GlobalStateService, openApp } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { useTile } from '@vandrel/framework/tile';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { COMMUNICATIONS_CHANGED } from '../client';
import { isUnread } from '../inbox/communication';
import { useDayFormatter } from '../inbox/day-formatter';
import { inboxScopeOf, ownInbox } from '../inbox/own-communications';
import type { Key } from '../texts/en';
import { filterRules, overdueFirst } from './filters';
import { NotificationText } from './notification-rows';

const shownAtOnce = 3;

/** The tile with overdue to-dos and the newest notifications. */
export function NotificationsTile() {
  const text = useText<Key>();
  const formatDay = useDayFormatter();
  const news = useTile({
    load: async (company) => {
      const notifications = await ownInbox.notifications(inboxScopeOf(company));
      return overdueFirst(
        notifications.filter((one) => filterRules.ALL.selects(one, isUnread(one))),
      );
    },
    follows: COMMUNICATIONS_CHANGED,
  });
  if (!news) return null;
  const showAll = () => openApp(inboxAppOf(inject(GlobalStateService).getState()));
  const all = (
    <ZrtButton data-variant="tertiary" onClick={showAll}>
      {text('notifications.all')}
    </ZrtButton>
  );
  return (
    <QelCard header="notifications.title" actions={news.length > 0 && all}>
      {news.length > 0 ? (
        <QelCardList className="notifications-latest">
          {news.slice(0, shownAtOnce).map((one) => (
            <li key={one.id} data-unread={isUnread(one) || undefined}>
              <div className="inbox-row">
                <NotificationText notification={one} isNews={isUnread(one)} formatDay={formatDay} />
              </div>
            </li>
          ))}
        </QelCardList>
      ) : (
        <p>{text('notifications.noneText')}</p>
      )}
    </QelCard>
  );
}
