import './launch-button.css';
import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { useAction } from '@vandrel/framework/action';
import { inject } from '@vandrel/framework/injector';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { SideNav } from '@vandrel/framework/panels';
import type { ChatDialogContext } from '@vandrel/quon/openers';
import { quon } from '@vandrel/quon/quon';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import { Conversation } from '../conversation/conversation';
import type { Key } from './texts/en';
import { UnreadBadge } from './unread-badge';

const loadChatWindow = () => import('./chat-window').then(({ ChatWindow }) => ChatWindow);

interface OpenedChat {
  ChatWindow: Awaited<ReturnType<typeof loadChatWindow>>;
  context: ChatDialogContext;
  isOpen: boolean;
}

/**
 * The button that opens the chat, and the chat window. Other parts of the portal open it with
 * `quon.api.loadChatDialog`.
 */
export const QuonChat = observer(function QuonChat() {
  const text = useText<Key>();
  const [conversation] = useState(() => inject(Conversation));
  const [opened, setOpened] = useState<OpenedChat>();
  const opening = useAction(open);
  const [openings] = useState(() => latestCallGuard());

  async function open(context: ChatDialogContext = {}) {
    const ChatWindow = await openings.take(loadChatWindow());
    // If the user clicks again while the window is loading, only the last click opens it.
    if (ChatWindow === OVERTAKEN) return;
    // Draws the window at once, so that it is open when the returned promise resolves.
    flushSync(() => setOpened({ ChatWindow, context: { ...context }, isOpen: true }));
    inject(SideNav).close();
  }
  useEffect(() => {
    // Continues the conversation after a reload, so that unread messages are counted.
    void conversation.open({ canBegin: false });
    const remove = quon.bus.on('vandrel.app.landing.launch-chat-dialog', open);
    void quon.bus.fire('vandrel.app.quonbot.deeplink.ready', true);
    return () => {
      remove();
      void quon.bus.fire('vandrel.app.quonbot.deeplink.ready', false);
    };
  }, [conversation]);

  return (
    <>
      {!conversation.hasNoAssistant && (
        <ZrtButton
          className="chat-launch"
          data-variant="tertiary"
          data-testid="QuonChat.launch"
          aria-busy={opening.isRunning || undefined}
          onClick={() => void opening.run()}
        >
          <QelIcon name="chat-chatbot" />
          {text('chat.launchChat')}
          <UnreadBadge conversation={conversation} />
        </ZrtButton>
      )}
      {opened && (
        <opened.ChatWindow
          conversation={conversation}
          context={opened.context}
          isOpen={opened.isOpen}
          onClose={() => setOpened({ ...opened, isOpen: false })}
          testId="QuonChat"
        />
      )}
    </>
  );
});
