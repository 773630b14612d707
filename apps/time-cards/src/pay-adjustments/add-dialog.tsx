import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import { AdjustmentForm } from './adjustment-form';
import type { Adjustments } from './adjustments';
import { adjustmentIds as ids } from './test-ids';
import type { Key } from './texts/en';

/** A new adjustment over the list that it belongs to. Only its own buttons close it: what was typed is not lost with one key. */
export const addInDialog = (adjustments: Adjustments) => void openDialog(AddDialog, adjustments, { width: 720, closeByEscape: false });

function AddDialog({ data: adjustments, hide }: DialogProps<Adjustments>) {
  const text = useText<Key>();
  const [editor] = useState(() => adjustments.editorFor(undefined, hide));
  return (
    <DialogFrame title={text('vandrel.app.time.card.adjustments.add')} testId={ids.dialog}>
      <AdjustmentForm editor={editor} onCancel={async () => (await adjustments.rest()) && hide()} />
    </DialogFrame>
  );
}
