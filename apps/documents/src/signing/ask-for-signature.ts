import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { httpStatusOf } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { showMessage } from '@vandrel/framework/notifications';
import { Tracker } from '@vandrel/framework/tracking';
import { notSignedMessage } from '../messages';
import type { SignatureDialogData } from './signature-dialog';
import type { ConfirmedSignature, SignatureOutcome } from './signature-service';

/** Signed meanwhile, or gone; or nobody has signed in. */
const isForOpener = (refusal: unknown) => [401, 409, 410].includes(httpStatusOf(refusal) ?? 0);

const look = { name: 'signatureDialog', width: 640, showClose: true, closeByEscape: true };

/**
 * Has somebody sign. Undefined where they have closed the dialog instead, have left it while the signature was on its way, or have been told
 * that it was not taken. Rejects where there is more to do about that than to sign again. `left` closes it.
 */
export async function askForSignature(data: SignatureDialogData, left: AbortSignal): Promise<ConfirmedSignature | undefined> {
  // With its typeface, for those who sign.
  const { SignatureDialog } = await import('./signature-dialog');
  if (left.aborted) return undefined;
  const { closePromise, close } = inject(IVandrelDialogService).open<SignatureOutcome>({
    ...look,
    view: SignatureDialog,
    data,
  });
  left.addEventListener('abort', () => close());
  const { value } = await closePromise;
  // The cross answers with a word of its own.
  const { signed, refusal }: SignatureOutcome = typeof value === 'object' ? value : {};
  if (refusal && isForOpener(refusal)) throw refusal;
  if (refusal) {
    Tracker.errors.log(refusal);
    await showMessage(notSignedMessage(), { showClose: false });
  }
  return signed;
}

/** What those will find who are to sign. */
export async function openSignaturePreview(): Promise<void> {
  const { SignaturePreview } = await import('./signature-dialog');
  inject(IVandrelDialogService).open({ ...look, view: SignaturePreview });
}
