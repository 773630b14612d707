import './chat.css';
import { Failure } from '@vandrel/framework/kit/failure';
import { useText } from '@vandrel/framework/locale';
import type { ChatDialogContext } from '@vandrel/quon/openers';
import { ZrtSkeletalBone } from '@vandrel/zarnet/react/skeletal-bone';
import { observer } from 'mobx-react-lite';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import type { Conversation } from '../conversation/conversation';
import { registerChatFrame } from '../conversation/element-events';
import { AgentBar } from './agent-bar';
import { BeforeLeaveContext } from './before-leave-context';
import { Composer, type SubmitHandler } from './composer';
import { ChatMessageList } from './messages';
import type { Key } from './texts/en';

interface ConversationViewProps {
  conversation: Conversation;
  context?: ChatDialogContext;
  isVisible: boolean;
  /** Called before the user goes to another place in the portal. */
  onLeave(): void;
  onSubmit?: SubmitHandler;
  testId: string;
}

/** After this many retries, users are told to come back later. */
const maxRetries = 3;

/**
 * The whole conversation with its field and its buttons. The help pane and the chat window both
 * show it.
 */
export const ConversationView = observer(function ConversationView({
  conversation,
  context,
  isVisible,
  onLeave,
  onSubmit,
  testId,
}: ConversationViewProps) {
  const text = useText<Key>();
  const { phase, hasNoAssistant, trouble } = conversation;
  const [retryCount, setRetryCount] = useState(0);
  const [firstMissedId, setFirstMissedId] = useState('');
  const [isOffering, setIsOffering] = useState(false);
  const [draft, setDraft] = useState<{ text: string }>();
  const field = useRef<HTMLTextAreaElement>(null);
  const isOpen = phase === 'open' || phase === 'over';
  const frame = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => (isVisible ? registerChatFrame(frame.current!) : undefined), [isVisible]);

  useEffect(() => {
    if (!isVisible) return;
    setRetryCount(0);
    void conversation.open();
    setFirstMissedId(conversation.firstMissedMessageId);
    return conversation.addViewer();
  }, [conversation, isVisible]);

  useEffect(() => {
    const { message, draft: draftText, action } = context ?? {};
    if (draftText) setDraft({ text: draftText });
    // `ConnectAgent` calls an agent at once. `PromptForAgent` only offers to call one.
    setIsOffering(action === 'PromptForAgent');
    if (message?.trim()) conversation.say({ text: message.trim() });
    if (action === 'ConnectAgent') conversation.say({ eventName: action });
    // The old conversation no longer accepts messages.
    if (conversation.outgoing.length > 0) void conversation.startAnew();
  }, [conversation, context]);

  const retry = () => {
    setRetryCount(retryCount + 1);
    return conversation.open();
  };
  const failure = () => {
    if (hasNoAssistant)
      return <Failure header="qel.core.error.missing" text="qel.core.error.missingText" />;
    if (retryCount >= maxRetries)
      return <Failure header="chat.notOpened" text="qel.core.error.later" />;
    return (
      <Failure header="chat.notOpened" action={{ text: 'qel.core.label.retry', run: retry }} />
    );
  };
  return (
    <BeforeLeaveContext value={onLeave}>
      <div ref={frame} className="chat-talk">
        {phase === 'failed' && (
          <div className="chat-failure" data-testid={`${testId}.error`}>
            {failure()}
          </div>
        )}
        {isOpen && (
          <ChatMessageList
            conversation={conversation}
            firstMissedId={firstMissedId}
            testId={testId}
          />
        )}
        {!isOpen && phase !== 'failed' && <ChatSkeleton />}
        {trouble && (
          <p className="chat-bar" role="status">
            {text(`chat.${trouble}`)}
          </p>
        )}
        {phase === 'over' && (
          <div className="chat-bar" role="status">
            <span>{text('chat.over')}</span>
            <button
              type="button"
              className="zrt-link chat-link"
              onClick={() => void conversation.startAnew()}
            >
              {text('chat.startAnew')}
            </button>
          </div>
        )}
        {phase === 'open' && (
          <AgentBar
            conversation={conversation}
            isOffering={isOffering}
            onAnswered={() => setIsOffering(false)}
          />
        )}
        <Composer
          conversation={conversation}
          draft={draft}
          field={field}
          isDisabled={phase === 'failed' || phase === 'over'}
          onSubmit={onSubmit}
          testId={`${testId}.chatbotInput`}
        />
      </div>
    </BeforeLeaveContext>
  );
});

const ChatSkeleton = () => (
  <div className="chat-skeleton">
    <ZrtSkeletalBone />
    <ZrtSkeletalBone data-shape="circle" />
    <ZrtSkeletalBone />
    <ZrtSkeletalBone data-variant="light" />
    <ZrtSkeletalBone data-variant="light" />
  </div>
);
