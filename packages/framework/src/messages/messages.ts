export type MessageStatus = 'ERROR' | 'WARNING' | 'INFORMATION' | 'NOTIFICATION' | 'SUCCESS';

/**
 * A button of a message. `actionName` is its text. `actionId` is the result of the message if the
 * user clicks it.
 */
export interface MessageAction {
  actionId: string;
  actionName: string;
  isDefault: boolean;
  /** True for an action that can't be undone. */
  isDestructive?: boolean;
}

/**
 * A message for the user, with buttons to answer it. Texts are text keys, or the texts themselves.
 * Applications create subclasses, with the possible answers as constants.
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
    public messageArgs?: string | readonly string[],
  ) {}
}

/**
 * Asks users whether they want to leave without saving. The application can replace the usual
 * texts.
 */
export class DirtyPromptMessage extends VandrelMessage {
  static readonly LEAVE = 'LEAVE';
  static readonly STAY = 'STAY';

  constructor(text = 'qel.core.unsaved.text') {
    const actions = [
      {
        actionId: DirtyPromptMessage.LEAVE,
        actionName: 'qel.core.unsaved.leave',
        isDefault: false,
      },
      { actionId: DirtyPromptMessage.STAY, actionName: 'qel.core.unsaved.stay', isDefault: true },
    ];
    super(undefined, text, 'WARNING', actions, 'qel.core.unsaved.header');
  }
}

/**
 * Shown to users who leave while a save is running. It closes by itself when the save has finished.
 */
export class StillSavingMessage extends VandrelMessage {
  static readonly SAVED = 'SAVED';

  constructor(isPageLeft: boolean) {
    const actions = [
      { actionId: DirtyPromptMessage.LEAVE, actionName: 'qel.core.saving.leave', isDefault: false },
      { actionId: DirtyPromptMessage.STAY, actionName: 'qel.core.unsaved.stay', isDefault: true },
    ];
    super(
      undefined,
      isPageLeft ? 'qel.core.saving.page' : 'qel.core.saving.text',
      'INFORMATION',
      actions,
      'qel.core.saving.header',
    );
  }
}

/** Asks for confirmation before something is deleted. The application sets the texts. */
export class VandrelMessageConfirmDelete extends VandrelMessage {
  static readonly DELETE = 'DELETE';
  static readonly CANCEL = 'CANCEL';

  constructor(
    messageId: string | undefined,
    text: string,
    header: string,
    messageArgs?: VandrelMessage['messageArgs'],
  ) {
    const actions = [
      {
        actionId: VandrelMessageConfirmDelete.CANCEL,
        actionName: 'qel.core.label.cancel',
        isDefault: false,
      },
      {
        actionId: VandrelMessageConfirmDelete.DELETE,
        actionName: 'qel.core.label.delete',
        isDefault: true,
        isDestructive: true,
      },
    ];
    super(messageId, text, 'ERROR', actions, header, messageArgs);
  }
}

/**
 * Asks for confirmation before something is deleted, with the usual header. The texts of its
 * buttons can be read, for analytics.
 */
export class DeleteConfirmMessage extends VandrelMessage {
  static readonly CONTINUE = 'CONTINUE';
  static readonly ABORT = 'ABORT';
  readonly customContinueActionName = 'qel.core.label.delete';
  readonly customAbortActionName = 'qel.core.label.cancel';

  constructor(messageId: string, text: string) {
    super(messageId, text, 'ERROR', [], 'qel.core.delete.header');
    this.actions = [
      {
        actionId: DeleteConfirmMessage.ABORT,
        actionName: this.customAbortActionName,
        isDefault: false,
      },
      {
        actionId: DeleteConfirmMessage.CONTINUE,
        actionName: this.customContinueActionName,
        isDefault: true,
        isDestructive: true,
      },
    ];
  }
}

export interface ServerMessage {
  messageId: string;
  messageText: string;
  messageStatus?: string;
  status?: string;
  entityId?: { entityKey: string };
  entityIdList?: { entityKey?: string; correlationId?: string }[];
}

export interface VandrelMessageGroup {
  messages: (ServerMessage | VandrelMessage)[];
  $type?: string;
}

export type AnyMessage = VandrelMessageGroup['messages'][number];

const isOurs = (message: AnyMessage): message is VandrelMessage => 'text' in message;
export const messageTextOf = (message: AnyMessage): string =>
  isOurs(message) ? message.text : message.messageText;

/** Returns the name of the field that the message is about, or an empty string. */
export const messageFieldOf = (message: AnyMessage): string =>
  ('entityIdList' in message && message.entityIdList?.[0]?.entityKey) || '';

export const messageArgsOf = (message: AnyMessage): readonly string[] =>
  isOurs(message) ? [message.messageArgs ?? []].flat() : [];

/**
 * Returns the status of a message. Services send it in one of two properties, and use some statuses
 * that the portal doesn't know. These count as errors.
 */
export function messageStatusOf(message: AnyMessage): MessageStatus {
  const status = isOurs(message) ? message.status : (message.messageStatus ?? message.status);
  return Object.hasOwn(VandrelMessage.MESSAGE_STATUSES, status ?? '')
    ? (status as MessageStatus)
    : 'ERROR';
}
