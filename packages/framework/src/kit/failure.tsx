import './failure.css';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtNotification } from '@vandrel/zarnet/react/notification';
import type { Ref } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import {
  type HttpFailure,
  httpStatusOf,
  isMissing,
  mayBeDeleted,
  refusalReasonOf,
} from '../errors/errors';
import { broadcast, useBroadcast } from '../eventing/eventing';
import { messageArgsOf, messageTextOf, type VandrelMessageGroup } from '../messages/messages';
import { Phrase } from '../messages/phrase';
import { useOwnText } from '../texts/texts';

export interface FailureProps {
  /**
   * A text key, or the text itself. The same goes for `text`. Without `text`, the message is
   * derived from the error.
   */
  header?: string;
  text?: string;
  error?: unknown;
  /**
   * `sends` means that the action changes data. It then only runs when the user clicks the button,
   * and never by itself.
   */
  action?: { text: string; autoId?: string; sends?: boolean; run(): unknown };
  /**
   * The automation id. The button has the same id with ".retry" at the end, unless `action` has its
   * own.
   */
  autoId?: string;
  ref?: Ref<HTMLElementTagNameMap['zrt-notification']>;
}

/**
 * Reports that the connection may be back. All loads that failed without a connection then try
 * again.
 */
const tellConnection = () => broadcast('VANDREL_CONNECTION_BACK');
globalThis.window?.addEventListener('online', tellConnection);

/**
 * An error message, shown where the error happened, with a button to try again. If the data doesn't
 * exist or the user has no access to it, the message says so instead. There is no button then,
 * because another try would fail, too.
 */
export function Failure({
  header = 'qel.core.error.header',
  text,
  error,
  action: offered,
  autoId,
  ref,
}: FailureProps) {
  const own = useOwnText();
  const isSignInMissing = wasSignedOut(error);
  const serviceMessages = serviceMessagesIn(error);
  const reason = serviceMessages ? undefined : refusalReasonOf(error);
  const isFinal = reason !== undefined && reason !== 'refused';
  const action = isFinal || isMissing(error) ? undefined : offered;
  useBroadcast('VANDREL_SESSION_RENEWED', () => {
    if (isSignInMissing) void action?.run();
  });
  const isCutOff = wasCutOff(error) && !action?.sends;
  useBroadcast('VANDREL_CONNECTION_BACK', () => {
    if (isCutOff) void action?.run();
  });
  const renderText = () => {
    if (text && !isSignInMissing && !isFinal) return <Phrase text={text} />;
    if (serviceMessages) return serviceMessages;
    if (!reason) return own('qel.core.error.text');
    return own(
      reason === 'missing' && mayBeDeleted(error)
        ? 'qel.core.error.deletedText'
        : `qel.core.error.${reason}Text`,
    );
  };
  return (
    <ZrtNotification ref={ref} {...autoIdProps(autoId)} data-variant="danger" role="alert">
      <svg zrt-glyph="" aria-hidden="true" slot="top-start">
        <use href="#zarnet-g-glyph-notification-exclamation-circle" />
      </svg>
      <strong slot="caption">
        <Phrase text={isFinal ? `qel.core.error.${reason}` : header} />
      </strong>
      <div slot="description">{renderText()}</div>
      {action && (
        <ZrtButton
          className="qel-failure-action"
          {...autoIdProps(action.autoId ?? (autoId && `${autoId}.retry`))}
          // A lost connection can cause several failures on a page. One click retries them all.
          onClick={() => (isCutOff ? tellConnection() : void action.run())}
        >
          <Phrase text={action.text} />
        </ZrtButton>
      )}
    </ZrtNotification>
  );
}

type Explained =
  { messageGroup?: VandrelMessageGroup; causedBy?: Partial<HttpFailure> } | null | undefined;
const messagesOf = (error: unknown) => (error as Explained)?.messageGroup?.messages ?? [];

/**
 * Returns whether the session has ended and the user has declined to sign in again. Until they do,
 * every retry fails.
 */
const wasSignedOut = (error: unknown) =>
  (error as Explained)?.causedBy?.status === 401 && messagesOf(error).length > 0;

/**
 * Returns whether no server has responded, either to a request or for a script. The browser gives
 * no more details than these.
 */
const wasCutOff = (error: unknown) =>
  httpStatusOf(error) === 0 ||
  ['TypeError', 'TimeoutError'].includes((error as Error | undefined)?.name ?? '');

/**
 * Returns the messages of the service that refused the request. The error's own message is for
 * developers.
 */
function serviceMessagesIn(error: unknown) {
  const messages = messagesOf(error);
  if (messages.length === 0) return undefined;
  return messages.map((message, index) => (
    <p key={index}>
      <Phrase text={messageTextOf(message)} args={messageArgsOf(message)} />
    </p>
  ));
}
