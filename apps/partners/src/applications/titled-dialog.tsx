import './applications.css';
import { QuonCloseBehavior } from '@vandrel/quon/react/close-behavior';
import { QuonHeader } from '@vandrel/quon/react/header';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtDialog } from '@vandrel/zarnet/react/dialog';
import type { ReactNode } from 'react';

interface TitledDialogProps {
  title: string;
  testId(part: string): string;
  onClose(): void;
  className?: string;
  children: ReactNode;
}

/**
 * A dialog above the current page or drawer. A drawer below stays open when the dialog closes. It
 * is open as long as it is rendered.
 */
export const TitledDialog = ({
  title,
  testId,
  onClose,
  className,
  children,
}: TitledDialogProps) => (
  <ZrtDialog
    open
    modal
    className={className}
    data-testid={testId('dialog')}
    onZrtEventDialogClose={({ target, currentTarget }) => {
      if (target === currentTarget) onClose();
    }}
  >
    <QuonHeader>
      <h2 slot="caption" data-testid={testId('title')}>
        {title}
      </h2>
      <ZrtButton slot="end" data-variant="compact-nobg" data-testid={testId('close')}>
        <QuonCloseBehavior data-testid={testId('closeBehavior')} />
      </ZrtButton>
    </QuonHeader>
    <section className="partner-dialog-content">{children}</section>
  </ZrtDialog>
);
