import { QelCard } from '@vandrel/framework/kit/card';
import { useText } from '@vandrel/framework/locale';
import { type ComponentProps, useState } from 'react';
import { NotificationFields } from '../sharing/notification-fields';
import type { Key } from '../texts/en';

/** How people hear of a reminder. Few want to choose that. */
export function NotificationCard({ autoId, ...fields }: ComponentProps<typeof NotificationFields> & { autoId: string }) {
  const text = useText<Key>();
  const [isOpen, setIsOpen] = useState(false);
  return (
    <QelCard collapsible open={isOpen} onToggle={setIsOpen} header={text('documents.activity.notification')} autoId={autoId}>
      <NotificationFields {...fields} />
    </QelCard>
  );
}
