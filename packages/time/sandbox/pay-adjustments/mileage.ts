import type { Day } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { type TripState, tripStates } from '../../src/codes/codes';
import {
  type MileageTripState,
  mostStops,
  type RouteStop,
  type TripDetails,
  type TripPoint,
} from '../../src/mileage/mileage';
import type { MileageOperations } from '../../src/operations/mileage';
import { ownPersonOf, type RequestContext, refuseBecause, type TimeHandlers } from '../handlers';
import { canChangeOwnDay } from '../settings';
import { storedPerBook } from '../stored-per-book';
import { midnightWallClock } from '../wall-clock';
import { ownAdjustmentHandlers, routesByAdjustment } from './own';

const texts = {
  gone: { en: 'This trip no longer exists.', es: 'Este viaje ya no existe.' },
  full: {
    en: 'This trip has reached its limit of stops. End it.',
    es: 'Este viaje ya tiene el máximo de paradas. Termínelo.',
  },
  short: {
    en: 'This trip has no miles. Correct its route or cancel it.',
    es: 'Este viaje no tiene millas. Corrija la ruta o cancélelo.',
  },
} as const;

interface Trip {
  id: number;
  /** The day on which the trip began. It is paid for this day, as long as the day isn't locked. */
  day: Day;
  state: TripState;
  route: RouteStop[];
  details: TripDetails;
}

const trips = storedPerBook(() => new Map<string, Trip>());
const tripsOf = ({ book }: RequestContext) => trips(book);
const { NONE, UNDER_WAY, ENDED, SUBMITTED } = tripStates;
let lastId = 0;

/** Adds whole hundredths of a mile, to avoid rounding errors. */
const milesOf = ({ route }: Trip) =>
  route.reduce((sum, { Distance }) => sum + Math.round(Distance * 100), 0) / 100;

function findTrip(
  { MileageCalculationDataID: id }: { MileageCalculationDataID: number },
  context: RequestContext,
): Trip {
  const trip = tripsOf(context).get(ownPersonOf(context).weid);
  return trip?.id === id ? trip : refuseBecause(context, texts.gone);
}
const pointOf = (
  { Address, Latitude, Longitude, Accuracy }: TripPoint,
  Distance: number,
  { book }: RequestContext,
): RouteStop => ({
  Address,
  Location: { lat: Latitude, lng: Longitude },
  Accuracy,
  Distance,
  Time: book.wallClock(book.now),
});

export const mileageHandlers: TimeHandlers<MileageOperations> = {
  'EMPLOYEE.MILEAGECALCULATOR.GET_TRIP_STATE': (_, context): MileageTripState => {
    const trip = tripsOf(context).get(ownPersonOf(context).weid);
    if (!trip) {
      const nothing = {
        StopsAdded: 0,
        StopsRemaining: mostStops,
        LastAddress: '',
        TotalDistance: 0,
      };
      return { TripState: NONE, MileageCalculationDataID: 0, ...nothing };
    }
    const StopsAdded = trip.route.length - (trip.state === UNDER_WAY ? 1 : 2);
    return {
      TripState: trip.state,
      MileageCalculationDataID: trip.id,
      StopsAdded,
      StopsRemaining: mostStops - StopsAdded,
      LastAddress: trip.route.at(-1)!.Address,
      TotalDistance: milesOf(trip),
    };
  },
  'EMPLOYEE.MILEAGECALCULATOR.START_TRIP': (point, context) => {
    const id = ++lastId;
    const details = {
      PayAdjustmentID: 0,
      Notes: '',
      LaborLevelDetailID: 0,
      JobCostingDetailID: 0,
      LaborDistributionDetailID: 0,
    };
    tripsOf(context).set(ownPersonOf(context).weid, {
      id,
      day: context.book.today,
      state: UNDER_WAY,
      route: [pointOf(point, 0, context)],
      details,
    });
    return { value: id };
  },
  'EMPLOYEE.MILEAGECALCULATOR.ADD_STOP': (point, context) => {
    const { route } = findTrip(point, context);
    if (route.length > mostStops) refuseBecause(context, texts.full);
    route.push(pointOf(point, point.Distance, context));
    return { StopsAdded: route.length - 1 };
  },
  'EMPLOYEE.MILEAGECALCULATOR.END_TRIP': (point, context) => {
    const trip = findTrip(point, context);
    trip.route.push(pointOf(point, point.Distance, context));
    trip.state = ENDED;
    return { value: true };
  },
  'EMPLOYEE.MILEAGECALCULATOR.CANCEL_TRIP': (params, context) => {
    findTrip(params, context);
    return { value: tripsOf(context).delete(ownPersonOf(context).weid) };
  },

  'EMPLOYEE.MILEAGECALCULATOR.GET_ROUTE': (params, context) => ({
    value: findTrip(params, context).route,
  }),
  'EMPLOYEE.MILEAGECALCULATOR.UPDATE_ROUTE': ({ Route, ...params }, context) => {
    const trip = findTrip(params, context);
    if (Route.length === 0) refuseBecause(context, texts.gone);
    trip.route = Route;
    if (Route.length === 1) trip.state = UNDER_WAY;
    return { value: true };
  },
  'EMPLOYEE.MILEAGECALCULATOR.GET_TRIP_DETAILS': (params, context) =>
    findTrip(params, context).details,
  'EMPLOYEE.MILEAGECALCULATOR.SAVE_TRIP_DETAILS': (
    { MileageCalculationDataID, ...details },
    context,
  ) => {
    findTrip({ MileageCalculationDataID }, context).details = details;
    return { value: true };
  },
  'EMPLOYEE.MILEAGECALCULATOR.SUBMIT_TRIP': (
    { MileageCalculationDataID, ...details },
    context,
    query,
  ) => {
    const trip = findTrip({ MileageCalculationDataID }, context);
    const miles = milesOf(trip);
    if (miles === 0) refuseBecause(context, texts.short);
    const { book } = context;
    const { PayAdjustmentID, Notes } = details;
    const booking = book.laborLevels.bookingOf(details);
    // The user can't choose a day. If the day of the trip is locked, the miles are paid for today.
    const PayAdjustmentDate = midnightWallClock(
      canChangeOwnDay(context, trip.day) ? trip.day : book.today,
    );
    const adjustment = {
      ...booking,
      PayAdjustmentID,
      Notes,
      PayAdjustmentDate,
      Unit: new BigDecimal(miles),
    };
    const answer = ownAdjustmentHandlers['EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA'](
      adjustment,
      context,
      query,
    );
    routesByAdjustment(book).set(answer.value, trip.route);
    Object.assign(trip, { state: SUBMITTED, details });
    return answer;
  },
};
