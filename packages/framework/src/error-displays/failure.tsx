import './failure.css';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtNotification } from '@vandrel/zarnet/react/notification';
import type { ReactNode, Ref } from 'react';
import { textOf, type VandrelMessageGroup } from '../messages/messages';
import { Phrase } from '../messages/phrase';
import { useOwnText } from '../texts/texts';

export interface FailureProps {
  /** A key or a ready text. */
  header?: string;
  text?: ReactNode;
  action?: { text: string; run(): unknown };
  ref?: Ref<HTMLElementTagNameMap['zrt-notification']>;
}

/** What went wrong, where it went wrong, and what can be done about it. */
export function Failure({ header = 'qel.core.error.header', text, action, ref }: FailureProps) {
  const own = useOwnText();
  return (
    <ZrtNotification ref={ref} data-variant="danger" role="alert">
      <svg zrt-glyph="" aria-hidden="true" slot="top-start">
        <use href="#zarnet-g-glyph-notification-exclamation-circle" />
      </svg>
      <strong slot="caption">
        <Phrase text={header} />
      </strong>
      <div slot="description">{text ?? own('qel.core.error.text')}</div>
      {action && (
        <ZrtButton className="qel-failure-action" onClick={() => void action.run()}>
          <Phrase text={action.text} />
        </ZrtButton>
      )}
    </ZrtNotification>
  );
}

/** The words of whoever reported it, or of the service that refused; an error's own message is for us. */
export function explain(error: unknown) {
  if (typeof error === 'string' && error) return <Phrase text={error} />;
  const { messages = [] } = (error as { messageGroup?: VandrelMessageGroup } | null)?.messageGroup ?? {};
  if (messages.length === 0) return undefined;
  return messages.map((message, index) => (
    <p key={index}>
      <Phrase text={textOf(message)} />
    </p>
  ));
}
