import './assistant-pane.css';
import { inject } from '@vandrel/framework/injector';
import { useText } from '@vandrel/framework/locale';
import { useHelpPane } from '@vandrel/quon/help-pane';
import type { ChatDialogContext } from '@vandrel/quon/openers';
import { HelpPaneFrame } from '@vandrel/quon/view/help-pane-frame';
import { observer } from 'mobx-react-lite';
import { useEffect, useMemo, useState } from 'react';
import type { SubmitHandler } from '../chat/composer';
import { ConversationView } from '../chat/conversation-view';
import type { Key } from '../chat/texts/en';
import { Conversation } from '../conversation/conversation';
import { helpPaneIds } from '../records/codes';
import { QuonBotGoogleAnalyticsService } from './analytics';

/** The assistant as a help pane, beside a page of the portal or beside the sign-in. */
export const AssistantPane = observer(function AssistantPane() {
  const text = useText<Key>();
  const { id, context, isInSight, coversPage, close } = useHelpPane<ChatDialogContext>()!;
  const [conversation] = useState(() => inject(Conversation));
  const isOnSignInPage = id !== helpPaneIds.assistant;

  useEffect(() => {
    if (!isOnSignInPage || !isInSight) return;
    const referrer = new URLSearchParams(location.search).get('referrer') ?? '';
    inject(QuonBotGoogleAnalyticsService).trackChatOpened(location.href, referrer);
  }, [isOnSignInPage, isInSight]);

  // A link can open the assistant with a message. It is only put into the field, and the user
  // decides whether to send it.
  const chatContext = useMemo(() => {
    const { message, draft = message, action } = context ?? {};
    return { draft, action };
  }, [context]);
  const title =
    conversation.agentStatus === 'connected'
      ? text('chat.titleWithAgent', conversation.agentName)
      : text('chat.title');
  const trackMessage: SubmitHandler = (...message) =>
    inject(QuonBotGoogleAnalyticsService).trackUserSubmitInput(...message);
  return (
    <HelpPaneFrame title={title}>
      <ConversationView
        conversation={conversation}
        context={chatContext}
        isVisible={isInSight}
        onLeave={() => coversPage && close()}
        onSubmit={isOnSignInPage ? trackMessage : undefined}
        testId={id}
      />
    </HelpPaneFrame>
  );
});
