import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { type DialogAnswer, type DialogHandle, IVandrelDialogService } from '../dialogs/dialogs';
import { UserCancellationError } from '../errors/errors';
import { onBroadcast } from '../eventing/eventing';
import { inject } from '../injector/injector';
import { DirtyPromptMessage, type MessageStatus, VandrelMessage, VandrelMessageConfirmDelete } from '../messages/messages';
import { whenNobodyTypes } from './when-nobody-types';

/** The answer: the chosen action's id, and none for a message that was closed by its cross. It can also be closed from code. */
export type OpenMessage = Promise<DialogAnswer> & { close(value?: string): void };

export interface MessageRequest {
  message: VandrelMessage;
  options?: {
    /** Without its cross a message can be left by its buttons only, or by code. */
    showClose?: boolean;
    autoid?: string;
    /** Nobody has pressed anything for it. It waits until nobody is typing: what was meant for a field would go to it, and close it unread. */
    isUnasked?: boolean;
  };
}

const variants = { ERROR: 'danger', WARNING: 'warning', INFORMATION: 'info', NOTIFICATION: 'info', SUCCESS: undefined } as const;

/** Shows messages over everything else, one dialog each. */
export class INotificationService {
  static readonly registeredName = 'INotificationService';
  private readonly dialogs = inject(IVandrelDialogService);
  /** Shows each message that nobody has asked for, until it is closed. */
  private readonly unasked = new Set<() => Promise<unknown>>();

  displaySingleMessage({ message, options: { showClose = true, autoid, isUnasked } = {} }: MessageRequest): OpenMessage {
    const open = () => this.show(message, { showClose, closeByEscape: showClose }, autoid);
    const { closePromise, close } = isUnasked ? this.openLater(open) : open();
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

  /** Before a step that nobody should take without having read what still waits: resolves when all of it has been closed. */
  async showUnasked(): Promise<void> {
    await Promise.all([...this.unasked].map((show) => show()));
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
      this.unasked.delete(show);
    };
    // Nor does it cover a question that is being read.
    const callOff = whenNobodyTypes(show, () => this.dialogs.dialogs.length > 0);
    const forget = onBroadcast('VANDREL_USER_LEFT', () => close());
    this.unasked.add(show);
    void closePromise.then(end);
    return { closePromise, close };
  }

  private show(message: VandrelMessage, ways: { showClose?: boolean; closeByEscape?: boolean }, autoId = message.messageId) {
    const { text, messageArgs = [], header, actions, status } = message;
    const question = { header, text, args: [messageArgs].flat(), actions, autoId };
    return this.dialogs.ask(question, { ...ways, variant: variants[status satisfies MessageStatus] });
  }
}

/** Gives the id of the action that the user has chosen: none where they have only closed it. */
export async function showMessage(message: VandrelMessage, options?: MessageRequest['options']): Promise<string | undefined> {
  const { value } = await inject(INotificationService).displaySingleMessage({ message, options });
  return value;
}

/**
 * Asks before something is done. Whoever chooses the message's default answer has agreed, nobody else:
 *
 *     if (await agreed(new CancelTripMessage(trip))) await this.cancel();
 */
export async function agreed(message: VandrelMessage, options?: MessageRequest['options']): Promise<boolean> {
  const answer = await showMessage(message, options);
  return message.actions.some(({ actionId, isDefault }) => isDefault && actionId === answer);
}

/** Keys or ready texts. */
export interface Proposal {
  header: string;
  text: string;
  /** What stands in the text's placeholders. */
  args?: VandrelMessage['messageArgs'];
  /** The button beside "Cancel". */
  yes: string;
  status?: MessageStatus;
  /** What it does cannot be taken back. */
  isDestructive?: boolean;
  /** For tests and automation. */
  id?: string;
}

/** The same with "Cancel" and one other button: `if (await agreedTo({ header, text, yes: 'tasks.close' })) await this.close();` */
export function agreedTo({ header, text, args, yes, status = 'WARNING', isDestructive, id }: Proposal): Promise<boolean> {
  const actions = [
    { actionId: 'CANCEL', actionName: 'qel.core.label.cancel', isDefault: false },
    { actionId: 'CONFIRM', actionName: yes, isDefault: true, isDestructive },
  ];
  return agreed(new VandrelMessage(id, text, status, actions, header, args));
}

/** The same before something is deleted, with "Cancel" and "Delete". */
export const agreedToDelete = ({ header, text, args, id }: Pick<Proposal, 'header' | 'text' | 'args' | 'id'>): Promise<boolean> =>
  agreed(new VandrelMessageConfirmDelete(id, text, header, args));

/** On the way to a change: rejects, as if it were called off, where the user doesn’t agree. */
export async function mustAgreeTo(proposal: Proposal): Promise<void> {
  if (!(await agreedTo(proposal))) throw new UserCancellationError('The user doesn’t mean it.');
}
