import { ZrtExpandCollapseBehavior } from '@vandrel/zarnet/react/expand-collapse-behavior';
import type { ComponentProps } from 'react';
import type { autoIdProps } from '../auto-id/auto-id';

export interface QelFoldProps extends Omit<ComponentProps<'button'>, 'type' | 'onToggle'> {
  /** The id of what it opens and closes. */
  'aria-controls': string;
  open: boolean;
  onToggle(open: boolean): void;
  /** What marks the sign beside the title, for tests and automation. */
  sign?: ReturnType<typeof autoIdProps>;
}

/** A title that folds away what stands below it. It shows `open`, whatever becomes of a press. */
export const QelFold = ({ open, onToggle, sign, children, ...button }: QelFoldProps) => (
  <button {...button} type="button">
    {children}
    <ZrtExpandCollapseBehavior
      {...sign}
      open={open}
      onZrtEventExpandCollapseChange={(event) => {
        event.preventDefault();
        onToggle(event.detail);
      }}
    />
  </button>
);
