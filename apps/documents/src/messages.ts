import type { RemoteOperationError } from '@vandrel/framework/errors';
import { translator } from '@vandrel/framework/locale';
import { type MessageStatus, messageTextOf, VandrelMessage, VandrelMessageConfirmDelete } from '@vandrel/framework/messages';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const { ERROR, INFORMATION, WARNING } = VandrelMessage.MESSAGE_STATUSES;
const ok = { actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true };

export const message = (status: MessageStatus, header: Key, text: Key | (string & {}), actions = [ok], args: readonly string[] = []) =>
  new VandrelMessage(undefined, text, status, actions, header, args);

export const documentGoneMessage = (name: string) => message(ERROR, 'documents.gone.header', 'documents.gone.text', [ok], [name]);

/** In another window, say. */
export const signedMeanwhileMessage = (name: string) =>
  message(INFORMATION, 'documents.signing.meanwhile.header', 'documents.signing.meanwhile.text', [ok], [name]);

/** In another window, or before somebody has changed what they had entered. */
export const filledMeanwhileMessage = (name: string) =>
  message(WARNING, 'documents.forms.meanwhile.header', 'documents.forms.meanwhile.text', [ok], [name]);

export const notSignedMessage = () => message(ERROR, 'documents.signing.failed.header', 'documents.signing.failed.text');
export const maybeSignedMessage = () => message(WARNING, 'documents.signing.unknown', 'documents.signing.unknownText');

export const someGoneMessage = (names: readonly string[]) =>
  message(ERROR, 'documents.someGone.header', 'documents.someGone.text', [ok], [names.join(', ')]);

/** While something else was to be done with them. */
export const documentsGoneMessage = ([name = '', ...others]: readonly string[]) =>
  others.length === 0
    ? documentGoneMessage(name)
    : message(ERROR, 'documents.someGone.header', 'documents.someGone.names', [ok], [[name, ...others].join(', ')]);

/** A file of which somebody makes a form for others. */
export const alreadyFilledInMessage = (fields: readonly string[]) =>
  message(
    WARNING,
    'documents.makeForm.filledIn',
    'documents.makeForm.filledInText',
    [
      { actionId: 'KEEP', actionName: 'documents.makeForm.keepEntries', isDefault: false },
      { actionId: 'CLEAR', actionName: 'documents.makeForm.clearEntries', isDefault: true },
    ],
    [fields.join(', ')],
  );

/** Nobody signs a form second where nobody signs it first. */
export const removeBothSignaturesMessage = (first: string, second: string) =>
  new VandrelMessageConfirmDelete(undefined, 'documents.editor.bothGo', textOf('documents.editor.firstGoes', first), [first, second]);

/** For whoever has left the list meanwhile. */
export const unfinishedTaskMessage = (kind: 'delete' | 'move', failed: number, all: number) =>
  message(ERROR, `documents.unfinished.${kind}`, 'documents.unfinished.text', [ok], [String(failed), String(all)]);

export const notDeletedMessage = () =>
  message(ERROR, 'documents.notDeleted.header', 'documents.notDeleted.text', [
    { actionId: 'RETRY', actionName: 'qel.core.label.retry', isDefault: true },
  ]);

/** The documents are there all the same. */
export const nobodyToldMessage = () => message(WARNING, 'documents.untold.header', 'documents.untold.text');

export const nobodyToldOfSharingMessage = () => message(WARNING, 'documents.share.untold.header', 'documents.share.untold.text');

/** As far as anybody knows, or nobody could be asked. */
export const notRemindedMessage = (isUnknown: boolean) => {
  const key = isUnknown ? 'documents.activity.maybeReminded' : 'documents.activity.notReminded';
  return message(ERROR, `${key}.header`, `${key}.text`, []);
};

export const categoryInUseMessage = (name: string) =>
  message(INFORMATION, 'documents.categories.inUse.header', 'documents.categories.inUse.text', [ok], [name]);

export const categoryGoneMessage = (name: string) => message(WARNING, 'documents.category.gone.title', 'documents.gone.text', [ok], [name]);

/** For whoever has left before. */
export const notAddedMessage = (names: readonly string[]) =>
  message(
    ERROR,
    'documents.notAdded.header',
    'documents.notAdded.text',
    [
      { actionId: 'CANCEL', actionName: 'documents.notAdded.leave', isDefault: false },
      { actionId: 'RETRY', actionName: 'qel.core.label.retry', isDefault: true },
    ],
    [names.join(', ')],
  );

/** In which ways people hear of their documents. */
export const notificationWaysMessage = () =>
  message(INFORMATION, 'documents.notification.more.title', 'documents.notification.more.text', [
    { actionId: 'CLOSE', actionName: 'qel.core.label.close', isDefault: true },
  ]);

/** `site`: where it leads. */
export const leavingPortalMessage = (site: string) =>
  message(
    WARNING,
    'documents.leaving.header',
    'documents.leaving.text',
    [
      { actionId: 'CANCEL', actionName: 'documents.leaving.stay', isDefault: false },
      { actionId: 'CONTINUE', actionName: 'documents.leaving.go', isDefault: true },
    ],
    [site],
  );

export const faultyLinkMessage = () => message(ERROR, 'documents.faultyLink.header', 'documents.faultyLink.text');

/** In the service's own words, where it has any. */
export function notDownloadedMessage(error: unknown): VandrelMessage {
  const [said] = (error as RemoteOperationError).messageGroup?.messages ?? [];
  return message(ERROR, 'documents.notDownloaded.header', said ? messageTextOf(said) : 'documents.notDownloaded.text');
}
