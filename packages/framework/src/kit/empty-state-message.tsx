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
  /** The endings that are added to `autoId` for the automation ids of the parts. */
  partIds?: Readonly<Record<'icon' | 'title' | 'subtitle', string>>;
  /** The automation id of the title, if it isn't derived from `autoId`. */
  titleId?: string;
}

const usualIds = { icon: 'icon', title: 'title', subtitle: 'subtitle' };

/** Shown in place of an empty list. The children offer the next step, such as a button. */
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
