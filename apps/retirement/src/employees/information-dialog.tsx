import type { DialogProps } from '@vandrel/framework/dialogs';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import type { WayBackTarget } from './way-back-targets';

/** Explains why the data is needed. Returns true if the user doesn't want to see this again. */
export function InformationDialog({
  data: { texts, dialogId },
  hide,
}: DialogProps<WayBackTarget, boolean>) {
  const text = useText();
  const [isLastTime, setIsLastTime] = useState(false);
  return (
    <DialogFrame
      testId={dialogId}
      title={<span data-testid={`${dialogId}.header`}>{text(texts)}</span>}
      actions={
        <>
          <label className="retirement-again">
            <input
              type="checkbox"
              data-testid={`${dialogId}.dontShowAgainCheckbox`}
              checked={isLastTime}
              onChange={() => setIsLastTime(!isLastTime)}
            />
            {text('retirement.return.again')}
          </label>
          <QelButton
            kind="primary"
            autoId={`${dialogId}.button`}
            text="retirement.return.understood"
            onClick={() => hide(isLastTime)}
          />
        </>
      }
    >
      <p data-testid={`${dialogId}.details`}>
        {text(`${texts}Text`)} <strong>{text(`${texts}Next`)}</strong>
      </p>
    </DialogFrame>
  );
}
