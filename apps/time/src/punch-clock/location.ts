import { inject } from '@vandrel/framework/injector';
import { MapsAdapter } from '@vandrel/framework/maps';
import { delay } from 'es-toolkit';

/** Punches contain the location as "latitude,longitude,accuracy". */
export const unknownCoordinates = '0,0,0';

/** The longest time to wait for the location, in milliseconds. The employee wants to start work. */
const longestWait = 10_000;

/**
 * Returns the phone's location, or `unknownCoordinates` if it isn't available. Employees can punch
 * without it.
 */
export async function readCoordinates(): Promise<string> {
  const position = inject(MapsAdapter)
    .currentPosition(longestWait)
    .catch(() => undefined);
  // The browser's own time limit doesn't include the time that the user takes to allow access.
  const found = await Promise.race([position, delay(2 * longestWait)]);
  return found ? [found.latitude, found.longitude, found.accuracy].join() : unknownCoordinates;
}
