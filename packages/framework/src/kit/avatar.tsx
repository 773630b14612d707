import './avatar.css';
import { ZrtAvatar } from '@vandrel/zarnet/react/avatar';
import { useEffect, useEffectEvent, useState } from 'react';
import { onEvent, topics } from '../eventing/eventing';
import { pageVariables } from '../page/page';
import { type KitProps, outerProps } from './kit-props';

export const { QEL_AVATAR_CHANGE } = topics;

/**
 * The data of a `QEL_AVATAR_CHANGE` event. The action "update" sets a new picture or new initials.
 * Any other action removes the picture.
 */
export interface AvatarChange {
  key: string;
  action: string;
  id?: string;
  initials?: string;
}

export interface QelAvatarProps extends Omit<KitProps, 'children'> {
  imageId?: string;
  initials?: string;
  /**
   * Identifies the person or company. The avatar follows the `QEL_AVATAR_CHANGE` events with this
   * key.
   */
  avatarKey?: string;
  color?: 1 | 2 | 3 | 4 | 5;
  size?: 'small' | 'medium' | 'large';
  /** True for people, false for companies. */
  round?: boolean;
}

/**
 * The picture or the initials of a person or company. Their name always stands beside it, so screen
 * readers skip the avatar.
 */
export function QelAvatar({ imageId, initials, avatarKey, ...look }: QelAvatarProps) {
  const image = useChangedValue(avatarKey, imageId, ({ action, id }) =>
    action === 'update' ? id : '',
  );
  const letters = useChangedValue(avatarKey, initials, (change) => change.initials);
  return <Picture key={image} image={image} initials={letters} {...look} />;
}

function Picture({
  image,
  initials,
  color = 1,
  size = 'medium',
  round = true,
  ...outer
}: QelAvatarProps & { image?: string }) {
  const [failures, setFailures] = useState(0);
  const { workerCdnUrl, userCdnUrl } = pageVariables.jspVars.photos ?? {};
  // The picture is stored either with the employees' photos or with the users' photos. The id
  // doesn't say which, so both are tried.
  const folders = [workerCdnUrl, userCdnUrl].filter(Boolean);
  const folder = folders[failures];
  return (
    <ZrtAvatar
      {...outerProps(`qel-avatar ${round ? 'circle' : 'square'}`, outer)}
      data-size={size}
      aria-hidden
      src={image && folder ? `${folder}/${encodeURIComponent(image)}.jpg` : ''}
      onError={() => setFailures(failures + 1)}
    >
      <span className={`fallback color-${color}`}>{initials}</span>
    </ZrtAvatar>
  );
}

/** Returns the value of the last change event, until the page passes in a different value. */
function useChangedValue(
  key: string | undefined,
  pageValue: string | undefined,
  read: (change: AvatarChange) => string | undefined,
) {
  const [lastChange, setNews] = useState<{
    key: string;
    given: string | undefined;
    value: string;
  }>();
  const hear = useEffectEvent((change: AvatarChange | undefined) => {
    if (!change || change.key !== key) return;
    const value = read(change);
    if (value !== undefined) setNews({ key, given: pageValue, value });
  });
  useEffect(() => onEvent<AvatarChange>(QEL_AVATAR_CHANGE, (change) => hear(change)), []);
  const isCurrent = lastChange?.key === key && lastChange?.given === pageValue;
  return lastChange && isCurrent ? lastChange.value : pageValue;
}
