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
  const [chosenCodes, setChosenCodes] = useState(
    data.currentlySelectedAttachmentTypes.map(({ attachmentTypeCode }) => attachmentTypeCode),
  );
  const chosenTypes = data.attachmentTypes.filter(({ attachmentTypeCode }) =>
    chosenCodes.includes(attachmentTypeCode),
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
            onClick={() => hide(chosenTypes)}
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
              checked={chosenCodes.includes(code)}
              onChange={() => setChosenCodes(xor(chosenCodes, [code]))}
            />
            {attachmentDescription}
          </label>
        ))}
      </div>
    </DialogFrame>
  );
}
