import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect, useState } from 'react';
import { afterPaint } from '../after-paint/after-paint';
import type { TileChoice } from '../arrangement/arrangement';
import { Load } from '../load/load';
import { loadAllManifests } from '../manifests/manifests';
import { usePlace } from '../place/place';
import { ScreenFailure } from '../screens/failure-boundary';
import type { TilePerson } from '../tile/tile';

export interface TileHostProps {
  /** On a dashboard that shows one person. */
  worker?: TilePerson;
  /** For a dashboard that users arrange for themselves: they want to. */
  onArrange?(choice: readonly TileChoice[]): void;
  /** In place of tiles, where there are none for this user. */
  empty?: ReactNode;
}

/** The tiles that belong on this page, side by side: see `tile` of `manifests`. Each loads when it comes into view. */
export const TileHost = observer(function TileHost(props: TileHostProps) {
  const { company } = usePlace();
  const [grid] = useState(() => new Load(gridAfterPaint));
  useLayoutEffect(() => grid.start(), [grid]);
  if (grid.state === 'failed') return <ScreenFailure error={grid.error} onRetry={grid.again} />;
  if (!grid.value) return <ZrtSkeletalLoader />;
  const { Tiles } = grid.value;
  // Another company may have others, and nothing of the former one stays.
  return <Tiles key={company?.caid} {...props} />;
});

/** Whatever else the page says can be read before its tiles take their places. */
async function gridAfterPaint() {
  await afterPaint();
  const [grid] = await Promise.all([import('./tile-grid'), loadAllManifests()]);
  return grid;
}
