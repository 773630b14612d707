import './places.css';
import { useController } from '@vandrel/framework/controller';
import { logAndSwallow } from '@vandrel/framework/errors';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { TimeAccount } from '@vandrel/time/account';
import { observer } from 'mobx-react-lite';
import { DrawnMap, type PlacesMapProps } from './drawn-map';
import { hasMapService, isMapKeyRefused, mapService } from './map-service';
import type { Spot } from './projection';
import { StreetsMap } from './streets-map';
import type { Key } from './texts/en';

const serviceFor = (account: TimeAccount) =>
  loadOnce(async () => ({
    maps: await mapService(account).catch(logAndSwallow('There are no streets on the map.')),
  }));

/** Shows places on a street map, or on a simple drawing if there is no map service. */
export function PlacesMap<S extends Spot>({
  account,
  ...places
}: PlacesMapProps<S> & { account: TimeAccount }) {
  const text = useText<Key>();
  if (places.spots.length === 0)
    return <p className="places-none">{text('vandrel.app.time.card.places.map.none')}</p>;
  return hasMapService() ? (
    <ServedMap account={account} places={places} />
  ) : (
    <DrawnMap {...places} />
  );
}

const ServedMap = observer(function ServedMap({
  account,
  places,
}: {
  account: TimeAccount;
  places: PlacesMapProps<any>;
}) {
  const { load } = useController(() => serviceFor(account));
  return (
    <QelLoad load={load} skeleton={<div className="places-streets" />}>
      {({ maps }) =>
        maps && !isMapKeyRefused.get() ? (
          <StreetsMap maps={maps} places={places} />
        ) : (
          <DrawnMap {...places} />
        )
      }
    </QelLoad>
  );
});
