import { record, rows } from '../answers/answers';
import { namedError } from '../errors/errors';
import { type Remover, remover } from '../remover/remover';
import { post, restService } from '../rest-service/rest-service';

export interface MapPosition {
  latitude: number;
  longitude: number;
  /** The maximum distance from the real position, in metres. */
  accuracy: number;
}
export interface MapPlace extends Omit<MapPosition, 'accuracy'> {
  address: string;
}

/**
 * The name of the error if the device doesn't share its position. The user has denied access, or
 * has turned off the location for the whole device.
 */
export const LOCATION_OFF_ERROR = 'LocationOffError';

/**
 * How long to wait for the position, in milliseconds. A phone outdoors may need some time to find
 * it.
 */
const positionTimeout = 15_000;

// Positions are sent in the request body and never in the URL, because URLs are written to logs.
const service = restService(['tovlik.maps.remote.url', '/maps-rem'], {
  address: record(post<string, Omit<MapPosition, 'accuracy'>>()('/address'), 'address'),
  distance: record(post<number, { from: string; to: string }>()('/distance'), 'metres'),
  places: rows(post<MapPlace, { text: string }>()('/places'), 'places'),
});

/**
 * Finds the position of the device, and loads addresses and distances from a map service. Show its
 * texts as plain text, never as HTML.
 */
export class MapsAdapter {
  /** Returns false if the user has denied access. Returns true if the browser hasn't asked yet. */
  async isLocationOn(): Promise<boolean> {
    return (await permission())?.state !== 'denied';
  }

  /**
   * Calls the listener when the setting may have changed. If the user changes it for the whole
   * device, the page only notices when the user comes back to it.
   */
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

  /** Rejects with an error named `LOCATION_OFF_ERROR` if the device doesn't share its position. */
  currentPosition(timeout = positionTimeout): Promise<MapPosition> {
    return new Promise((resolve, reject) => {
      const give = ({ coords: { latitude, longitude, accuracy } }: GeolocationPosition) =>
        resolve({ latitude, longitude, accuracy });
      const refuse = ({ code, message, PERMISSION_DENIED }: GeolocationPositionError) =>
        reject(
          namedError(code === PERMISSION_DENIED ? LOCATION_OFF_ERROR : 'LocationError', message),
        );
      navigator.geolocation.getCurrentPosition(give, refuse, { enableHighAccuracy: true, timeout });
    });
  }

  addressAt({ latitude, longitude }: Omit<MapPosition, 'accuracy'>): Promise<string> {
    return service.address({}, { latitude, longitude });
  }

  /** Returns the distance by road. Rejects if one of the addresses is unknown. */
  metresBetween(from: string, to: string): Promise<number> {
    return service.distance({}, { from, to });
  }

  /** Returns places that match the typed text, with the most likely one first. */
  placesLike(text: string): Promise<MapPlace[]> {
    return service.places({}, { text });
  }
}

/** Undefined in older browsers. */
const permission = async (): Promise<PermissionStatus | undefined> =>
  navigator.permissions?.query({ name: 'geolocation' }).catch(() => undefined);
