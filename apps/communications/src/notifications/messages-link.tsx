import { useController } from '@vandrel/framework/controller';
import { QelAppButton } from '@vandrel/framework/kit/app-button';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { COMMUNICATIONS_CHANGED } from '../client';
import { messagesAppId } from '../inbox/app-ids';
import { inboxScopeOf, ownInbox } from '../inbox/own-communications';
import type { Key } from '../texts/en';

export function MessagesLink() {
  const messages = messagesAppId();
  return messages && <LinkTo app={messages} />;
}

const LinkTo = observer(function LinkTo({ app }: { app: string }) {
  const text = useText<Key>();
  const { load } = useController(() =>
    loadOnce((company) => ownInbox.checkForUnreadMessages(inboxScopeOf(company)), {
      follows: COMMUNICATIONS_CHANGED,
    }),
  );
  return (
    <QelAppButton app={app} from="notifications.title">
      {text('messages.title')}
      {load.value && (
        <>
          <span className="notifications-dot" />
          <span className="sr-only">{text('notifications.newMessages')}</span>
        </>
      )}
    </QelAppButton>
  );
});
