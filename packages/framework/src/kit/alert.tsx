import './alert.css';
import { ZrtNotification } from '@vandrel/zarnet/react/notification';
import { useState } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { isSecondPress } from '../double-click-guard/double-click-guard';
import type { MessageStatus } from '../messages/messages';
import { Phrase } from '../messages/phrase';
import { useOwnText } from '../texts/texts';
import type { ClickHandler } from './button';
import { IconButton } from './icon-button';
import { type KitProps, outerProps } from './kit-props';

const looks: Record<MessageStatus, readonly [variant: string, glyph: string]> = {
  ERROR: ['danger', 'exclamation-circle'],
  WARNING: ['warning', 'exclamation-triangle'],
  INFORMATION: ['info', 'info'],
  NOTIFICATION: ['info', 'info'],
  SUCCESS: ['affirmative', 'checked'],
};

/** In milliseconds. */
const doubleClickTime = 500;

export interface QelAlertProps extends KitProps {
  status: MessageStatus;
  /** Keys or ready texts. */
  header?: string;
  /** Left out where what stands inside says it. */
  text?: string;
  args?: readonly unknown[];
  /** Without it, it stays. */
  onDismiss?: ClickHandler;
  /** For tests and automation: its cross. */
  dismissId?: string;
}

/** Something to know, in its place in the page. What stands inside follows the text. */
export function QelAlert(props: QelAlertProps) {
  return <Notice {...props} role={props.status === 'ERROR' ? 'alert' : 'status'} />;
}

/** The same without a role, where the place that it stands in tells screen readers of it. */
export function Notice({ status, header, text, args, onDismiss, dismissId, role, children, ...outer }: QelAlertProps & { role?: string }) {
  const own = useOwnText();
  const [variant, glyph] = looks[status];
  const [since] = useState(() => performance.now());
  // It may come under the pointer in the middle of a double click, and would go unread.
  const dismiss: ClickHandler = (event) => {
    if (!isSecondPress(event) || event.timeStamp - since > doubleClickTime) onDismiss?.(event);
  };
  return (
    <ZrtNotification {...outerProps('qel-alert', outer)} data-variant={variant} role={role}>
      <svg zrt-glyph="" aria-hidden="true" slot="top-start">
        <use href={`#zarnet-g-glyph-notification-${glyph}`} />
      </svg>
      {header && (
        <strong slot="caption">
          <Phrase text={header} args={args} />
        </strong>
      )}
      {text && (
        <div slot="description">
          <Phrase text={text} args={args} />
        </div>
      )}
      {children}
      {onDismiss && (
        <IconButton
          {...autoIdProps(dismissId)}
          slot="top-end"
          icon="cross-close"
          label={own('qel.core.messages.dismiss')}
          onClick={dismiss}
        />
      )}
    </ZrtNotification>
  );
}
