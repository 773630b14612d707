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
  /** Under this name `ServerMessageService` knows it. */
  id: string;
}

const keys = new WeakMap<object, number>();
let lastKey = 0;
/** A message that comes again is another one: in the place of the former nobody would hear it. */
function keyOf(message: AnyMessage): number {
  const key = keys.get(message) ?? ++lastKey;
  keys.set(message, key);
  return key;
}

/** The place of a screen for what its services have to say. It takes no room while there is nothing. */
export const QelMessages = observer(function QelMessages({ id, ...rest }: QelMessagesProps) {
  const [display] = useState(() => new DisplayArea<VandrelMessageGroup>());
  const { areas } = inject(ServerMessageService);
  useLayoutEffect(() => areas.attach(id, display), [areas, id, display]);

  const place = useRef<HTMLDivElement>(null);
  const { content } = display;
  const messages = content?.messages ?? [];
  useEffect(() => {
    // Whoever has pressed a button at the foot of a long form would wait for nothing.
    if (content?.messages.length) place.current?.scrollIntoView({ block: 'nearest' });
  }, [content]);

  const dismiss = (message: AnyMessage) => display.show({ ...content, messages: messages.filter((other) => other !== message) });
  return (
    <div ref={place} {...outerProps('qel-messages', rest)} aria-live="polite">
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
