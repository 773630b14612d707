import type { DialogProps } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import { type MissingReason, missingReasons } from '../records';
import { ids } from './ids';
import type { Key } from './texts/en';

const reasons = [
  {
    id: 'no-ao-reason-attachedNext',
    value: missingReasons.withNextReturn,
    label: 'retirement.compliance.5500.attachments.noAo.popup.reason.next',
  },
  {
    id: 'no-ao-reason-filed',
    value: missingReasons.alreadyFiled,
    label: 'retirement.compliance.5500.attachments.noAo.popup.reason.filed',
  },
] as const;

/** Asks why the auditor's report isn't attached. */
export function NoAoReasonDialog({
  data,
  hide,
  cancel,
}: DialogProps<MissingReason | undefined, MissingReason>) {
  const text = useText<Key>();
  const [reason, setReason] = useState(data);
  return (
    <DialogFrame
      testId={ids.ATTACHMENTS.NO_AO_DIALOG}
      title="retirement.compliance.5500.attachments.noAo.popup.title"
      actions={
        <>
          <QelButton
            kind="tertiary"
            text="retirement.compliance.5500.attachments.noAo.popup.submit"
            disabled={reason === undefined}
            onClick={() => hide(reason)}
          />
          <QelButton
            kind="primary"
            text="retirement.compliance.5500.attachments.noAo.popup.nevermind"
            onClick={() => cancel()}
          />
        </>
      }
    >
      <div role="radiogroup" aria-labelledby="no-ao-reason-label" className="form5500-list">
        <p id="no-ao-reason-label">
          {text('retirement.compliance.5500.attachments.noAo.popup.body')}
        </p>
        {reasons.map(({ id, value, label }) => (
          <label key={id} className="qel-check">
            <input
              id={id}
              type="radio"
              name="no-ao-reason"
              value={value}
              checked={reason === value}
              onChange={() => setReason(value)}
            />
            {text(label)}
          </label>
        ))}
      </div>
    </DialogFrame>
  );
}
