import { inject } from '@vandrel/framework/injector';
import { MapsAdapter } from '@vandrel/framework/maps';
import { delay } from 'es-toolkit';

/** "latitude,longitude,accuracy", as punches carry it. */
export const unknownCoordinates = '0,0,0';

/** How long somebody who wants to begin work waits for it, in milliseconds. */
const patience = 10_000;

/** Where the phone is; `unknownCoordinates` when it won't say: nobody loses hours for that. */
export async function readCoordinates(): Promise<string> {
  const position = inject(MapsAdapter)
    .currentPosition(patience)
    .catch(() => undefined);
  // The time that somebody takes to allow it doesn't count for the browser.
  const found = await Promise.race([position, delay(2 * patience)]);
  return found ? [found.latitude, found.longitude, found.accuracy].join() : unknownCoordinates;
}
