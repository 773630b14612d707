import './tile-host.css';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { useController } from '../controller/controller';
import { GlobalStateService } from '../global-state/global-state';
import { asChange, HostedComponent } from '../hosted-component/hosted-component';
import { inject } from '../injector/injector';
import { Load } from '../load/load';
import { allManifests } from '../manifests/manifests';
import { Phrase } from '../messages/phrase';
import { painted } from '../painted/painted';
import { PlaceContext, usePlace } from '../place/place';
import { FailureBoundary, ScreenFailure } from '../screens/failure-boundary';
import { Arrival } from '../screens/screen-view';
import type { PlacedTile } from '../tile/placed-tile';
import { type CustomDashboard, CustomDashboardContext, type TileProps, type TileWorker, useCustomDashboard } from '../tile/tile';
import { TileHostController } from '../tile/tile-host-controller';
import { Failure } from './failure';

export interface TileHostProps {
  /** On a dashboard that shows one person. */
  worker?: TileWorker;
  isCustomDashboard?: boolean;
  /** In place of tiles, where there are none for this user. */
  empty?: ReactNode;
}

/** The tiles that belong on this page, side by side: see `tile` of `manifests`. Each loads when it comes into view. */
export const TileHost = observer(function TileHost(props: TileHostProps) {
  const { company } = usePlace();
  const [manifests] = useState(() => new Load(manifestsAfterPaint));
  useLayoutEffect(() => {
    void manifests.run();
    return manifests.end;
  }, [manifests]);
  if (manifests.state === 'failed') return <ScreenFailure error={manifests.error} onRetry={manifests.again} />;
  if (!manifests.value) return <ZrtSkeletalLoader />;
  // Another company may have others, and nothing of the former one stays.
  return <Tiles key={company?.caid} {...props} />;
});

/** Whatever else the page says can be read before its tiles take their places. */
async function manifestsAfterPaint() {
  await painted();
  await allManifests();
  return true;
}

const Tiles = observer(function Tiles({ worker, isCustomDashboard = false, empty }: TileHostProps) {
  const { id } = usePlace();
  const host = useController(() => new TileHostController(id));
  const grid = useRef<HTMLUListElement>(null);

  useLayoutEffect(() => {
    const visible = new Set<string>();
    const observer = new IntersectionObserver((changes) => {
      for (const { target, isIntersecting } of changes) {
        visible[isIntersecting ? 'add' : 'delete'](target.getAttribute('grid-item-id')!);
      }
      host.show(visible);
    });
    for (const place of grid.current!.children) observer.observe(place);
    if (host.tiles.length === 0) host.show(visible);
    return () => observer.disconnect();
  }, [host]);

  return (
    <>
      <ul ref={grid} className="qel-tiles" hidden={host.isEmpty}>
        {host.tiles.map((tile) => (
          <TilePlace key={tile.id} tile={tile} worker={worker} isCustomDashboard={isCustomDashboard} />
        ))}
      </ul>
      {host.isEmpty && empty}
    </>
  );
});

const TilePlace = observer(function TilePlace(props: { tile: PlacedTile; worker?: TileWorker; isCustomDashboard: boolean }) {
  const { tile, worker, isCustomDashboard } = props;
  const { id, state, view, attempt, isVisible, isHosted } = tile;
  const dashboard = useMemo<CustomDashboard>(
    () => ({ isCustomDashboard, attachTileController: (_card, lifecycle) => tile.attach(lifecycle) }),
    [tile, isCustomDashboard],
  );
  const { company } = usePlace();
  const place = useMemo(() => ({ id, company }), [id, company]);
  const View = isHosted ? HostedTile : view;
  return (
    <li className="qel-tile" grid-item-id={id} hidden={state === 'off'} data-wide={tile.isWide || undefined} aria-busy={!tile.isSettled}>
      {!tile.isSettled && <ZrtSkeletalLoader />}
      {state === 'failed' && (
        <div className="qel-tile-failure">
          {tile.title && (
            <h2>
              <Phrase text={tile.title} />
            </h2>
          )}
          <Failure header="qel.core.error.notLoaded" error={tile.error} action={{ text: 'qel.core.label.retry', run: tile.retry }} />
        </div>
      )}
      {View && state !== 'waiting' && state !== 'failed' && (
        <div key={attempt} hidden={state !== 'shown'}>
          <FailureBoundary onFailure={tile.fail}>
            <CustomDashboardContext value={dashboard}>
              <PlaceContext value={place}>
                <View tileId={id} visible={isVisible} worker={worker} />
              </PlaceContext>
              <Arrival onArrival={tile.arrive} />
            </CustomDashboardContext>
          </FailureBoundary>
        </div>
      )}
    </li>
  );
});

/** A component micro-application gets the state and, where there is one, the person that the dashboard is about. */
function HostedTile({ tileId, worker }: TileProps) {
  const place = useRef<HTMLDivElement>(null);
  const dashboard = useCustomDashboard();
  useLayoutEffect(() => {
    const hosted = new HostedComponent(place.current!, tileId);
    return dashboard?.attachTileController(hosted, {
      id: tileId,
      load: () => hosted.load(asChange(inject(GlobalStateService).getState()), worker),
      unload: () => hosted.unload(),
    });
  }, [dashboard, tileId, worker]);
  return <div ref={place} />;
}
