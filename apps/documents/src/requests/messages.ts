import { VandrelMessage } from '@vandrel/framework/messages';
import { message } from '../messages';

const { ERROR, INFORMATION, WARNING } = VandrelMessage.MESSAGE_STATUSES;

/** Shown if the request is stored, but nobody could be notified. */
export const nobodyNotifiedOfRequestMessage = () =>
  message(WARNING, 'documents.request.untold.header', 'documents.request.untold.text');

/** `name` is the name of the document that was sent. */
export const requestAnsweredMessage = (name: string) =>
  message(INFORMATION, 'documents.request.answered.header', 'documents.request.answered.text', {
    args: [name],
  });

export const requestCancelledMessage = (name: string) =>
  message(INFORMATION, 'documents.request.gone.header', 'documents.request.gone.text', {
    args: [name],
  });

export const noAccountMessage = () =>
  message(WARNING, 'documents.request.noAccount.header', 'documents.request.noAccount.text');

/** `isUnknown` is true if the reminder may have been sent although there was no response. */
export const notRemindedOfRequestMessage = (isUnknown: boolean) => {
  const key = isUnknown ? 'documents.request.maybeReminded' : 'documents.request.notReminded';
  return message(ERROR, `${key}.header`, `${key}.text`);
};

export const notCancelledMessage = (name: string) => {
  const retry = { actionId: 'RETRY', actionName: 'qel.core.label.retry', isDefault: true };
  return message(
    ERROR,
    'documents.request.notCancelled.header',
    'documents.request.notCancelled.text',
    { actions: [retry], args: [name] },
  );
};

const question = (what: 'cancel' | 'dismiss') => (name: string) => {
  const actions = [
    { actionId: 'CANCEL', actionName: 'documents.request.keep', isDefault: false },
    { actionId: 'CONTINUE', actionName: `documents.request.${what}`, isDefault: true },
  ];
  return message(WARNING, `documents.request.${what}.header`, `documents.request.${what}.text`, {
    actions,
    args: [name],
  });
};
export const cancelRequestMessage = question('cancel');
export const dismissRequestMessage = question('dismiss');
