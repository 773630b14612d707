import { type Choice, IVandrelDialogService } from '../dialogs/dialogs';
import { inject } from '../injector/injector';
import { DirtyPromptMessage, type MessageStatus, type VandrelMessage } from '../messages/messages';

/** The answer: the chosen action's id, and none for a message that was closed by its cross. It can also be closed from code. */
export type OpenMessage = Promise<Choice> & { close(value?: string): void };

export interface MessageRequest {
  message: VandrelMessage;
  /** Without its cross a message can be left by its buttons only, or by code. */
  options?: { showClose?: boolean; autoid?: string };
}

const variants = { ERROR: 'danger', WARNING: 'warning', INFORMATION: 'info', NOTIFICATION: 'info', SUCCESS: undefined } as const;

/** Shows messages over everything else, one dialog each. */
export class INotificationService {
  static readonly registeredName = 'INotificationService';
  constructor(private readonly dialogs = inject(IVandrelDialogService)) {}

  displaySingleMessage({ message, options: { showClose = true, autoid } = {} }: MessageRequest): OpenMessage {
    const { closePromise, close } = this.show(message, { showClose, closeByEscape: showClose }, autoid);
    const answer = closePromise.then(({ value }) => (value === '$closeButton' ? {} : { value }));
    return Object.assign(answer, { close });
  }

  /** Asks whether to leave unsaved work, in other words too. Whoever closes it without a choice stays. */
  displayDirtyMessage({ message }: { message?: VandrelMessage } = {}): OpenMessage {
    const usual = new DirtyPromptMessage();
    const asked = { ...usual, ...message, actions: message?.actions.length ? message.actions : usual.actions };
    const { closePromise, close } = this.show(asked, { closeByEscape: true });
    const answer = closePromise.then(({ value = DirtyPromptMessage.STAY }) => ({ value }));
    return Object.assign(answer, { close });
  }

  private show(message: VandrelMessage, ways: { showClose?: boolean; closeByEscape?: boolean }, autoId = message.messageId) {
    const { text, messageArgs = [], header, actions, status } = message;
    const question = { header, text, args: [messageArgs].flat(), actions, autoId };
    return this.dialogs.ask(question, { ...ways, variant: variants[status satisfies MessageStatus] });
  }
}
