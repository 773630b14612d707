import './failure.css';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtNotification } from '@vandrel/zarnet/react/notification';
import type { Ref } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { type HttpFailure, httpStatusOf, isMissing, mayBeDeleted, refusalReasonOf } from '../errors/errors';
import { broadcast, useBroadcast } from '../eventing/eventing';
import { messageArgsOf, messageTextOf, type VandrelMessageGroup } from '../messages/messages';
import { Phrase } from '../messages/phrase';
import { useOwnText } from '../texts/texts';

export interface FailureProps {
  /** Keys or ready texts. Without a text the error explains itself, as far as it can. */
  header?: string;
  text?: string;
  error?: unknown;
  /** `sends`: it changes something, so it never runs without a press of its own. */
  action?: { text: string; autoId?: string; sends?: boolean; run(): unknown };
  /** For tests and automation. Its action has it too, with ".retry", unless that brings one of its own. */
  autoId?: string;
  ref?: Ref<HTMLElementTagNameMap['zrt-notification']>;
}

/** The connection may be there again: whatever was lost with it is tried once more. */
const tellConnection = () => broadcast('VANDREL_CONNECTION_BACK');
globalThis.window?.addEventListener('online', tellConnection);

/**
 * What went wrong, where it went wrong, and what can be done about it. What isn’t there, or is closed to the user, hasn’t gone wrong:
 * that is said in place of all else, and without another try, which would bring the same.
 */
export function Failure({ header = 'qel.core.error.header', text, error, action: offered, autoId, ref }: FailureProps) {
  const own = useOwnText();
  const isSignInMissing = wasSignedOut(error);
  const said = explain(error);
  const reason = said ? undefined : refusalReasonOf(error);
  const textKey = reason === 'missing' && mayBeDeleted(error) ? 'deletedText' : reason ? (`${reason}Text` as const) : 'text';
  const isFinal = reason !== undefined && reason !== 'refused';
  const action = isFinal || isMissing(error) ? undefined : offered;
  useBroadcast('VANDREL_SESSION_RENEWED', () => {
    if (isSignInMissing) void action?.run();
  });
  const isCutOff = wasCutOff(error) && !action?.sends;
  useBroadcast('VANDREL_CONNECTION_BACK', () => {
    if (isCutOff) void action?.run();
  });
  return (
    <ZrtNotification ref={ref} {...autoIdProps(autoId)} data-variant="danger" role="alert">
      <svg zrt-glyph="" aria-hidden="true" slot="top-start">
        <use href="#zarnet-g-glyph-notification-exclamation-circle" />
      </svg>
      <strong slot="caption">
        <Phrase text={isFinal ? `qel.core.error.${reason}` : header} />
      </strong>
      <div slot="description">
        {text && !isSignInMissing && !isFinal ? <Phrase text={text} /> : (said ?? own(`qel.core.error.${textKey}`))}
      </div>
      {action && (
        <ZrtButton
          className="qel-failure-action"
          {...autoIdProps(action.autoId ?? (autoId && `${autoId}.retry`))}
          // Whoever sees several presses one.
          onClick={() => (isCutOff ? tellConnection() : void action.run())}
        >
          <Phrase text={action.text} />
        </ZrtButton>
      )}
    </ZrtNotification>
  );
}

type Explained = { messageGroup?: VandrelMessageGroup; causedBy?: Partial<HttpFailure> } | null | undefined;
const messagesOf = (error: unknown) => (error as Explained)?.messageGroup?.messages ?? [];

/** The session has ended, and the user would rather not sign in again. No other try helps until they do. */
const wasSignedOut = (error: unknown) => (error as Explained)?.causedBy?.status === 401 && messagesOf(error).length > 0;

/** No service has answered, or no server that has the scripts: of that the browser says no more than these. */
const wasCutOff = (error: unknown) =>
  httpStatusOf(error) === 0 || ['TypeError', 'TimeoutError'].includes((error as Error | undefined)?.name ?? '');

/** The words of the service that refused; an error's own message is for us. */
function explain(error: unknown) {
  const messages = messagesOf(error);
  if (messages.length === 0) return undefined;
  return messages.map((message, index) => (
    <p key={index}>
      <Phrase text={messageTextOf(message)} args={messageArgsOf(message)} />
    </p>
  ));
}
