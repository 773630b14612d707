import './empty-state-message.css';
import { autoIdProps } from '../auto-id/auto-id';
import { Phrase } from '../messages/phrase';
import { QelIcon } from './icon';
import { type KitProps, outerProps } from './kit-props';

export interface QelEmptyStateMessageProps extends KitProps {
  icon?: string;
  title: string;
  description?: string;
  args?: readonly unknown[];
  /** What its parts are called behind its own id, for tests and automation. */
  partIds?: Readonly<Record<'icon' | 'title' | 'subtitle', string>>;
  /** Where its title has an id of its own. */
  titleId?: string;
}

const usualIds = { icon: 'icon', title: 'title', subtitle: 'subtitle' };

/** In place of a list that has nothing to show. What stands inside is the next step. */
export function QelEmptyStateMessage({
  icon,
  title,
  description,
  args,
  partIds = usualIds,
  titleId,
  children,
  ...outer
}: QelEmptyStateMessageProps) {
  const partId = (part: keyof typeof partIds) => outer.autoId && `${outer.autoId}.${partIds[part]}`;
  return (
    <div {...outerProps('qel-empty-state', outer)}>
      {icon && <QelIcon name={icon} autoId={partId('icon')} />}
      <strong {...autoIdProps(titleId ?? partId('title'))}>
        <Phrase text={title} args={args} />
      </strong>
      {description && (
        <p {...autoIdProps(partId('subtitle'))}>
          <Phrase text={description} args={args} />
        </p>
      )}
      {children}
    </div>
  );
}
