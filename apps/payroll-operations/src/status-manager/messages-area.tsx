import { QelIcon } from '@vandrel/framework/kit/icon';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { useOwnText } from '@vandrel/framework/texts';
import { QuonMessage } from '@vandrel/quon/react/message';
import { MessagePages } from '@vandrel/quon/view/message-pages';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { observer } from 'mobx-react-lite';
import { useId, useState } from 'react';
import type { ManagerMessage } from './records';
import { useStatusManager } from './status-manager-context';
import type { Key } from './texts/en';

const severityOf = ({ severity }: ManagerMessage) => severity?.toLowerCase() ?? 'error';

export const PayrollMessagesArea = observer(function PayrollMessagesArea() {
  const { messages, showMessages } = useStatusManager();
  return (
    <div className="psm-messages">
      <MessageList messages={messages} onClose={() => showMessages([])} />
    </div>
  );
});

const keys = new WeakMap<readonly ManagerMessage[], number>();
let lastKey = 0;
/** Returns a new key for each list of messages, so that a new list starts at its first message. */
function keyOf(messages: readonly ManagerMessage[]): number {
  if (!keys.has(messages)) {
    lastKey += 1;
    keys.set(messages, lastKey);
  }
  return keys.get(messages)!;
}

interface MessageListProps {
  messages: readonly ManagerMessage[];
  onClose?(): void;
}

export const MessageList = ({ messages, onClose }: MessageListProps) => (
  <MessagePages key={keyOf(messages)} severities={messages.map(severityOf)}>
    {(index) => <Message key={index} message={messages[index]!} onClose={onClose} />}
  </MessagePages>
);

/**
 * The comma between two names. A comma within a name, as in "Juniper Bakery, Inc.", doesn't match.
 */
const betweenNames = /,(?!\s*(?:Inc|LLC|LLP|LP|Ltd|Corp|Co|PC|PA|PLLC)\b)/i;

function Message({
  message,
  onClose,
}: Pick<MessageListProps, 'onClose'> & { message: ManagerMessage }) {
  const text = useText<Key>();
  const own = useOwnText();
  const id = useId();
  const [isOpen, setIsOpen] = useState(false);
  const names = message.description?.split(betweenNames) ?? [];
  const companies = names.map((name) => name.trim()).filter(Boolean);
  const isLong = companies.length > 1;
  return (
    <QuonMessage data-variant={severityOf(message)}>
      <span slot="caption">{message.title}</span>
      <div slot="description" className="psm-message">
        {message.summary && <p>{message.summary}</p>}
        {isLong && (
          <ZrtButton
            data-variant="inline"
            aria-expanded={isOpen}
            aria-controls={id}
            onClick={() => setIsOpen(!isOpen)}
          >
            {text(isOpen ? 'psm.hideCompanies' : 'psm.showCompanies', companies.length)}
            <QelIcon name={isOpen ? 'arrow-solid-up' : 'arrow-solid-down'} />
          </ZrtButton>
        )}
        {/* A long list scrolls. With the tab index, it also scrolls by keyboard. */}
        <ul
          id={id}
          className="psm-lines"
          hidden={isLong && !isOpen}
          tabIndex={isLong ? 0 : undefined}
        >
          {companies.map((name, index) => (
            <li key={index}>{name}</li>
          ))}
        </ul>
      </div>
      {onClose && (
        <IconButton
          slot="top-end"
          icon="cross-close"
          label={own('qel.core.messages.dismiss')}
          onClick={onClose}
        />
      )}
    </QuonMessage>
  );
}
