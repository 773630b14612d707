import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtNotification } from '@vandrel/zarnet/react/notification';
import type { ReactNode, Ref } from 'react';
import { Phrase } from '../messages/phrase';
import { useOwnText } from '../texts/texts';

export interface FailureProps {
  /** Keys or ready texts. */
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
