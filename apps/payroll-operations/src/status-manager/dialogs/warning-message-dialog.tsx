import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { useText } from '@vandrel/framework/locale';
import { QuonMessage } from '@vandrel/quon/react/message';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { type ReactNode, useState } from 'react';
import type { Key } from '../texts/en';

export interface WarningMessageDialogProps {
  title: string;
  message: string;
  failureMessage: string;
  isLoading?: boolean;
  /**
   * If true, the button stays busy after the last allowed try, so that the user doesn't press it
   * again.
   */
  infiniteLoadOnLimit?: boolean;
  maxCallCount?: number;
  onConfirm(): void;
  onCancel(): void;
  /** The items that the action applies to. */
  children?: ReactNode;
}

/**
 * Asks before an action that can't be undone. If it fails, the user can try again, up to
 * `maxCallCount` times in all.
 */
export function WarningMessageDialog(props: WarningMessageDialogProps) {
  const {
    title,
    message,
    failureMessage,
    isLoading = false,
    infiniteLoadOnLimit = true,
    maxCallCount = 2,
    onConfirm,
    onCancel,
  } = props;
  const text = useText<Key>();
  const [calls, setCalls] = useState(0);
  const isAtLimit = calls >= maxCallCount;
  // The user can only start a second call after the first has failed.
  const hasFailed = calls >= 2 || (calls === 1 && !isLoading);
  const isBusy = isLoading || (isAtLimit && infiniteLoadOnLimit);
  const confirm = () => {
    if (isLoading || isAtLimit) return;
    setCalls(calls + 1);
    onConfirm();
  };
  return (
    <DialogFrame
      title={title}
      actions={
        <>
          <ZrtButton data-variant="tertiary" onClick={onCancel}>
            {text('psm.cancel')}
          </ZrtButton>
          <ZrtButton
            data-variant="primary"
            aria-disabled={isLoading || isAtLimit}
            onClick={confirm}
          >
            <ZrtBusyIndicator busy={isBusy}>
              <span slot="busy">{text('psm.busy')}</span>
              <span slot="done">{text('psm.done')}</span>
            </ZrtBusyIndicator>
            {!isBusy && text('psm.yes')}
          </ZrtButton>
        </>
      }
    >
      <div className="psm-warning">
        <p>{message}</p>
        {props.children}
        {hasFailed && (
          <QuonMessage data-variant="error">
            <span slot="caption">{failureMessage}</span>
            <span slot="description">
              {text(isAtLimit ? 'psm.tryAgainLater' : 'psm.tryAgainComeBackLater')}
            </span>
          </QuonMessage>
        )}
      </div>
    </DialogFrame>
  );
}
