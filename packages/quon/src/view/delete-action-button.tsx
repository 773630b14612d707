/*
 * Renders a button that validates the manager's note, deletes the time punches through an injected
 * service and reports the result to the surrounding dialog. On success it shows a toast, informs
 * the owner, clears the owner's error and marks the cached queries as outdated. On failure it only
 * hands over the error, and the button counts as disabled until the owner drops it.
 */
import '@vandrel/zarnet/toast';
import { inject } from '@vandrel/framework/injector';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { type MouseEvent, useState } from 'react';
import { i10n } from '../i10n/i10n';
import { queryClient } from '../query-client/query-client';

/** The service for time data. The time library registers it under the name "TimeDataService". */
export interface TimeDataService {
  deletePunches(
    punchIds: readonly number[],
    note: string,
    kind: unknown,
  ): Promise<{ Success?: boolean }>;
}

const en = { busy: 'Busy', done: 'Done', delete: 'Delete', deleted: 'The entries were deleted.' };
const es: typeof en = {
  busy: 'Ocupado',
  done: 'Listo',
  delete: 'Eliminar',
  deleted: 'Las entradas se han eliminado.',
};
const text = i10n<keyof typeof en>({ en, es });

export interface DeleteActionButtonProps {
  timeSlicePreIdsToDelete: readonly number[];
  mgrNote: string;
  isDisabled?: boolean;
  dataTestId?: string;
  deleteHandler?(): void;
  loadError?: unknown;
  /**
   * Receives the failure of a deletion, or no argument to clear the error after a success.
   */
  setLoadError(error?: unknown): void;
  /**
   * A match anywhere in the note is enough, so a pattern for the whole note needs ^ and $. Without
   * them, /[a-z]/ would accept "<b>", because it finds the "b".
   */
  noteRegex: RegExp;
  mgrNoteRequired?: boolean;
  deletePunchesType?: unknown;
}

/** A button in a dialog that deletes time punches. The manager's note is sent along. */
export function DeleteActionButton({
  mgrNote,
  noteRegex,
  mgrNoteRequired = false,
  setLoadError,
  timeSlicePreIdsToDelete,
  isDisabled = false,
  dataTestId = '',
  deleteHandler,
  loadError,
  deletePunchesType,
}: DeleteActionButtonProps) {
  const [busy, setBusy] = useState(false);

  // Checks for a missing note first, because many patterns also accept an empty text.
  const isNoteValid = mgrNote.trim() === '' ? !mgrNoteRequired : mgrNote.search(noteRegex) >= 0;

  const deletePunches = async (event: MouseEvent) => {
    event.stopPropagation();
    if (!isNoteValid) return;
    setBusy(true);
    try {
      const service = inject<TimeDataService>('TimeDataService');
      const { Success } = await service.deletePunches(
        timeSlicePreIdsToDelete,
        mgrNote,
        deletePunchesType,
      );
      // Only an explicit true counts as success. An answer without the field is treated like a
      // refusal and ends in the catch block.
      if (Success !== true) throw new Error();
      showSuccess(`${dataTestId}.SUCCESS_TOAST`);
      deleteHandler?.();
      setLoadError();
      // Isn't awaited, so the button doesn't stay busy while queries load again.
      void queryClient.invalidateQueries();
    } catch (failure) {
      setLoadError(failure);
    } finally {
      setBusy(false);
    }
  };

  return (
    <ZrtButton
      data-variant="primary"
      data-testid={dataTestId}
      aria-disabled={busy || Boolean(loadError) || isDisabled}
      onClick={(event) => void deletePunches(event)}
    >
      <ZrtBusyIndicator busy={busy}>
        <span slot="busy">{text('busy')}</span>
        <span slot="done">{text('done')}</span>
      </ZrtBusyIndicator>
      {text('delete')}
    </ZrtButton>
  );
}

function showSuccess(testId: string) {
  const toast = document.createElement('zrt-toast');
  toast.dataset.variant = 'affirmative';
  toast.dataset.testid = testId;
  // Lives in the body, outside the React tree, so the toast stays visible when the owner closes
  // the dialog with this button.
  document.body.append(toast);
  void toast.show(text('deleted')).then(() => toast.remove());
}
