import type { MileageTripState, RouteStop, TripDetails, TripPoint } from '../mileage/mileage';
import type { ListAnswer, Op, ValueAnswer, WithOptional } from '../records/records';

interface OfTrip {
  MileageCalculationDataID: number;
}
interface NewPoint extends TripPoint {
  /** In miles, from the one before. */
  Distance: number;
  /** One of `mileageSources`. */
  SourceType: number;
}

/** Trips that people measure on the way, and are paid for. */
export interface MileageOperations {
  'EMPLOYEE.MILEAGECALCULATOR.GET_TRIP_STATE': Op<Record<string, never>, WithOptional<MileageTripState, 'TripState' | 'StopsAdded'>>;
  'EMPLOYEE.MILEAGECALCULATOR.START_TRIP': Op<NewPoint, ValueAnswer<number>>;
  'EMPLOYEE.MILEAGECALCULATOR.ADD_STOP': Op<OfTrip & NewPoint, { StopsAdded?: number }>;
  'EMPLOYEE.MILEAGECALCULATOR.END_TRIP': Op<OfTrip & NewPoint, ValueAnswer<boolean>>;
  /** With all that was measured. */
  'EMPLOYEE.MILEAGECALCULATOR.CANCEL_TRIP': Op<OfTrip, ValueAnswer<boolean>>;

  'EMPLOYEE.MILEAGECALCULATOR.GET_ROUTE': Op<OfTrip, ListAnswer<RouteStop>>;
  /** One with nothing left but its start is under way again. */
  'EMPLOYEE.MILEAGECALCULATOR.UPDATE_ROUTE': Op<OfTrip & { Route: RouteStop[] }, ValueAnswer<boolean>>;
  'EMPLOYEE.MILEAGECALCULATOR.GET_TRIP_DETAILS': Op<OfTrip, TripDetails>;
  'EMPLOYEE.MILEAGECALCULATOR.SAVE_TRIP_DETAILS': Op<OfTrip & TripDetails, ValueAnswer<boolean>>;
  /** Answers the id of the pay adjustment that it becomes. */
  'EMPLOYEE.MILEAGECALCULATOR.SUBMIT_TRIP': Op<OfTrip & TripDetails, ValueAnswer<number>>;
}
