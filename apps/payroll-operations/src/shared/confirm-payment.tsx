import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { onePress } from '@vandrel/framework/double-click-guard';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useOwnText } from '@vandrel/framework/texts';
import { ZrtButton } from '@vandrel/zarnet/react/button';

/** Ready texts. */
interface Payment {
  title: string;
  text: string;
  /** On the button that pays. */
  action: string;
}

/** Asks before money moves. Neither Enter, pressed a moment too long, nor the second half of a double click agrees. */
export const confirmPayment = async (data: Payment): Promise<boolean> => (await openDialog(Question, data)) === true;

function Question({ data: { title, text, action }, hide }: DialogProps<Payment, boolean>) {
  const own = useOwnText();
  const answer = (isWanted: boolean) => onePress(() => hide(isWanted));
  const actions = (
    <>
      <ZrtButton data-variant="tertiary" data-autofocus onClick={answer(false)}>
        {own('qel.core.label.cancel')}
      </ZrtButton>
      <ZrtButton data-variant="primary" onClick={answer(true)}>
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
