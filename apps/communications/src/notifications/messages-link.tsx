import { useController } from '@vandrel/framework/controller';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { openFrom } from '@vandrel/framework/way-back';
import { observer } from 'mobx-react-lite';
import { COMMUNICATIONS } from '../client';
import { audienceOf, ownInbox } from '../inbox/own-communications';
import { messagesHere } from '../inbox/places';
import type { Key } from '../texts/en';

/** The way to the firm's messages, and whether there are new ones. */
export function MessagesLink() {
  const messages = messagesHere();
  return messages && <LinkTo app={messages} />;
}

const LinkTo = observer(function LinkTo({ app }: { app: string }) {
  const text = useText<Key>();
  const { load } = useController(() => loadOnce((company) => ownInbox.hasUnreadMessages(audienceOf(company)), { follows: COMMUNICATIONS }));
  const open = () => inject(GlobalStateService).setState({ app });
  return (
    <QelButton onClick={() => void openFrom('notifications.title' satisfies Key, open).catch(() => undefined)}>
      {text('messages.title')}
      {load.value && (
        <>
          <span className="notifications-dot" />
          <span className="sr-only">{text('notifications.newMessages')}</span>
        </>
      )}
    </QelButton>
  );
});
