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

const looks: Record<MessageStatus, { variant: string; glyph: string }> = {
  ERROR: { variant: 'danger', glyph: 'exclamation-circle' },
  WARNING: { variant: 'warning', glyph: 'exclamation-triangle' },
  INFORMATION: { variant: 'info', glyph: 'info' },
  NOTIFICATION: { variant: 'info', glyph: 'info' },
  SUCCESS: { variant: 'affirmative', glyph: 'checked' },
};

/** The longest time between the two clicks of a double click, in milliseconds. */
const doubleClickTime = 500;

export interface QelAlertProps extends KitProps {
  status: MessageStatus;
  /** A text key, or the text itself. The same goes for `text`. */
  header?: string;
  /** Not needed if the children say it. */
  text?: string;
  args?: readonly unknown[];
  /** Called when the user closes the alert. Without it, there is no close button. */
  onDismiss?: ClickHandler;
  dismissId?: string;
}

/** A message that is part of the page. The children are shown after its text. */
export function QelAlert(props: QelAlertProps) {
  return <Notice {...props} role={props.status === 'ERROR' ? 'alert' : 'status'} />;
}

/**
 * A `QelAlert` without an ARIA role, for places that already announce their content to screen
 * readers.
 */
export function Notice({
  status,
  header,
  text,
  args,
  onDismiss,
  dismissId,
  role,
  children,
  ...outer
}: QelAlertProps & { role?: string }) {
  const own = useOwnText();
  const { variant, glyph } = looks[status];
  const [shownAt] = useState(() => performance.now());
  // The alert can appear under the pointer in the middle of a double click. The second click must
  // not close it unread.
  const dismiss: ClickHandler = (event) => {
    const isJustShown = event.timeStamp - shownAt <= doubleClickTime;
    if (isSecondPress(event) && isJustShown) return;
    onDismiss?.(event);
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
