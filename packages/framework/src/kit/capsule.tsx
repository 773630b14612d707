import './capsule.css';
import { ZrtPill } from '@vandrel/zarnet/react/pill';
import { useText } from '../locale/locale';
import { Phrase } from '../messages/phrase';
import { useOwnText } from '../texts/texts';
import { QelAvatar, type QelAvatarProps } from './avatar';
import type { ClickHandler } from './button';
import { IconButton } from './icon-button';
import { type KitProps, outerProps } from './kit-props';

export interface QelCapsuleProps extends Omit<KitProps, 'children'> {
  text: string;
  args?: readonly unknown[];
  secondary?: string;
  avatar?: QelAvatarProps;
  disabled?: boolean;
  /** Called when the user removes the capsule. Without it, the capsule can't be removed. */
  onDismiss?: ClickHandler;
}

/** A small label for a selected item, such as a person. */
export function QelCapsule({
  text,
  args = [],
  secondary,
  avatar,
  disabled,
  onDismiss,
  ...outer
}: QelCapsuleProps) {
  const translate = useText();
  const own = useOwnText();
  return (
    <ZrtPill {...outerProps('qel-capsule', outer)} aria-disabled={disabled || undefined}>
      {avatar && <QelAvatar {...avatar} />}
      <span>
        <Phrase text={text} args={args} />
        {secondary && (
          <small>
            <Phrase text={secondary} />
          </small>
        )}
      </span>
      {onDismiss && (
        <IconButton
          icon="cross-close"
          label={own('qel.core.capsule.remove', translate(text, ...args))}
          disabled={disabled}
          onClick={onDismiss}
        />
      )}
    </ZrtPill>
  );
}
