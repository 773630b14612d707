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

export interface DashboardTilesProps {
  /** The person that the dashboard is about, if it is about one. */
  worker?: TilePerson;
  /**
   * Called when the user wants to arrange the tiles. Only for dashboards that users can arrange
   * themselves.
   */
  onArrange?(choice: readonly TileChoice[]): void;
  empty?: ReactNode;
}

/**
 * The dashboard tiles of this page, as defined by `tile` of `manifests`. Each tile loads when it
 * comes into view.
 */
export const DashboardTiles = observer(function DashboardTiles(props: DashboardTilesProps) {
  const { company } = usePlace();
  const [grid] = useState(() => new Load(gridAfterPaint));
  useLayoutEffect(() => grid.start(), [grid]);
  if (grid.state === 'failed') return <ScreenFailure error={grid.error} onRetry={grid.reload} />;
  if (!grid.value) return <ZrtSkeletalLoader />;
  const { Tiles } = grid.value;
  // Another company can have other tiles, and no data of the earlier company may stay.
  return <Tiles key={company?.caid} {...props} />;
});

/** Loads the tiles after the first paint, so that users can read the rest of the page first. */
async function gridAfterPaint() {
  await afterPaint();
  const [grid] = await Promise.all([import('./tile-grid'), loadAllManifests()]);
  return grid;
}
