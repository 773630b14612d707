import { useState } from 'react';
import { usePlace } from '../place/place';
import { goBack, trailTo } from '../way-back/way-back';
import { type KitProps, outerProps } from './kit-props';
import { BackLink } from './unified-header';

export interface QelTrailProps extends Omit<KitProps, 'children'> {
  /** Where the way back leads for whoever has not come by `openAppWithTrail`, as by a link. Left out, nowhere. */
  otherwise?: { title: string; open(): unknown };
  /** What has changed meanwhile of what the other screen has kept, by the names under which it has. */
  changes?: Readonly<Record<string, object>>;
  onClick?(): void;
}

/** Above the title of a screen: back to the one that somebody came from, as they left it. */
export function QelTrail({ otherwise, changes, onClick, autoId, ...outer }: QelTrailProps) {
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
