import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import type { RemoteOperationError } from '@vandrel/framework/errors';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { messageTextOf } from '@vandrel/framework/messages';
import { Tracker } from '@vandrel/framework/tracking';
import { useState } from 'react';
import type { BankRowSite } from './bank-row';
import type { BankKey } from './texts/en';

interface RemoveProps {
  site: BankRowSite;
  remove(): Promise<unknown>;
}

/**
 * Asks before a site is removed. Resolves to true if it was removed. If that fails, the dialog
 * stays open and shows the reason.
 */
export async function askToRemoveSite(
  site: BankRowSite,
  remove: RemoveProps['remove'],
): Promise<boolean> {
  const options = { variant: 'warning', name: 'remove-dialog' } as const;
  const isRemoved = await openDialog(RemoveDialog, { site, remove }, options);
  return isRemoved === true;
}

function RemoveDialog({
  data: { site, remove },
  hide,
  cancel,
  hold,
}: DialogProps<RemoveProps, true>) {
  const text = useText<BankKey>();
  const [isBusy, setIsBusy] = useState(false);
  const [error, setError] = useState<unknown>();
  const run = async () => {
    setIsBusy(true);
    setError(undefined);
    hold(true);
    try {
      await remove();
      hide(true);
    } catch (failure) {
      Tracker.errors.log(failure);
      setError(failure);
    } finally {
      hold(false);
      setIsBusy(false);
    }
  };
  const [message] = (error as RemoteOperationError | undefined)?.messageGroup?.messages ?? [];
  return (
    <DialogFrame
      testId="remove-dialog"
      title="systemBanks.defaultRemoveHeader"
      actions={
        <>
          <QelButton
            kind="tertiary"
            text="systemBanks.cancel"
            autoId="systemBanks.removeDialog.cancel"
            waiting={isBusy}
            onClick={() => cancel()}
          />
          <QelButton
            kind="primary"
            text="systemBanks.remove"
            autoId="systemBanks.removeDialog.remove"
            loading={isBusy}
            onClick={() => void run()}
          />
        </>
      }
    >
      {error !== undefined && (
        <QelAlert
          status="ERROR"
          header="systemBanks.inlineCaption"
          text={message ? messageTextOf(message) : 'systemBanks.inlineDescription'}
        />
      )}
      <p>{text('systemBanks.defaultRemoveMessage', site.streetAddress || site.city)}</p>
    </DialogFrame>
  );
}
