import type { DialogProps } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { xor } from 'es-toolkit';
import { useState } from 'react';
import type { AttachmentType } from '../records';
import { ids } from './ids';

export interface AttachmentTypesData {
  /** In the order in which they are shown. */
  attachmentTypes: readonly AttachmentType[];
  currentlySelectedAttachmentTypes: readonly AttachmentType[];
}

/** The dialog in which the user chooses the types of a file. It can have several. */
export function AttachmentTypesDialog({
  data,
  hide,
  cancel,
}: DialogProps<AttachmentTypesData, AttachmentType[]>) {
  const [chosen, setChosen] = useState(
    data.currentlySelectedAttachmentTypes.map(({ attachmentTypeCode }) => attachmentTypeCode),
  );
  return (
    <DialogFrame
      testId={ids.ATTACHMENTS.TYPES_DIALOG}
      title="retirement.compliance.5500.attachments.upload.title"
      actions={
        <>
          <QelButton
            kind="tertiary"
            text="retirement.compliance.5500.attachments.upload.nevermind"
            onClick={() => cancel()}
          />
          <QelButton
            kind="primary"
            text="retirement.compliance.5500.attachments.upload.addMore"
            onClick={() =>
              hide(
                data.attachmentTypes.filter(({ attachmentTypeCode }) =>
                  chosen.includes(attachmentTypeCode),
                ),
              )
            }
          />
        </>
      }
    >
      <div className="form5500-list">
        {data.attachmentTypes.map(({ attachmentTypeCode: code, attachmentDescription }) => (
          <label key={code} className="qel-check">
            <input
              type="checkbox"
              name="attachmentTypeCodes"
              value={code}
              checked={chosen.includes(code)}
              onChange={() => setChosen(xor(chosen, [code]))}
            />
            {attachmentDescription}
          </label>
        ))}
      </div>
    </DialogFrame>
  );
}
