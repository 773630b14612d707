import { ZrtExpandCollapseBehavior } from '@vandrel/zarnet/react/expand-collapse-behavior';
import type { ComponentProps } from 'react';
import type { autoIdProps } from '../auto-id/auto-id';

export interface QelFoldProps extends Omit<ComponentProps<'button'>, 'type' | 'onToggle'> {
  'aria-controls': string;
  open: boolean;
  onToggle(open: boolean): void;
  /** The automation attributes of the arrow beside the title. */
  sign?: ReturnType<typeof autoIdProps>;
}

/**
 * A title that expands and collapses the content below it. It always shows the state of `open`, so
 * `onToggle` has to change that.
 */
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
