import { namedError } from '@vandrel/framework/errors';
import { pageVariables } from '@vandrel/framework/page';
import type { TimeAccount } from '@vandrel/time/account';
import { observable } from 'mobx';

export interface LatLng {
  lat: number;
  lng: number;
}
interface Bounds {
  extend(position: LatLng): Bounds;
}
export interface MapMarker {
  setMap(map: null): void;
  addListener(event: 'click', listener: () => void): void;
}
export interface StreetMap {
  fitBounds(bounds: Bounds, padding?: number): void;
  getZoom(): number | undefined;
  addListener(event: 'idle', listener: () => void): void;
}
/** The part of the external map service that is used here. */
export interface MapService {
  Map: new (
    element: HTMLElement,
    options: { maxZoom: number; mapTypeControl: false; streetViewControl: false },
  ) => StreetMap;
  LatLngBounds: new () => Bounds;
  Marker: new (options: {
    map: StreetMap;
    position: LatLng;
    title: string;
    label?: string;
  }) => MapMarker;
  Polyline: new (options: {
    map: StreetMap;
    path: readonly LatLng[];
    strokeWeight: number;
  }) => unknown;
}

/** In milliseconds. */
const loadTimeout = 20_000;
/** The script of the map service calls these global functions by name. */
const readyCallbackName = 'mapServiceIsReady';
const refusedKeyCallbackName = 'gm_authFailure';

function loadScript(address: string, key: string): Promise<MapService> {
  return new Promise((resolve, reject) => {
    const url = new URL(address, location.href);
    for (const [name, value] of Object.entries({
      key,
      loading: 'async',
      callback: readyCallbackName,
    }))
      url.searchParams.set(name, value);
    const script = Object.assign(document.createElement('script'), { src: url.href });
    const giveUp = () => {
      script.remove();
      reject(namedError('MapServiceError', 'The map service does not answer.'));
    };
    const timer = setTimeout(giveUp, loadTimeout);
    script.onerror = giveUp;
    pageVariables.publish({
      [readyCallbackName]: () => {
        clearTimeout(timer);
        resolve(pageVariables.get<{ maps: MapService }>('google')!.maps);
      },
      // The map service reports a refused key only when a map is drawn.
      [refusedKeyCallbackName]: () => isMapKeyRefused.set(true),
    });
    document.head.append(script);
  });
}

/**
 * True if the map service refuses the firm's key. All maps then show a message instead of streets.
 */
export const isMapKeyRefused = observable.box(false);
let loading: Promise<MapService> | undefined;

export const hasMapService = (): boolean => Boolean(import.meta.env.VITE_MAP_SERVICE);

/**
 * Loads the map service once for all maps. Undefined if the deployment has none. After an error,
 * the next map tries again.
 */
export async function mapService(
  account: TimeAccount,
  step: { transaction?: string; txid?: string } = {},
): Promise<MapService | undefined> {
  const address: string | undefined = import.meta.env.VITE_MAP_SERVICE;
  if (!address) return undefined;
  const key = await account.value('ADMIN.TIMETRACK.GEOLOCATION.GET_MAP_SERVICE_KEY', {}, step);
  if (!key) return undefined;
  loading ??= loadScript(address, key).catch((error) => {
    loading = undefined;
    throw error;
  });
  return loading;
}
