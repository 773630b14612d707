import './icon-button.css';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { ComponentProps } from 'react';
import { QelIcon } from './icon';

interface IconButtonProps extends Omit<ComponentProps<typeof ZrtButton>, 'children'> {
  icon: string;
  /** Tells screen readers what the button does. */
  label: string;
}

export function IconButton({ icon, label, ...button }: IconButtonProps) {
  return (
    <ZrtButton {...button} data-variant="compact-nobg" aria-label={label}>
      <QelIcon name={icon} />
    </ZrtButton>
  );
}

interface RowToolProps extends Omit<ComponentProps<'button'>, 'type' | 'children'> {
  icon: string;
  label: string;
}

/** The same with a plain `<button>` element, which renders faster in lists of hundreds of rows. */
export function RowTool({ icon, label, className = '', ...button }: RowToolProps) {
  return (
    <button {...button} type="button" className={`qel-row-tool ${className}`} aria-label={label}>
      <QelIcon name={icon} />
    </button>
  );
}
