import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { inject } from '@vandrel/framework/injector';

const id = 'vandrel.cso.productdoc.resendInvite';
const actions = [
  { actionId: 'inviteDifferentBtn', actionName: 'setup.invite.other', isDefault: false },
  { actionId: 'resendBtn', actionName: 'setup.invite.again', isDefault: true },
];

/** An invitation may have gone to somebody who can't sign any more. Whoever closes the question leaves it as it is. */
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
  return value === 'resendBtn' ? 'same' : value === 'inviteDifferentBtn' ? 'other' : undefined;
}

/** Somebody else is to sign for a company than so far: whoever names them begins with empty fields, until they leave these. */
export class SignatoryReplacement {
  static readonly registeredName = 'SetupSignatoryReplacement';
  wantedBy: string | undefined = undefined;
}
