import { record, rows } from '../answers/answers';
import { namedError } from '../errors/errors';
import { type Remover, remover } from '../remover/remover';
import { post, restService } from '../rest-service/rest-service';

export interface MapPosition {
  latitude: number;
  longitude: number;
  /** In metres: it may be as far off as that. */
  accuracy: number;
}
export interface MapPlace extends Omit<MapPosition, 'accuracy'> {
  address: string;
}

/** The device doesn't tell where it is: somebody has said no, or has switched it off for everything. */
export const LOCATION_OFF_ERROR = 'LocationOffError';

/** Somebody out of doors, with their phone just out of a pocket. In milliseconds. */
const patience = 15_000;

// Bodies, not addresses, say where people are: addresses are kept in logs.
const service = restService(['tovlik.maps.remote.url', '/maps-rem'], {
  address: record(post<string, Omit<MapPosition, 'accuracy'>>()('/address'), 'address'),
  distance: record(post<number, { from: string; to: string }>()('/distance'), 'metres'),
  places: rows(post<MapPlace, { text: string }>()('/places'), 'places'),
});

/** Where the device is, and what a map knows of it. A map's words are text like any other from outside: never markup. */
export class MapsAdapter {
  /** Also where nobody has been asked yet. */
  async isLocationOn(): Promise<boolean> {
    return (await permission())?.state !== 'denied';
  }

  /** Told when it may have changed. What is switched off for the whole device shows only when somebody comes back from its settings. */
  onLocationSettingChange(listener: () => void): Remover {
    const comeBack = () => document.hidden || listener();
    let status: PermissionStatus | undefined;
    let isOver = false;
    void permission().then((found) => {
      if (isOver) return;
      status = found;
      status?.addEventListener('change', listener);
    });
    document.addEventListener('visibilitychange', comeBack);
    return remover(() => {
      isOver = true;
      status?.removeEventListener('change', listener);
      document.removeEventListener('visibilitychange', comeBack);
    });
  }

  /** Rejects with the name `LOCATION_OFF_ERROR` where the device won't tell. */
  currentPosition(timeout = patience): Promise<MapPosition> {
    return new Promise((resolve, reject) => {
      const give = ({ coords: { latitude, longitude, accuracy } }: GeolocationPosition) => resolve({ latitude, longitude, accuracy });
      const refuse = ({ code, message, PERMISSION_DENIED }: GeolocationPositionError) =>
        reject(namedError(code === PERMISSION_DENIED ? LOCATION_OFF_ERROR : 'LocationError', message));
      navigator.geolocation.getCurrentPosition(give, refuse, { enableHighAccuracy: true, timeout });
    });
  }

  addressAt({ latitude, longitude }: Omit<MapPosition, 'accuracy'>): Promise<string> {
    return service.address({}, { latitude, longitude });
  }

  /** By road. Rejects where one of the addresses is not known. */
  metresBetween(from: string, to: string): Promise<number> {
    return service.distance({}, { from, to });
  }

  /** For what somebody has begun to type; the likeliest first. */
  placesLike(text: string): Promise<MapPlace[]> {
    return service.places({}, { text });
  }
}

/** None in older browsers. */
const permission = async (): Promise<PermissionStatus | undefined> =>
  navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined);
