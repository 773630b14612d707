export type MessageStatus = 'ERROR' | 'WARNING' | 'INFORMATION' | 'NOTIFICATION' | 'SUCCESS';

/** A button of a message. `actionId` is the answer that it gives, `actionName` its label. */
export interface MessageAction {
  actionId: string;
  actionName: string;
  isDefault: boolean;
  /** What it does cannot be taken back. */
  isDestructive?: boolean;
}

/**
 * What a person is told, and what they can answer. Text, header and labels are translation keys or ready texts.
 * Applications derive their own messages, each with its answers as constants.
 */
export class VandrelMessage {
  static readonly MESSAGE_STATUSES = {
    ERROR: 'ERROR',
    WARNING: 'WARNING',
    INFORMATION: 'INFORMATION',
    NOTIFICATION: 'NOTIFICATION',
    SUCCESS: 'SUCCESS',
  } as const satisfies { [S in MessageStatus]: S };

  constructor(
    public messageId: string | undefined,
    public text: string,
    public status: MessageStatus,
    public actions: readonly MessageAction[] = [],
    public header?: string,
    /** What stands in the text's placeholders, in their order. */
    public messageArgs?: string | readonly string[],
  ) {}
}

/** Asks before unsaved work is left behind, in the application's own words or in the usual ones. */
export class DirtyPromptMessage extends VandrelMessage {
  static readonly LEAVE = 'LEAVE';
  static readonly STAY = 'STAY';

  constructor(text = 'qel.core.unsaved.text') {
    const actions = [
      { actionId: DirtyPromptMessage.LEAVE, actionName: 'qel.core.unsaved.leave', isDefault: false },
      { actionId: DirtyPromptMessage.STAY, actionName: 'qel.core.unsaved.stay', isDefault: true },
    ];
    super(undefined, text, 'WARNING', actions, 'qel.core.unsaved.header');
  }
}

/** For whoever leaves while something is being saved. It goes by itself once that has ended. */
export class StillSavingMessage extends VandrelMessage {
  static readonly SAVED = 'SAVED';

  constructor(isPageLeft: boolean) {
    const actions = [
      { actionId: DirtyPromptMessage.LEAVE, actionName: 'qel.core.saving.leave', isDefault: false },
      { actionId: DirtyPromptMessage.STAY, actionName: 'qel.core.unsaved.stay', isDefault: true },
    ];
    super(undefined, isPageLeft ? 'qel.core.saving.page' : 'qel.core.saving.text', 'INFORMATION', actions, 'qel.core.saving.header');
  }
}

/** Asks before something is deleted, in the application's own words. */
export class VandrelMessageConfirmDelete extends VandrelMessage {
  static readonly DELETE = 'DELETE';
  static readonly CANCEL = 'CANCEL';

  constructor(messageId: string | undefined, text: string, header: string, messageArgs?: VandrelMessage['messageArgs']) {
    const actions = [
      { actionId: VandrelMessageConfirmDelete.CANCEL, actionName: 'qel.core.label.cancel', isDefault: false },
      { actionId: VandrelMessageConfirmDelete.DELETE, actionName: 'qel.core.label.delete', isDefault: true, isDestructive: true },
    ];
    super(messageId, text, 'ERROR', actions, header, messageArgs);
  }
}

/** The same under the usual header. Its labels can be read, for reports of what was pressed. */
export class DeleteConfirmMessage extends VandrelMessage {
  static readonly CONTINUE = 'CONTINUE';
  static readonly ABORT = 'ABORT';
  readonly customContinueActionName = 'qel.core.label.delete';
  readonly customAbortActionName = 'qel.core.label.cancel';

  constructor(messageId: string, text: string) {
    super(messageId, text, 'ERROR', [], 'qel.core.delete.header');
    this.actions = [
      { actionId: DeleteConfirmMessage.ABORT, actionName: this.customAbortActionName, isDefault: false },
      { actionId: DeleteConfirmMessage.CONTINUE, actionName: this.customContinueActionName, isDefault: true, isDestructive: true },
    ];
  }
}

/** A message of the server, as replies carry it. */
export interface ServerMessage {
  messageId: string;
  messageText: string;
  messageStatus?: string;
  status?: string;
  entityId?: { entityKey: string };
  entityIdList?: { entityKey?: string; correlationId?: string }[];
}

/** Several messages as a reply brings them, or as an application puts them together. */
export interface VandrelMessageGroup {
  messages: (ServerMessage | VandrelMessage)[];
  $type?: string;
}

export type AnyMessage = VandrelMessageGroup['messages'][number];

const isOurs = (message: AnyMessage): message is VandrelMessage => 'text' in message;
export const messageTextOf = (message: AnyMessage): string => (isOurs(message) ? message.text : message.messageText);

/** The field that it is about, as far as it names one. */
export const messageFieldOf = (message: AnyMessage): string => ('entityIdList' in message && message.entityIdList?.[0]?.entityKey) || '';

/** What stands in its placeholders. */
export const messageArgsOf = (message: AnyMessage): readonly string[] => (isOurs(message) ? [message.messageArgs ?? []].flat() : []);

/** Servers name it in either field, and know statuses of their own. */
export function messageStatusOf(message: AnyMessage): MessageStatus {
  const status = isOurs(message) ? message.status : (message.messageStatus ?? message.status);
  return Object.hasOwn(VandrelMessage.MESSAGE_STATUSES, status ?? '') ? (status as MessageStatus) : 'ERROR';
}
