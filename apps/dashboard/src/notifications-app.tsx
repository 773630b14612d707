import './dashboard.css';
import type { StateChange } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { Tracker } from '@vandrel/framework/tracking';
import { withLazyloadBoundary } from '@vandrel/quon/view/lazyload-boundary';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import type { ReactNode } from 'react';
import { type Communication, CommunicationService } from './communications';
import { NotificationList } from './notification-list';
import type { Key } from './texts/en';

function Notifications({ communications }: { communications: readonly Communication[] }) {
  const text = useText<Key>();
  if (communications.length === 0) return <p className="dashboard-empty">{text('notifications.empty')}</p>;
  return (
    <QelCard>
      <NotificationList communications={communications} />
    </QelCard>
  );
}

function Frame({ children }: { children?: ReactNode }) {
  const text = useText<Key>();
  return (
    <div className="dashboard">
      <h1 className="dashboard-heading">{text('notifications.title')}</h1>
      {children}
    </div>
  );
}

/** The user's inbox. Whoever opens it has read what it shows. */
export const NotificationsApp = withLazyloadBoundary(
  Notifications,
  Frame,
  async ({ proposed }: StateChange) => {
    const service = inject(CommunicationService);
    const communications = await service.updates(proposed);
    if (communications.some((one) => !one.interactionState?.readDate)) {
      service.markAllRead(proposed).catch((error) => Tracker.errors.log(error));
    }
    return { communications };
  },
  { BusyComponent: ZrtSkeletalLoader },
);
