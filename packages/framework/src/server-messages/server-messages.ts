import { DisplayAreas } from '../error-displays/displays';
import { isMissing, isQuiet, mustBeTold, RemoteOperationError, refusalReasonOf, ValidationError } from '../errors/errors';
import { inject } from '../injector/injector';
import { LocaleService } from '../locale/locale';
import { messageArgsOf, messageTextOf, VandrelMessage, type VandrelMessageGroup } from '../messages/messages';
import { showMessage } from '../notifications/notifications';
import { Tracker } from '../tracking/tracking';

/** Messages of the server, shown in the `QelMessages` area of an id. What an area is given takes the place of what it showed. */
export class ServerMessageService {
  static readonly registeredName = 'M3Service';
  constructor(readonly areas = new DisplayAreas<VandrelMessageGroup>()) {}

  /**
   * For the end of a chain: shows what a service has refused or found wrong, and throws anything else on. Also with the
   * severity "NONE", which keeps an application's own findings out of the tracking, not from the user.
   */
  createDefaultHandler(areaId: string): (error: unknown) => undefined {
    return (error) => {
      if (!(error instanceof RemoteOperationError || error instanceof ValidationError)) throw error;
      this.showFailure(areaId, error);
    };
  }

  /** Whatever it is, in the service's own words where it has any. */
  showFailure(areaId: string, error: unknown): void {
    if (!isQuiet(error)) Tracker.errors.log(error);
    const { messageGroup } = (error as RemoteOperationError | undefined) ?? {};
    // Some refuse without a word.
    this.areas.show(areaId, messageGroup?.messages.length ? messageGroup : { messages: [unexplained(error)] });
  }

  /**
   * For an area that belongs to one record: who has left it meanwhile would take the change for done, so a message tells them.
   * Where others are in sight by then, `about` says whose or what it was: a key or a ready text. Nothing has failed where a job of the
   * service runs on, and only this page has stopped to `poll` it. What has neither an area nor `about` may have been no change at all.
   */
  tellFailure(areaId: string, error: unknown, about?: string): void {
    if (this.areas.has(areaId)) this.showFailure(areaId, error);
    else if (mustBeTold(error)) tellElsewhere(error, areaId || about ? notSaved : unexplained(error), about);
  }

  /** None while the area is not on the page. */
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

/** What has failed after its place was left, or has none. `otherwise` is for a service that says nothing. */
function tellElsewhere(error: unknown, otherwise: Pick<VandrelMessage, 'header' | 'text'>, about?: string): void {
  if (!isQuiet(error)) Tracker.errors.log(error);
  const [said] = (error as RemoteOperationError).messageGroup?.messages ?? [];
  const { text } = inject(LocaleService);
  // One of our own knows what it is about.
  const header = text((said as VandrelMessage | undefined)?.header ?? otherwise.header!);
  const words = said ? messageTextOf(said) : otherwise.text;
  const title = about ? `${text(about)}: ${header}` : header;
  const message = new VandrelMessage(undefined, words, 'ERROR', [], title, said && messageArgsOf(said));
  void showMessage(message, { isUnasked: true });
}

/** Where trying again is of no use, it says so: a right is missing, the service or what it is about isn’t there, or it refuses what was entered. */
function unexplained(error: unknown): VandrelMessage {
  const reason = isMissing(error) ? 'notDone' : refusalReasonOf(error);
  const [header, text] = reason ? [reason, `${reason}Text`] : ['header', 'text'];
  return new VandrelMessage(undefined, `qel.core.error.${text}`, 'ERROR', [], `qel.core.error.${header}`);
}
