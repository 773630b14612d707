import type { MapPosition } from '@vandrel/framework/maps';
import { tripStates } from '@vandrel/time/codes';
import type { MileageTripState } from '@vandrel/time/mileage';

export type PointKind = 'start' | 'stop' | 'end';

/**
 * A start, stop or end that the service hasn't confirmed yet. The position is stored, because the
 * driver has moved on by the time there is a connection.
 */
export interface PendingTripPoint {
  kind: PointKind;
  position: MapPosition;
  /** The trip's id and its number of stops, before this point. */
  trip: number;
  stops: number;
}

/** Returns true if the service has saved the point. */
export function hasArrived(
  { kind, trip, stops }: PendingTripPoint,
  currentState: MileageTripState,
): boolean {
  if (kind === 'start') return currentState.TripState === tripStates.UNDER_WAY;
  if (currentState.MileageCalculationDataID !== trip) return false;
  if (kind === 'stop') return currentState.StopsAdded > stops;
  return (
    currentState.TripState === tripStates.ENDED || currentState.TripState === tripStates.SUBMITTED
  );
}
