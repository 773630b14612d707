import { QelFlyout } from '@vandrel/framework/kit/flyout';
import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtStatus } from '@vandrel/zarnet/react/status';
import type { ReactNode } from 'react';
import type { Key } from './texts/en';

interface SavedRowProps {
  autoId: string;
  name: string;
  /** What the item contains, such as the criteria of a filter. */
  description?: string;
  isShown: boolean;
  isDefault?: boolean;
  onShow(): void;
  /** Further actions, as rows of a flyout menu. */
  children?: ReactNode;
}

export function SavedRow({
  autoId,
  name,
  description,
  isShown,
  isDefault,
  onShow,
  children,
}: SavedRowProps) {
  const text = useText<Key>();
  return (
    <li data-vndlautoid={autoId}>
      <div>
        <strong>{name}</strong>
        {description && <small>{description}</small>}
        {isDefault && (
          <ZrtStatus data-variant="informational">{text('payroll.arrange.default')}</ZrtStatus>
        )}
      </div>
      {isShown ? (
        <span className="payroll-saved-shown">{text('payroll.arrange.shown')}</span>
      ) : (
        <ZrtButton
          className="qel-button"
          data-size="small"
          data-vndlautoid={`${autoId}.show`}
          aria-label={`${text('payroll.arrange.show')}, ${name}`}
          onClick={onShow}
        >
          {text('payroll.arrange.show')}
        </ZrtButton>
      )}
      <span className="payroll-saved-menu">
        {children && (
          <QelFlyout
            autoId={`${autoId}.menu`}
            header={name}
            launcher={<IconButton icon="dots-three" label={text('payroll.arrange.more', name)} />}
          >
            {children}
          </QelFlyout>
        )}
      </span>
    </li>
  );
}
