/*
 * Shows modal messages with an icon, a text and one or two buttons. The general dialog keeps no
 * state: its owner decides whether it is open and reacts to its callbacks. The error dialog builds
 * on it and adds the retry logic, with a count of failures and a busy flag. Together these two
 * select the text and the buttons, and a successful retry ends by asking the owner to close.
 */
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtDialog } from '@vandrel/zarnet/react/dialog';
import { type ReactNode, useState } from 'react';
import { globalLocales, i10n } from '../i10n/i10n';

/**
 * Each key is a value of the icon prop. The glyph completes the id of an SVG symbol and the color
 * names a CSS variable: "warning" leads to #zarnet-g-glyph-notification-exclamation-triangle in
 * var(--zrt-attention).
 */
const icons = {
  error: { glyph: 'notification-exclamation-circle', color: '--zrt-critical' },
  info: { glyph: 'notification-info', color: '--zrt-informative' },
  success: { glyph: 'notification-checked', color: '--zrt-affirmative' },
  warning: { glyph: 'notification-exclamation-triangle', color: '--zrt-attention' },
};

export interface IconMessageDialogProps {
  open: boolean;
  /** Called when the user wants to close the dialog. It stays open until `open` is false. */
  onClose?(): void;
  icon: keyof typeof icons;
  title: ReactNode;
  description?: ReactNode;
  primaryButtonText: ReactNode;
  onPrimaryAction?(): void;
  /** Only shown if `onSecondaryAction` is set, too. */
  secondaryButtonText?: ReactNode;
  onSecondaryAction?(): void;
  primaryButtonDisabled?: boolean;
  secondaryButtonDisabled?: boolean;
  primaryButtonChildren?: ReactNode;
}

export function IconMessageDialog({
  open,
  onClose,
  icon,
  title,
  description,
  primaryButtonText,
  onPrimaryAction,
  secondaryButtonText,
  onSecondaryAction,
  primaryButtonDisabled,
  secondaryButtonDisabled,
  primaryButtonChildren,
}: IconMessageDialogProps) {
  // A closed dialog is removed from the page altogether, so the element below can always be
  // rendered as open.
  if (!open) return null;
  const { glyph, color } = icons[icon];
  const close = (event: Event) => {
    // Only the owner closes the dialog, by `open`. Otherwise it would disappear while the owner
    // still treats it as open.
    event.preventDefault();
    onClose?.();
  };
  return (
    <ZrtDialog modal open onZrtEventDialogClose={close}>
      <div
        className="zrt-container-content zrt-layout-flexbox zrt-vertical zrt-align-center"
        style={{ textAlign: 'center' }}
      >
        <svg zrt-icon="" aria-hidden="true" style={{ color: `var(${color})` }}>
          <use href={`#zarnet-g-glyph-${glyph}`} />
        </svg>
        <h2>{title}</h2>
        {description && <p data-description>{description}</p>}
      </div>
      <div className="zrt-container-footer zrt-justify-center">
        {secondaryButtonText && onSecondaryAction && (
          <ZrtButton
            data-variant="secondary"
            aria-disabled={secondaryButtonDisabled}
            onClick={() => onSecondaryAction()}
          >
            {secondaryButtonText}
          </ZrtButton>
        )}
        <ZrtButton
          data-variant="primary"
          data-autofocus
          aria-disabled={primaryButtonDisabled}
          onClick={() => onPrimaryAction?.()}
        >
          {primaryButtonText}
          {primaryButtonChildren}
        </ZrtButton>
      </div>
    </ZrtDialog>
  );
}

/**
 * Counts failures, not attempts. After the second failure 2 < 3 still offers a retry. The third
 * makes the count 3, which changes the description and leaves a single button that closes.
 */
const MAX_RETRIES = 3;
const text = i10n(globalLocales);

export interface ErrorDialogProps {
  onRetry?(): Promise<unknown>;
  onClose(): void;
}

/**
 * An error dialog with a retry button. A successful retry closes it. After three failed retries, it
 * can only be closed.
 */
export function ErrorDialog({ onRetry, onClose }: ErrorDialogProps) {
  // Lives as long as this component is mounted. An owner that unmounts it on closing gives the
  // next error three new retries.
  const [failedRetries, setFailedRetries] = useState(0);
  const [busy, setBusy] = useState(false);

  const retry = async () => {
    setBusy(true);
    try {
      // Retry is only offered when onRetry is set, so it can't be undefined here. A rejected
      // promise is what counts as a failure; the resolved value is ignored.
      await onRetry!();
    } catch {
      // Uses the updater form, because the count captured by this function may be outdated once
      // the promise settles.
      setFailedRetries((count) => count + 1);
      // Keeps the dialog open after a failure by skipping onClose below. The finally block still
      // runs and ends the busy state.
      return;
    } finally {
      setBusy(false);
    }
    onClose();
  };

  const message = {
    open: true,
    icon: 'warning',
    title: text('errorDialog.title'),
    description: text(
      failedRetries < MAX_RETRIES ? 'errorDialog.workingOnIt' : 'errorDialog.havingTrouble',
    ),
    // Ignores Escape during a retry, because the retry would continue without being seen.
    onClose() {
      if (!busy) onClose();
    },
  } as const;
  // Without onRetry, this branch applies from the start, while the failure count is 0 and the
  // description is still the first one.
  if (!onRetry || failedRetries >= MAX_RETRIES) {
    return (
      <IconMessageDialog
        {...message}
        primaryButtonText={text('errorDialog.gotIt')}
        onPrimaryAction={onClose}
      />
    );
  }
  // Both buttons are marked as disabled during a retry, in line with the Escape key, which
  // message.onClose ignores for that time.
  return (
    <IconMessageDialog
      {...message}
      primaryButtonText={text('errorDialog.tryAgain')}
      onPrimaryAction={() => void retry()}
      primaryButtonDisabled={busy}
      primaryButtonChildren={
        <ZrtBusyIndicator busy={busy}>
          <span slot="busy">{text('busy')}</span>
          <span slot="done">{text('done')}</span>
        </ZrtBusyIndicator>
      }
      secondaryButtonText={text('cancel')}
      onSecondaryAction={onClose}
      secondaryButtonDisabled={busy}
    />
  );
}
