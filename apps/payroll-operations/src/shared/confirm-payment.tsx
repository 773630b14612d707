import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { onePress } from '@vandrel/framework/double-click-guard';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useOwnText } from '@vandrel/framework/texts';
import { ZrtButton } from '@vandrel/zarnet/react/button';

interface Payment {
  title: string;
  text: string;
  /** Text of the button that pays. */
  action: string;
}

/**
 * Asks the user to confirm a payment. It can't be confirmed by accident, with an Enter key that is
 * held down or the second half of a double click.
 */
export async function confirmPayment(payment: Payment): Promise<boolean> {
  const isConfirmed = await openDialog(PaymentQuestion, payment);
  return isConfirmed === true;
}

function PaymentQuestion({ data: { title, text, action }, hide }: DialogProps<Payment, boolean>) {
  const own = useOwnText();
  const actions = (
    <>
      <ZrtButton data-variant="tertiary" data-autofocus onClick={onePress(() => hide(false))}>
        {own('qel.core.label.cancel')}
      </ZrtButton>
      <ZrtButton data-variant="primary" onClick={onePress(() => hide(true))}>
        {action}
      </ZrtButton>
    </>
  );
  return (
    <DialogFrame title={title} actions={actions}>
      <p>{text}</p>
    </DialogFrame>
  );
}
