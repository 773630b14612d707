import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { type DialogAnswer, type DialogHandle, IVandrelDialogService } from '../dialogs/dialogs';
import { UserCancellationError } from '../errors/errors';
import { onBroadcast } from '../eventing/eventing';
import { inject } from '../injector/injector';
import {
  DirtyPromptMessage,
  type MessageStatus,
  VandrelMessage,
  VandrelMessageConfirmDelete,
} from '../messages/messages';
import { whenNobodyTypes } from './when-nobody-types';

/**
 * The user's answer: the id of the clicked action, or nothing if the message was closed with its
 * close button. `close` closes the message from code.
 */
export type OpenMessage = Promise<DialogAnswer> & { close(value?: string): void };

export interface MessageRequest {
  message: VandrelMessage;
  options?: {
    /**
     * If false, there is no close button. Only the message's own buttons or `close` then close it.
     */
    showClose?: boolean;
    autoid?: string;
    /**
     * True for a message that doesn't follow a user action. It is shown once the user has stopped
     * typing. Otherwise the next key press could close it unread.
     */
    isUnasked?: boolean;
  };
}

const variants = {
  ERROR: 'danger',
  WARNING: 'warning',
  INFORMATION: 'info',
  NOTIFICATION: 'info',
  SUCCESS: undefined,
} as const;

/** Shows messages in dialogs above all other content. */
export class INotificationService {
  static readonly registeredName = 'INotificationService';
  private readonly dialogs = inject(IVandrelDialogService);
  /** Functions that show the waiting messages at once. Each resolves when its message is closed. */
  private readonly waitingMessages = new Set<() => Promise<unknown>>();

  displaySingleMessage({
    message,
    options: { showClose = true, autoid, isUnasked } = {},
  }: MessageRequest): OpenMessage {
    const open = () => this.show(message, { showClose, closeByEscape: showClose }, autoid);
    const { closePromise, close } = isUnasked ? this.openLater(open) : open();
    const answer = closePromise.then(({ value }) => (value === '$closeButton' ? {} : { value }));
    return Object.assign(answer, { close });
  }

  /**
   * Asks users whether they want to leave without saving. `message` can replace the usual texts.
   * Users who close the dialog stay on the page.
   */
  displayDirtyMessage({ message }: { message?: VandrelMessage } = {}): OpenMessage {
    const usual = new DirtyPromptMessage();
    const asked = {
      ...usual,
      ...message,
      actions: message?.actions.length ? message.actions : usual.actions,
    };
    const { closePromise, close } = this.show(asked, { closeByEscape: true });
    const answer = closePromise.then(({ value = DirtyPromptMessage.STAY }) => ({ value }));
    return Object.assign(answer, { close });
  }

  /**
   * Shows all waiting messages at once, and resolves when they are closed. Call it before a step
   * that users should only take after reading them.
   */
  async showUnasked(): Promise<void> {
    await Promise.all([...this.waitingMessages].map((show) => show()));
  }

  private openLater(open: () => DialogHandle<string>): DialogHandle<string> {
    let dialog: DialogHandle<string> | undefined;
    const { promise: closePromise, resolve } = promiseWithResolvers<DialogAnswer>();
    const show = () => {
      callOff();
      dialog ??= open();
      resolve(dialog.closePromise);
      return closePromise;
    };
    const close = (value?: string) => {
      end();
      if (dialog) dialog.close(value);
      else resolve({ value });
    };
    const end = () => {
      callOff();
      forget();
      this.waitingMessages.delete(show);
    };
    // The message also waits while another dialog is open.
    const callOff = whenNobodyTypes(show, () => this.dialogs.dialogs.length > 0);
    const forget = onBroadcast('VANDREL_USER_LEFT', () => close());
    this.waitingMessages.add(show);
    void closePromise.then(end);
    return { closePromise, close };
  }

  private show(
    message: VandrelMessage,
    ways: { showClose?: boolean; closeByEscape?: boolean },
    autoId = message.messageId,
  ) {
    const { text, messageArgs = [], header, actions, status } = message;
    const question = { header, text, args: [messageArgs].flat(), actions, autoId };
    return this.dialogs.ask(question, {
      ...ways,
      variant: variants[status satisfies MessageStatus],
    });
  }
}

/**
 * Shows a message, and returns the id of the action that the user has clicked. Returns undefined if
 * the user has only closed it.
 */
export async function showMessage(
  message: VandrelMessage,
  options?: MessageRequest['options'],
): Promise<string | undefined> {
  const { value } = await inject(INotificationService).displaySingleMessage({ message, options });
  return value;
}

/**
 * Asks the user before something is done. Returns true only if the user has chosen the default
 * action of the message:
 *
 *     if (await agreed(new CancelTripMessage(trip))) await this.cancel();
 */
export async function agreed(
  message: VandrelMessage,
  options?: MessageRequest['options'],
): Promise<boolean> {
  const answer = await showMessage(message, options);
  return message.actions.some(({ actionId, isDefault }) => isDefault && actionId === answer);
}

/** A question for the user. The texts are text keys, or the texts themselves. */
export interface Proposal {
  header: string;
  text: string;
  args?: VandrelMessage['messageArgs'];
  /** The text of the button beside "Cancel". */
  yes: string;
  status?: MessageStatus;
  /** True for an action that can't be undone. */
  isDestructive?: boolean;
  /** The automation id. */
  id?: string;
}

/**
 * Asks a question with "Cancel" and one other button, and returns whether the user has agreed: `if
 * (await agreedTo({ header, text, yes: 'tasks.close' })) await this.close();`
 */
export function agreedTo({
  header,
  text,
  args,
  yes,
  status = 'WARNING',
  isDestructive,
  id,
}: Proposal): Promise<boolean> {
  const actions = [
    { actionId: 'CANCEL', actionName: 'qel.core.label.cancel', isDefault: false },
    { actionId: 'CONFIRM', actionName: yes, isDefault: true, isDestructive },
  ];
  return agreed(new VandrelMessage(id, text, status, actions, header, args));
}

/**
 * Asks before something is deleted, with the buttons "Cancel" and "Delete". Returns whether the
 * user has agreed.
 */
export const agreedToDelete = ({
  header,
  text,
  args,
  id,
}: Pick<Proposal, 'header' | 'text' | 'args' | 'id'>): Promise<boolean> =>
  agreed(new VandrelMessageConfirmDelete(id, text, header, args));

/**
 * Asks before a change. If the user doesn't agree, it throws an error that cancels the change
 * without an error message.
 */
export async function mustAgreeTo(proposal: Proposal): Promise<void> {
  const isConfirmed = await agreedTo(proposal);
  if (!isConfirmed) throw new UserCancellationError('The user doesn’t mean it.');
}
