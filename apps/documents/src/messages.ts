import type { RemoteOperationError } from '@vandrel/framework/errors';
import { translator } from '@vandrel/framework/locale';
import {
  type MessageStatus,
  messageTextOf,
  VandrelMessage,
  VandrelMessageConfirmDelete,
} from '@vandrel/framework/messages';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const { ERROR, INFORMATION, WARNING } = VandrelMessage.MESSAGE_STATUSES;
const ok = { actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true };

interface MessageOptions {
  /** The buttons. By default, there is only "OK". */
  actions?: (typeof ok)[];
  /** The values that are inserted into the text. */
  args?: readonly string[];
}

export const message = (
  status: MessageStatus,
  header: Key,
  text: Key | (string & {}),
  { actions = [ok], args = [] }: MessageOptions = {},
) => new VandrelMessage(undefined, text, status, actions, header, args);

export const documentGoneMessage = (name: string) =>
  message(ERROR, 'documents.gone.header', 'documents.gone.text', { args: [name] });

/** Shown if the user has already signed the document, for example in another window. */
export const signedMeanwhileMessage = (name: string) =>
  message(INFORMATION, 'documents.signing.meanwhile.header', 'documents.signing.meanwhile.text', {
    args: [name],
  });

/**
 * Shown if the form was already filled in. This may have happened in another window, or with the
 * values of an earlier try.
 */
export const filledMeanwhileMessage = (name: string) =>
  message(WARNING, 'documents.forms.meanwhile.header', 'documents.forms.meanwhile.text', {
    args: [name],
  });

export const notSignedMessage = () =>
  message(ERROR, 'documents.signing.failed.header', 'documents.signing.failed.text');
export const maybeSignedMessage = () =>
  message(WARNING, 'documents.signing.unknown', 'documents.signing.unknownText');

export const someGoneMessage = (names: readonly string[]) =>
  message(ERROR, 'documents.someGone.header', 'documents.someGone.text', {
    args: [names.join(', ')],
  });

/** Shown if documents were deleted before the user's action reached them. */
export const documentsGoneMessage = (names: readonly string[]) =>
  names.length === 1
    ? documentGoneMessage(names[0]!)
    : message(ERROR, 'documents.someGone.header', 'documents.someGone.names', {
        args: [names.join(', ')],
      });

/** Shown if a file that becomes a form for others already contains values. */
export const alreadyFilledInMessage = (fields: readonly string[]) =>
  message(WARNING, 'documents.makeForm.filledIn', 'documents.makeForm.filledInText', {
    actions: [
      { actionId: 'KEEP', actionName: 'documents.makeForm.keepEntries', isDefault: false },
      { actionId: 'CLEAR', actionName: 'documents.makeForm.clearEntries', isDefault: true },
    ],
    args: [fields.join(', ')],
  });

/** Shown before the first signature is deleted, as the second one is deleted with it. */
export const removeBothSignaturesMessage = (first: string, second: string) =>
  new VandrelMessageConfirmDelete(
    undefined,
    'documents.editor.bothGo',
    textOf('documents.editor.firstGoes', first),
    [first, second],
  );

/** Shown if the user has left the list before the operation failed. */
export const unfinishedTaskMessage = (kind: 'delete' | 'move', failed: number, all: number) =>
  message(ERROR, `documents.unfinished.${kind}`, 'documents.unfinished.text', {
    args: [String(failed), String(all)],
  });

export const notDeletedMessage = () =>
  message(ERROR, 'documents.notDeleted.header', 'documents.notDeleted.text', {
    actions: [{ actionId: 'RETRY', actionName: 'qel.core.label.retry', isDefault: true }],
  });

/** Shown if the documents are stored, but nobody could be notified. */
export const nobodyNotifiedMessage = () =>
  message(WARNING, 'documents.untold.header', 'documents.untold.text');

export const nobodyNotifiedOfSharingMessage = () =>
  message(WARNING, 'documents.share.untold.header', 'documents.share.untold.text');

/** `isUnknown` is true if the reminder may have been sent although there was no response. */
export const notRemindedMessage = (isUnknown: boolean) => {
  const key = isUnknown ? 'documents.activity.maybeReminded' : 'documents.activity.notReminded';
  return message(ERROR, `${key}.header`, `${key}.text`, { actions: [] });
};

export const categoryInUseMessage = (name: string) =>
  message(INFORMATION, 'documents.categories.inUse.header', 'documents.categories.inUse.text', {
    args: [name],
  });

export const categoryGoneMessage = (name: string) =>
  message(WARNING, 'documents.category.gone.title', 'documents.gone.text', { args: [name] });

/** Shown if the user has closed the drawer before the upload failed. */
export const notAddedMessage = (names: readonly string[]) =>
  message(ERROR, 'documents.notAdded.header', 'documents.notAdded.text', {
    actions: [
      { actionId: 'CANCEL', actionName: 'documents.notAdded.leave', isDefault: false },
      { actionId: 'RETRY', actionName: 'qel.core.label.retry', isDefault: true },
    ],
    args: [names.join(', ')],
  });

export const notificationWaysMessage = () =>
  message(INFORMATION, 'documents.notification.more.title', 'documents.notification.more.text', {
    actions: [{ actionId: 'CLOSE', actionName: 'qel.core.label.close', isDefault: true }],
  });

/** `site` is the host of the link. */
export const leavingPortalMessage = (site: string) =>
  message(WARNING, 'documents.leaving.header', 'documents.leaving.text', {
    actions: [
      { actionId: 'CANCEL', actionName: 'documents.leaving.stay', isDefault: false },
      { actionId: 'CONTINUE', actionName: 'documents.leaving.go', isDefault: true },
    ],
    args: [site],
  });

export const faultyLinkMessage = () =>
  message(ERROR, 'documents.faultyLink.header', 'documents.faultyLink.text');

/** Shows the service's own error message, if it has sent one. */
export function notDownloadedMessage(error: unknown): VandrelMessage {
  const [sentMessage] = (error as RemoteOperationError).messageGroup?.messages ?? [];
  const text = sentMessage ? messageTextOf(sentMessage) : 'documents.notDownloaded.text';
  return message(ERROR, 'documents.notDownloaded.header', text);
}
