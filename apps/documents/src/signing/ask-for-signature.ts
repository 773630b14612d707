import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { httpStatusOf } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { showMessage } from '@vandrel/framework/notifications';
import { Tracker } from '@vandrel/framework/tracking';
import { notSignedMessage } from '../messages';
import type { SignatureDialogData } from './signature-dialog';
import {
  type ConfirmedSignature,
  isNoLongerToSign,
  type SignatureOutcome,
} from './signature-service';

const sessionEnded = 401;
const dialogOptions = { name: 'signatureDialog', width: 640, showClose: true, closeByEscape: true };

/**
 * Opens the dialog in which the user signs. Returns undefined if they close it, if they leave while
 * the signature is being saved, or if the signature was refused and they were told so. Throws if
 * the caller has to do more than offer another try. Aborting `left` closes the dialog.
 */
export async function askForSignature(
  data: SignatureDialogData,
  leaveSignal: AbortSignal,
): Promise<ConfirmedSignature | undefined> {
  // Loaded only now, because the dialog includes a font.
  const { SignatureDialog } = await import('./signature-dialog');
  if (leaveSignal.aborted) return undefined;
  const { closePromise, close } = inject(IVandrelDialogService).open<SignatureOutcome>({
    ...dialogOptions,
    view: SignatureDialog,
    data,
  });
  leaveSignal.addEventListener('abort', () => close());
  const { value } = await closePromise;
  // If the user closes the dialog by its close button, the value is a string.
  const { signed, refusal }: SignatureOutcome = typeof value === 'object' ? value : {};
  if (!refusal) return signed;
  if (httpStatusOf(refusal) === sessionEnded || isNoLongerToSign(refusal)) throw refusal;
  Tracker.errors.log(refusal);
  await showMessage(notSignedMessage(), { showClose: false });
  return signed;
}

/** Shows the signature dialog as readers will see it. */
export async function openSignaturePreview(): Promise<void> {
  const { SignaturePreview } = await import('./signature-dialog');
  inject(IVandrelDialogService).open({ ...dialogOptions, view: SignaturePreview });
}
