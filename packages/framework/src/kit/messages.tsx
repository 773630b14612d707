import './messages.css';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtNotification } from '@vandrel/zarnet/react/notification';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useState } from 'react';
import { Display } from '../error-displays/displays';
import { inject } from '../injector/injector';
import { type AnyMessage, type MessageStatus, statusOf, textOf, VandrelMessage, type VandrelMessageGroup } from '../messages/messages';
import { Phrase } from '../messages/phrase';
import { M3Service } from '../server-messages/server-messages';
import { useOwnText } from '../texts/texts';
import { type KitProps, outerProps } from './kit-props';

const looks: Record<MessageStatus, readonly [variant: string, glyph: string]> = {
  ERROR: ['danger', 'exclamation-circle'],
  WARNING: ['warning', 'exclamation-triangle'],
  INFORMATION: ['info', 'info'],
  NOTIFICATION: ['info', 'info'],
  SUCCESS: ['affirmative', 'checked'],
};

export interface QelMessagesProps extends Omit<KitProps, 'children'> {
  /** Under this name `M3Service` knows it. */
  id: string;
}

/** The place of a screen for what its services have to say. It takes no room while there is nothing. */
export const QelMessages = observer(function QelMessages({ id, ...rest }: QelMessagesProps) {
  const [display] = useState(() => new Display<VandrelMessageGroup>());
  const { areas } = inject(M3Service);
  useLayoutEffect(() => areas.attach(id, display), [areas, id, display]);

  const messages = display.content?.messages ?? [];
  const dismiss = (message: AnyMessage) => display.show({ ...display.content, messages: messages.filter((other) => other !== message) });
  return (
    <div {...outerProps('qel-messages', rest)} aria-live="polite">
      {messages.map((message, index) => (
        <Message key={index} message={message} onDismiss={() => dismiss(message)} />
      ))}
    </div>
  );
});

function Message({ message, onDismiss }: { message: AnyMessage; onDismiss(): void }) {
  const own = useOwnText();
  const [variant, glyph] = looks[statusOf(message)];
  const { header, messageArgs = [] } = message instanceof VandrelMessage ? message : {};
  return (
    <ZrtNotification data-variant={variant}>
      <svg zrt-glyph="" aria-hidden="true" slot="top-start">
        <use href={`#zarnet-g-glyph-notification-${glyph}`} />
      </svg>
      {header && (
        <strong slot="caption">
          <Phrase text={header} />
        </strong>
      )}
      <div slot="description">
        <Phrase text={textOf(message)} args={[messageArgs].flat()} />
      </div>
      <ZrtButton slot="top-end" data-variant="compact-nobg" aria-label={own('qel.core.messages.dismiss')} onClick={onDismiss}>
        <svg zrt-glyph="" aria-hidden="true">
          <use href="#zarnet-g-glyph-cross-close" />
        </svg>
      </ZrtButton>
    </ZrtNotification>
  );
}
