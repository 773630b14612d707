import type { MapPosition } from '@vandrel/framework/maps';
import { tripStates } from '@vandrel/time/codes';
import type { MileageTripState } from '@vandrel/time/mileage';

export type PointKind = 'start' | 'stop' | 'end';

/** Where somebody was when they set a point. It is kept until the service has it: by the time there is a connection, they have driven on. */
export interface PendingTripPoint {
  kind: PointKind;
  position: MapPosition;
  /** The trip, and its stops, before this one. */
  trip: number;
  stops: number;
}

/** The service has it. */
export function hasArrived({ kind, trip, stops }: PendingTripPoint, now: MileageTripState): boolean {
  if (kind === 'start') return now.TripState === tripStates.UNDER_WAY;
  if (now.MileageCalculationDataID !== trip) return false;
  return kind === 'stop' ? now.StopsAdded > stops : now.TripState === tripStates.ENDED || now.TripState === tripStates.SUBMITTED;
}
