import { QelCard } from '@vandrel/framework/kit/card';
import { observer } from 'mobx-react-lite';
import { NotificationFields } from '../sharing/notification-fields';
import type { Reminding } from './reminding';

/** How people hear of a reminder. Few want to choose that. */
export const NotificationCard = observer(function NotificationCard({ reminding, autoId }: { reminding: Reminding; autoId: string }) {
  if (!reminding.mayChooseNotification) return null;
  return (
    <QelCard collapsible defaultOpen={false} header="documents.activity.notification" autoId={autoId}>
      <NotificationFields
        value={reminding.notification}
        isClosed={reminding.isReminded() || reminding.isOnItsWay()}
        onChange={reminding.choose}
      />
    </QelCard>
  );
});
