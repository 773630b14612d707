import './messages.css';
import { observer } from 'mobx-react-lite';
import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { DisplayArea } from '../error-displays/displays';
import { inject } from '../injector/injector';
import {
  type AnyMessage,
  messageArgsOf,
  messageStatusOf,
  messageTextOf,
  VandrelMessage,
  type VandrelMessageGroup,
} from '../messages/messages';
import { ServerMessageService } from '../server-messages/server-messages';
import { Notice } from './alert';
import { type KitProps, outerProps } from './kit-props';

export interface QelMessagesProps extends Omit<KitProps, 'children'> {
  /** Identifies this message area for `ServerMessageService`. */
  id: string;
}

const keys = new WeakMap<object, number>();
let lastKey = 0;
/**
 * Returns a new key for each message object. If the same message is shown again, React then creates
 * a new element, which screen readers announce.
 */
function keyOf(message: AnyMessage): number {
  const key = keys.get(message) ?? ++lastKey;
  keys.set(message, key);
  return key;
}

/** The area of a screen for messages from its services. It takes no room while there are none. */
export const QelMessages = observer(function QelMessages({ id, ...rest }: QelMessagesProps) {
  const [display] = useState(() => new DisplayArea<VandrelMessageGroup>());
  const { areas } = inject(ServerMessageService);
  useLayoutEffect(() => areas.attach(id, display), [areas, id, display]);

  const element = useRef<HTMLDivElement>(null);
  const { content } = display;
  const messages = content?.messages ?? [];
  useEffect(() => {
    // The user may have clicked a button at the bottom of a long form, and would not see the
    // messages.
    if (content?.messages.length) element.current?.scrollIntoView({ block: 'nearest' });
  }, [content]);

  const dismiss = (message: AnyMessage) =>
    display.show({ ...content, messages: messages.filter((other) => other !== message) });
  return (
    <div ref={element} {...outerProps('qel-messages', rest)} aria-live="polite">
      {messages.map((message) => {
        const { header } = message instanceof VandrelMessage ? message : {};
        return (
          <Notice
            key={keyOf(message)}
            status={messageStatusOf(message)}
            header={header}
            text={messageTextOf(message)}
            args={messageArgsOf(message)}
            onDismiss={() => dismiss(message)}
          />
        );
      })}
    </div>
  );
});
