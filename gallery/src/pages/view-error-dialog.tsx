/*
 * Shows dialogs that open from a button: an error with a retry, one without, and a message with an
 * icon. A small wrapper holds the open state and hands each dialog the function that closes it.
 */
import { ErrorDialog, IconMessageDialog } from '@vandrel/quon/view/error-dialog';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { delay } from 'es-toolkit';
import { type ReactNode, useState } from 'react';
import type { Page } from '../page';

/**
 * The dialog is mounted only while it is open, so closing it drops its state and the next opening
 * starts afresh.
 */
function Opener({ dialog }: { dialog(close: () => void): ReactNode }) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <ZrtButton onClick={() => setIsOpen(true)}>Open</ZrtButton>
      {isOpen && dialog(() => setIsOpen(false))}
    </>
  );
}

/**
 * Waits 1.5 seconds before it rejects, so that the time during a retry can be seen too.
 */
async function fail() {
  await delay(1500);
  throw new Error('No answer');
}

export const page: Page = {
  states: {
    'With retries that fail': () => (
      <Opener dialog={(close) => <ErrorDialog onRetry={fail} onClose={close} />} />
    ),
    'Without a retry': () => <Opener dialog={(close) => <ErrorDialog onClose={close} />} />,
    'Another message': () => (
      <Opener
        dialog={(close) => (
          <IconMessageDialog
            open
            icon="success"
            title="Payroll submitted"
            description="Your 14 employees will be paid on December 24."
            primaryButtonText="Done"
            onPrimaryAction={close}
            onClose={close}
          />
        )}
      />
    ),
  },
};
