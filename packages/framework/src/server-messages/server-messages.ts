import { DisplayAreas } from '../error-displays/displays';
import {
  isMissing,
  isQuiet,
  mustBeShown,
  RemoteOperationError,
  refusalReasonOf,
  ValidationError,
} from '../errors/errors';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import {
  messageArgsOf,
  messageTextOf,
  VandrelMessage,
  type VandrelMessageGroup,
} from '../messages/messages';
import { showMessage } from '../notifications/notifications';
import { Tracker } from '../tracking/tracking';

/**
 * Shows messages from services in the `QelMessages` area with the given id. New messages replace
 * the earlier ones of that area.
 */
export class ServerMessageService {
  static readonly registeredName = 'M3Service';
  constructor(readonly areas = new DisplayAreas<VandrelMessageGroup>()) {}

  /**
   * Returns an error handler for the end of a promise chain. It shows errors from services and
   * validation errors, and throws all others again. Errors with the severity "NONE" are shown, too.
   * They are only left out of the error tracking.
   */
  createDefaultHandler(areaId: string): (error: unknown) => undefined {
    return (error) => {
      if (!(error instanceof RemoteOperationError || error instanceof ValidationError)) throw error;
      this.showFailure(areaId, error);
    };
  }

  /** Shows any error. If the service has sent its own messages, these are used. */
  showFailure(areaId: string, error: unknown): void {
    if (!isQuiet(error)) Tracker.errors.log(error);
    const { messageGroup } = (error as RemoteOperationError | undefined) ?? {};
    // Some services refuse a request without any message.
    this.areas.show(
      areaId,
      messageGroup?.messages.length ? messageGroup : { messages: [defaultMessageFor(error)] },
    );
  }

  /**
   * Reports a failed change to a record. If the user has left the record's screen, a dialog tells
   * them, because they would think that the change was saved. `about` names the record in that
   * dialog. It is a text key, or the text itself. The dialog isn't shown if only the page has
   * stopped waiting for a job that the service continues. Without an area and `about`, the dialog
   * doesn't mention a change, because there may have been none.
   */
  reportFailure(areaId: string, error: unknown, about?: string): void {
    if (this.areas.has(areaId)) {
      this.showFailure(areaId, error);
      return;
    }
    if (!mustBeShown(error)) return;
    const isAboutChange = Boolean(areaId || about);
    showInDialog(error, isAboutChange ? notSaved : defaultMessageFor(error), about);
  }

  /** Returns undefined while the area isn't on the page. */
  getRegisteredMessageHandler(areaId: string): ((group: VandrelMessageGroup) => void) | undefined {
    return this.areas.has(areaId) ? (group) => this.areas.show(areaId, group) : undefined;
  }

  getRegisteredClearMessagesHandler(areaId: string): (() => void) | undefined {
    return this.areas.has(areaId) ? () => this.areas.clear(areaId) : undefined;
  }

  get clearHandlers(): Readonly<Record<string, (() => void) | undefined>> {
    return Object.fromEntries(this.areas.ids.map((id) => [id, () => this.areas.clear(id)]));
  }
}

const notSaved = { header: 'qel.core.edit.failedHeader', text: 'qel.core.edit.failedText' };

/**
 * Shows an error in a dialog, because its screen was closed or it has none. `otherwise` is the text
 * if the service has sent no message.
 */
function showInDialog(
  error: unknown,
  otherwise: Pick<VandrelMessage, 'header' | 'text'>,
  about?: string,
): void {
  if (!isQuiet(error)) Tracker.errors.log(error);
  const [sent] = (error as RemoteOperationError).messageGroup?.messages ?? [];
  const { text } = inject(LocaleService);
  // Messages from the portal's own code have their own header.
  const header = text((sent as VandrelMessage | undefined)?.header ?? otherwise.header!);
  const title = about ? `${text(about)}: ${header}` : header;
  const words = sent ? messageTextOf(sent) : otherwise.text;
  const args = sent && messageArgsOf(sent);
  const message = new VandrelMessage(undefined, words, 'ERROR', [], title, args);
  void showMessage(message, { isUnasked: true });
}

/**
 * Returns the message for an error without any text. It also tells the user if a retry can't help:
 * a right is missing, the service or the record doesn't exist, or the service refuses the input.
 */
function defaultMessageFor(error: unknown): VandrelMessage {
  const reason = isMissing(error) ? 'notDone' : refusalReasonOf(error);
  const [header, text] = reason ? [reason, `${reason}Text`] : ['header', 'text'];
  return new VandrelMessage(
    undefined,
    `qel.core.error.${text}`,
    'ERROR',
    [],
    `qel.core.error.${header}`,
  );
}
