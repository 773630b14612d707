import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';

const id = 'vandrel.cso.productdoc.resendInvite';
const actions = [
  { actionId: 'inviteDifferentBtn', actionName: 'setup.invite.other', isDefault: false },
  { actionId: 'resendBtn', actionName: 'setup.invite.again', isDefault: true },
];

/**
 * Asks whether to send the invitation again or to invite someone else, for example if the invited
 * person has left. Returns undefined if the user closes the question.
 */
export async function askWhomToInvite(name: string): Promise<'same' | 'other' | undefined> {
  const question = {
    header: 'setup.invite.title',
    text: 'setup.invite.text',
    args: [name],
    actions,
    autoId: id,
  };
  const { value } = await inject(IVandrelDialogService).ask(question, {
    name: id,
    variant: 'warning',
    showClose: true,
  }).closePromise;
  if (value === 'resendBtn') return 'same';
  return value === 'inviteDifferentBtn' ? 'other' : undefined;
}

/**
 * Remembers that the user wants another signatory. The form then starts with empty fields, until
 * the user leaves it.
 */
export class SignatoryReplacement {
  static readonly registeredName = 'SetupSignatoryReplacement';
  /** The `caid` of the company. */
  wantedBy: string | undefined = undefined;
}
