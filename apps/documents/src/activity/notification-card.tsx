import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { NotificationFields } from '../sharing/notification-fields';
import type { Key } from '../texts/en';
import type { Reminding } from './reminding';

/** How people hear of a reminder. Few want to choose that. */
export const NotificationCard = observer(function NotificationCard({ reminding, autoId }: { reminding: Reminding; autoId: string }) {
  const text = useText<Key>();
  const [isOpen, setIsOpen] = useState(false);
  if (!reminding.mayChooseNotification) return null;
  return (
    <QelCard collapsible open={isOpen} onToggle={setIsOpen} header={text('documents.activity.notification')} autoId={autoId}>
      <NotificationFields
        value={reminding.notification}
        isClosed={reminding.isReminded() || reminding.isOnItsWay()}
        onChange={reminding.choose}
      />
    </QelCard>
  );
});
