import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { Conversation } from '../conversation/conversation';
import type { Key } from './texts/en';

export const UnreadBadge = observer(function UnreadBadge({
  conversation: { unreadCount },
}: {
  conversation: Conversation;
}) {
  const text = useText<Key>();
  if (unreadCount === 0) return null;
  return (
    <span className="chat-unread">
      <span aria-hidden="true">{unreadCount}</span>
      <span className="sr-only">
        {unreadCount === 1 ? text('chat.unread.one') : text('chat.unread.many', unreadCount)}
      </span>
    </span>
  );
});
