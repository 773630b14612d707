import { dateFormat } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { quon } from '@vandrel/quon/quon';
import { RenderFailureBoundary } from '@vandrel/quon/view/render-failure-boundary';
import { TextWithLinks } from '@vandrel/quon/view/text-with-links';
import { observer } from 'mobx-react-lite';
import { memo, type ReactNode, useEffect, useLayoutEffect, useRef } from 'react';
import { agentStatusOf } from '../conversation/activities';
import type { Conversation } from '../conversation/conversation';
import { dispatchChatElementEvent } from '../conversation/element-events';
import type { OutgoingActivity } from '../conversation/outgoing';
import type { Activity } from '../records/chat';
import { SingleTurnActionMessage } from './answers';
import { AttachmentList } from './files';
import type { Key } from './texts/en';

const time = (moment: number) => dateFormat({ hour: 'numeric', minute: '2-digit' }).format(moment);

/** The notes between messages, by the status of the agent. A status without a note isn't shown. */
const notes: Readonly<Record<string, Key>> = {
  connected: 'chat.note.connected',
  disconnected: 'chat.note.disconnected',
  unavailable: 'chat.note.unavailable',
};
const noteOf = (activity: Activity): Key | undefined => notes[agentStatusOf(activity) ?? ''];
const isDrawn = (activity: Activity) =>
  activity.type === 'message' || noteOf(activity) !== undefined;

/** Only the last of several messages in a row shows the picture and the time. */
const endsTurn = ({ type, from }: Activity, next: Activity | undefined) =>
  !next || next.type !== type || next.from !== from;

interface MessageListProps {
  conversation: Conversation;
  /** The id of the first message that arrived while the user was away. */
  firstMissedId: string;
  testId: string;
}

export const ChatMessageList = observer(function ChatMessageList({
  conversation,
  firstMissedId,
  testId,
}: MessageListProps) {
  const text = useText<Key>();
  const { activities, outgoing, typingNotice, agentName, conversationId } = conversation;
  const messages = activities.filter(isDrawn);
  const agent = agentName || text('chat.support');
  const list = useRef<HTMLDivElement>(null);
  const lastOutgoingId = outgoing.at(-1)?.id;
  // Scrolls to the newest message when the user sends one.
  useLayoutEffect(() => {
    if (lastOutgoingId) list.current!.scrollTop = 0;
  }, [lastOutgoingId]);
  return (
    <div
      ref={list}
      className="chat-messages"
      role="log"
      aria-label={text('chat.messages')}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it scrolls, also by keys.
      tabIndex={0}
    >
      <ol className="chat-message-rows">
        {messages.map((message, index) => (
          <ChatMessageRow
            key={message.id}
            message={message}
            isLast={endsTurn(message, messages[index + 1])}
            isFirstMissed={message.id === firstMissedId}
            agent={agent}
            conversationId={conversationId}
            testId={`${testId}.message`}
          />
        ))}
        {outgoing.map((one) => (
          <OutgoingRow key={one.id} conversation={conversation} outgoing={one} />
        ))}
        {typingNotice && (
          <li className="chat-message" data-from={typingNotice.from}>
            <ChatAvatar from={typingNotice.from} agent={agent} />
            <p className="chat-bubble chat-typing">
              <span className="sr-only">{text('chat.typing')}</span>
              <i />
              <i />
              <i />
            </p>
          </li>
        )}
      </ol>
    </div>
  );
});

interface MessageRowProps {
  message: Activity;
  isLast: boolean;
  isFirstMissed: boolean;
  agent: string;
  conversationId: string;
  testId: string;
}

/**
 * One message. Memoized, so that a new message doesn't draw up to 500 others again. If drawing
 * fails, the plain text is shown.
 */
const ChatMessageRow = memo(function ChatMessageRow(props: MessageRowProps) {
  const { message, agent } = props;
  const { from, text } = message;
  const plainMessage = () => (
    <li className="chat-message" data-from={from}>
      <ChatAvatar from={from} agent={agent} isHidden />
      <p className="chat-bubble">{`${text ?? '…'}`}</p>
    </li>
  );
  return (
    <RenderFailureBoundary onError={(error) => quon.tracker.error(error)} fallback={plainMessage}>
      <Message {...props} />
    </RenderFailureBoundary>
  );
});

function Message({
  message,
  isLast,
  isFirstMissed,
  agent,
  conversationId,
  testId,
}: MessageRowProps) {
  const text = useText<Key>();
  const {
    id,
    from = 'assistant',
    text: messageText,
    attachments = [],
    customRender,
    originationTimestamp = 0,
  } = message;
  const note = noteOf(message);
  useEffect(() => dispatchChatElementEvent('trackMessageDisplayed', { messageId: id }), [id]);
  if (note) return <li className="chat-note">{text(note, agent)}</li>;
  return (
    <>
      {isFirstMissed && <li className="chat-note chat-new">{text('chat.newMessages')}</li>}
      <li className="chat-message" data-from={from} data-messageid={id} data-testid={testId}>
        <ChatAvatar from={from} agent={agent} isHidden={!isLast} />
        <div className="chat-bubble">
          <span className="sr-only">{text(`chat.from.${from}`, agent)}</span>
          {messageText && (
            <p>
              <TextWithLinks text={messageText} />
            </p>
          )}
          {attachments.length > 0 && (
            <AttachmentList
              attachments={attachments}
              conversationId={conversationId}
              testId={testId}
              isOwn={from === 'user'}
            />
          )}
          {from === 'assistant' && customRender && (
            <SingleTurnActionMessage message={message} testId={`${testId}.singleTurnAction`} />
          )}
        </div>
        {isLast && originationTimestamp !== 0 && (
          <time
            dateTime={new Date(originationTimestamp).toISOString()}
            data-testid={`${testId}.timestamp`}
          >
            {time(originationTimestamp)}
          </time>
        )}
      </li>
    </>
  );
}

interface AvatarProps {
  from: Activity['from'];
  agent: string;
  isHidden?: boolean;
}

/**
 * The picture beside messages from the assistant or an agent. If hidden, it still takes up its
 * space.
 */
const ChatAvatar = ({ from, agent, isHidden }: AvatarProps): ReactNode =>
  from !== 'user' && (
    <span className="chat-avatar" data-hidden={isHidden || undefined} aria-hidden="true">
      {from === 'agent' ? agent.slice(0, 1) : <QelIcon name="chat-chatbot" />}
    </span>
  );

function failureTextOf({ state, fault }: OutgoingActivity): Key {
  if (fault) return `qel.core.upload.${fault}` as Key;
  return state === 'refused' ? 'chat.refused' : 'chat.notSent';
}

/** A message of the user that the service hasn't confirmed yet. */
function OutgoingRow({
  conversation,
  outgoing,
}: {
  conversation: Conversation;
  outgoing: OutgoingActivity;
}) {
  const text = useText<Key>();
  const { id, text: typed, file, eventName, state } = outgoing;
  if (eventName && state === 'waiting') return null;
  return (
    // A screen reader reads the message when it is sent or has failed, but not while it is waiting.
    // Otherwise it would read it twice.
    <li
      className="chat-message"
      data-from="user"
      data-state={state}
      aria-live={state === 'waiting' ? 'off' : undefined}
    >
      <div className="chat-bubble">
        <p>{eventName ? text('chat.agentNotAsked') : (typed ?? file?.name)}</p>
      </div>
      {state === 'waiting' ? (
        <small>{text('chat.sending')}</small>
      ) : (
        <div className="chat-not-sent">
          <span>{text(failureTextOf(outgoing))}</span>
          {state === 'failed' && (
            <button type="button" className="zrt-link chat-link" onClick={conversation.retry}>
              {text('chat.sendAgain')}
            </button>
          )}
          <button
            type="button"
            className="zrt-link chat-link"
            onClick={() => conversation.discard(id)}
          >
            {text('chat.discard')}
          </button>
        </div>
      )}
    </li>
  );
}
