import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { Conversation } from '../conversation/conversation';
import type { Key } from './texts/en';

interface AgentBarProps {
  conversation: Conversation;
  /** True if the user was sent here to talk to an agent. */
  isOffering: boolean;
  onAnswered(): void;
}

/** The buttons that call an agent, and that end the conversation with them. */
export const AgentBar = observer(function AgentBar({
  conversation,
  isOffering,
  onAnswered,
}: AgentBarProps) {
  const text = useText<Key>();
  const { agentStatus, agentName, outgoing, say } = conversation;
  const isCalling = outgoing.some(
    ({ eventName, state }) => eventName === 'ConnectAgent' && state === 'waiting',
  );
  const connect = () => {
    onAnswered();
    say({ eventName: 'ConnectAgent' });
  };
  const disconnectButton = (label: Key) => (
    <button
      type="button"
      className="zrt-link chat-link"
      onClick={() => say({ eventName: 'DisconnectAgent' })}
    >
      {text(label)}
    </button>
  );
  const callButton = (
    <button type="button" className="zrt-link chat-link" onClick={connect}>
      {text('chat.connectAgent')}
    </button>
  );
  const content = () => {
    if (isCalling) return text('chat.agentCalled');
    if (agentStatus === 'queued') return [text('chat.queued'), disconnectButton('chat.leaveQueue')];
    if (agentStatus === 'connected')
      return [
        text('chat.connected', agentName || text('chat.support')),
        disconnectButton('chat.disconnect'),
      ];
    if (!isOffering) return callButton;
    const declineButton = (
      <button type="button" className="zrt-link chat-link" onClick={onAnswered}>
        {text('chat.agentOffer.no')}
      </button>
    );
    return [text('chat.agentOffer'), callButton, declineButton];
  };
  return (
    <div className="chat-bar" role="status" data-offer={isOffering || undefined}>
      {[content()].flat().map((part, index) => (
        <span key={index}>{part}</span>
      ))}
    </div>
  );
});
