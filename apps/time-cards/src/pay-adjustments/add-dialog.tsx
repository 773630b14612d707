import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useState } from 'react';
import { AdjustmentForm } from './adjustment-form';
import type { Adjustments } from './adjustments';
import { adjustmentTestIds as ids } from './test-ids';

/**
 * Opens a dialog for a new adjustment. Escape doesn't close it, so that the user's input isn't
 * lost.
 */
export const addInDialog = (adjustments: Adjustments) =>
  void openDialog(AddDialog, adjustments, { width: 720, closeByEscape: false });

function AddDialog({ data: adjustments, hide }: DialogProps<Adjustments>) {
  const [editor] = useState(() => adjustments.createEditor({ onEnd: hide }));
  const cancel = async () => {
    const mayLeave = await adjustments.askToLeave();
    if (mayLeave) hide();
  };
  return (
    <DialogFrame title="vandrel.app.time.card.adjustments.add" testId={ids.dialog}>
      <AdjustmentForm editor={editor} onCancel={cancel} />
    </DialogFrame>
  );
}
