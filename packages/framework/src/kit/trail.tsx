import { useState } from 'react';
import { usePlace } from '../place/place';
import { goBack, trailTo } from '../way-back/way-back';
import { type KitProps, outerProps } from './kit-props';
import { BackLink } from './unified-header';

export interface QelBackLinkProps extends Omit<KitProps, 'children'> {
  /**
   * The target of the link for users who didn't come through `openAppWithTrail`, for example
   * through a bookmark. Without it, they see no link.
   */
  otherwise?: { title: string; open(): unknown };
  /**
   * Changes to the saved state of the earlier screen, by the names under which that screen has
   * saved it.
   */
  changes?: Readonly<Record<string, object>>;
  onClick?(): void;
}

/**
 * A link above the title that leads back to the earlier screen, in the state in which the user left
 * it.
 */
export function QelBackLink({ otherwise, changes, onClick, autoId, ...outer }: QelBackLinkProps) {
  const place = usePlace();
  const [trail] = useState(() => trailTo(place));
  const title = trail?.title ?? otherwise?.title;
  if (title === undefined) return null;
  const leave = () => {
    onClick?.();
    if (trail) goBack(trail, changes);
    else otherwise?.open();
  };
  return (
    <nav {...outerProps('qel-trail', outer)}>
      <BackLink text={title} autoId={autoId} onClick={leave} />
    </nav>
  );
}
