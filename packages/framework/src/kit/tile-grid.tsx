import './tile-grid.css';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useMemo, useRef } from 'react';
import { useController } from '../controller/controller';
import { GlobalStateService } from '../global-state/global-state';
import { asChange, HostedComponent } from '../hosted-component/hosted-component';
import { inject } from '../injector/injector';
import { Phrase } from '../messages/phrase';
import { PlaceContext, usePlace } from '../place/place';
import { FailureBoundary } from '../screens/failure-boundary';
import { Arrival } from '../screens/screen-view';
import { useOwnText } from '../texts/texts';
import type { PlacedTile } from '../tile/placed-tile';
import {
  type CustomDashboard,
  CustomDashboardContext,
  type TilePerson,
  type TileProps,
  useCustomDashboard,
} from '../tile/tile';
import { TileHostController } from '../tile/tile-host-controller';
import { QelButton } from './button';
import type { DashboardTilesProps } from './dashboard-tiles';
import { RetryContext } from './failed-rows';
import { Failure } from './failure';

export const Tiles = observer(function Tiles({ worker, onArrange, empty }: DashboardTilesProps) {
  const text = useOwnText();
  const { id } = usePlace();
  const host = useController(() => new TileHostController(id, onArrange !== undefined));
  const { isReady, tiles } = host;
  const grid = useRef<HTMLUListElement>(null);

  useLayoutEffect(() => {
    if (!isReady) return undefined;
    const visible = new Set<string>();
    const observer = new IntersectionObserver((changes) => {
      for (const { target, isIntersecting } of changes) {
        const id = target.getAttribute('grid-item-id')!;
        if (isIntersecting) visible.add(id);
        else visible.delete(id);
      }
      host.show(visible);
    });
    for (const place of grid.current!.querySelectorAll('.qel-tile')) observer.observe(place);
    if (tiles.length === 0) host.show(visible);
    return () => observer.disconnect();
  }, [host, isReady, tiles]);

  if (!isReady) return <ZrtSkeletalLoader />;
  return (
    <>
      {onArrange && (
        <QelButton
          kind="tertiary"
          size="small"
          className="qel-tiles-arrange"
          icon="filter-slider"
          text={text('qel.core.tiles.arrange')}
          onClick={() => onArrange(host.choice)}
        />
      )}
      <ul
        ref={grid}
        className="qel-tiles"
        hidden={host.isEmpty}
        data-coming={!host.hasPlaces || undefined}
      >
        {!host.hasPlaces && (
          <li className="qel-tiles-coming">
            {tiles
              .filter((tile) => !tile.wasEmpty)
              .map((tile) => (
                <ZrtSkeletalLoader key={tile.id} data-wide={tile.isWide || undefined} />
              ))}
          </li>
        )}
        {tiles.map((tile) => (
          <TilePlace
            key={tile.id}
            tile={tile}
            worker={worker}
            isCustomDashboard={onArrange !== undefined}
          />
        ))}
      </ul>
      {host.isEmpty && empty}
    </>
  );
});

const TilePlace = observer(function TilePlace(props: {
  tile: PlacedTile;
  worker?: TilePerson;
  isCustomDashboard: boolean;
}) {
  const { tile, worker, isCustomDashboard } = props;
  const { id, state, view, attempt, isVisible, isHosted } = tile;
  const dashboard = useMemo<CustomDashboard>(
    () => ({
      isCustomDashboard,
      attachTileController: (_card, lifecycle) => tile.attach(lifecycle),
    }),
    [tile, isCustomDashboard],
  );
  const { company } = usePlace();
  const place = useMemo(() => ({ id, company }), [id, company]);
  const View = isHosted ? HostedTile : view;
  return (
    <li
      className="qel-tile"
      grid-item-id={id}
      hidden={!tile.hasPlace}
      data-wide={tile.isWide || undefined}
      aria-busy={!tile.isSettled}
    >
      {!tile.isSettled && <ZrtSkeletalLoader />}
      {state === 'failed' && (
        <div className="qel-tile-failure">
          {/* The texts are loaded together with the code, so the title isn't known before. */}
          {View && (
            <h2>
              <Phrase text={tile.title} />
            </h2>
          )}
          <Failure
            header="qel.core.error.notLoaded"
            error={tile.error}
            action={{ text: 'qel.core.label.retry', run: tile.retry }}
          />
        </div>
      )}
      {View && state !== 'waiting' && state !== 'failed' && (
        <div key={attempt} hidden={state !== 'shown'}>
          <FailureBoundary onFailure={tile.fail}>
            <CustomDashboardContext value={dashboard}>
              <PlaceContext value={place}>
                <RetryContext value={tile.retry}>
                  <View tileId={id} visible={isVisible} worker={worker} />
                </RetryContext>
              </PlaceContext>
              <Arrival onArrival={tile.markRendered} />
            </CustomDashboardContext>
          </FailureBoundary>
        </div>
      )}
    </li>
  );
});

/**
 * A tile that is a separate micro-application. It gets the global state, and the person if the
 * dashboard is about one.
 */
function HostedTile({ tileId, worker }: TileProps) {
  const element = useRef<HTMLDivElement>(null);
  const dashboard = useCustomDashboard();
  useLayoutEffect(() => {
    const hosted = new HostedComponent(element.current!, tileId);
    return dashboard?.attachTileController(hosted, {
      id: tileId,
      load: () => hosted.load(asChange(inject(GlobalStateService).getState()), worker),
      unload: () => hosted.unload(),
    });
  }, [dashboard, tileId, worker]);
  return <div ref={element} />;
}
