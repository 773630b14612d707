import { QelCard } from '@vandrel/framework/kit/card';
import { observer } from 'mobx-react-lite';
import { NotificationFields } from '../sharing/notification-fields';
import type { ReminderController } from './reminder-controller';

/**
 * Lets the user choose how people are notified of a reminder. It starts closed, as few users change
 * it.
 */
export const NotificationCard = observer(function NotificationCard({
  reminding,
  autoId,
}: {
  reminding: ReminderController;
  autoId: string;
}) {
  if (!reminding.mayChooseNotification) return null;
  return (
    <QelCard
      collapsible
      defaultOpen={false}
      header="documents.activity.notification"
      autoId={autoId}
    >
      <NotificationFields
        value={reminding.notification}
        isReadOnly={reminding.isReminded() || reminding.isOnItsWay()}
        onChange={reminding.chooseNotification}
      />
    </QelCard>
  );
});
