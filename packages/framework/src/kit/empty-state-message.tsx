import './empty-state-message.css';
import { Phrase } from '../messages/phrase';
import { QelIcon } from './icon';
import { idProps, type KitProps, outerProps } from './kit-props';

export interface QelEmptyStateMessageProps extends KitProps {
  icon?: string;
  title: string;
  description?: string;
  args?: readonly unknown[];
}

/** In place of a list that has nothing to show. What stands inside is the next step. */
export function QelEmptyStateMessage({ icon, title, description, args, children, ...outer }: QelEmptyStateMessageProps) {
  const partId = (part: string) => outer.autoId && `${outer.autoId}.${part}`;
  return (
    <div {...outerProps('qel-empty-state', outer)}>
      {icon && <QelIcon name={icon} autoId={partId('icon')} />}
      <strong {...idProps(partId('title'))}>
        <Phrase text={title} args={args} />
      </strong>
      {description && (
        <p {...idProps(partId('subtitle'))}>
          <Phrase text={description} args={args} />
        </p>
      )}
      {children}
    </div>
  );
}
