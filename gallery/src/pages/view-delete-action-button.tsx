/*
 * Shows the delete button ready, disabled and with a load error, side by side.
 */
import { DeleteActionButton } from '@vandrel/quon/view/delete-action-button';
import type { Page } from '../page';

/**
 * Shared by all three buttons. The pattern accepts the empty note, since it allows zero
 * characters.
 */
const punches = {
  timeSlicePreIdsToDelete: [1, 2],
  mgrNote: '',
  noteRegex: /^[\w ]*$/,
  setLoadError: () => undefined,
};

export const page: Page = {
  states: {
    'Ready, disabled, and after a failure': () => (
      <>
        <DeleteActionButton {...punches} />
        <DeleteActionButton {...punches} isDisabled />
        <DeleteActionButton {...punches} loadError={new Error('No answer')} />
      </>
    ),
  },
};
