import type { MileageTripState, RouteStop, TripDetails, TripPoint } from '../mileage/mileage';
import type { ListAnswer, Op, ValueAnswer, WithOptional } from '../records/records';

interface OfTrip {
  MileageCalculationDataID: number;
}
interface NewPoint extends TripPoint {
  /** The distance from the previous point, in miles. */
  Distance: number;
  SourceType: number;
}

export interface MileageOperations {
  'EMPLOYEE.MILEAGECALCULATOR.GET_TRIP_STATE': Op<
    Record<string, never>,
    WithOptional<MileageTripState, 'TripState' | 'StopsAdded'>
  >;
  'EMPLOYEE.MILEAGECALCULATOR.START_TRIP': Op<NewPoint, ValueAnswer<number>>;
  'EMPLOYEE.MILEAGECALCULATOR.ADD_STOP': Op<OfTrip & NewPoint, { StopsAdded?: number }>;
  'EMPLOYEE.MILEAGECALCULATOR.END_TRIP': Op<OfTrip & NewPoint, ValueAnswer<boolean>>;
  /** Deletes the trip and all its stops. */
  'EMPLOYEE.MILEAGECALCULATOR.CANCEL_TRIP': Op<OfTrip, ValueAnswer<boolean>>;

  'EMPLOYEE.MILEAGECALCULATOR.GET_ROUTE': Op<OfTrip, ListAnswer<RouteStop>>;
  /** If only the start is left, the trip is active again. */
  'EMPLOYEE.MILEAGECALCULATOR.UPDATE_ROUTE': Op<
    OfTrip & { Route: RouteStop[] },
    ValueAnswer<boolean>
  >;
  'EMPLOYEE.MILEAGECALCULATOR.GET_TRIP_DETAILS': Op<OfTrip, TripDetails>;
  'EMPLOYEE.MILEAGECALCULATOR.SAVE_TRIP_DETAILS': Op<OfTrip & TripDetails, ValueAnswer<boolean>>;
  /** Returns the id of the pay adjustment that is created for the trip. */
  'EMPLOYEE.MILEAGECALCULATOR.SUBMIT_TRIP': Op<OfTrip & TripDetails, ValueAnswer<number>>;
}
