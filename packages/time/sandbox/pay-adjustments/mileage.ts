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
import { decline, ownPersonOf, type RequestContext, type TimeHandlers } from '../handlers';
import { oncePerBook } from '../once-per-book';
import { isOpenFor } from '../settings';
import { midnight } from '../wall-clock';
import { payAdjustments, routesByAdjustment } from './own';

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

const trips = oncePerBook(() => new Map<string, Trip>());
const tripsOf = ({ book }: RequestContext) => trips(book);
const { NONE, UNDER_WAY, ENDED, SUBMITTED } = tripStates;
let lastId = 0;

/** Adds whole hundredths of a mile, to avoid rounding errors. */
const milesOf = ({ route }: Trip) =>
  route.reduce((sum, { Distance }) => sum + Math.round(Distance * 100), 0) / 100;

function find(
  { MileageCalculationDataID: id }: { MileageCalculationDataID: number },
  who: RequestContext,
): Trip {
  const trip = tripsOf(who).get(ownPersonOf(who).weid);
  return trip?.id === id ? trip : decline(who, texts.gone);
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
  'EMPLOYEE.MILEAGECALCULATOR.GET_TRIP_STATE': (_, who): MileageTripState => {
    const trip = tripsOf(who).get(ownPersonOf(who).weid);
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
  'EMPLOYEE.MILEAGECALCULATOR.START_TRIP': (point, who) => {
    const id = ++lastId;
    const details = {
      PayAdjustmentID: 0,
      Notes: '',
      LaborLevelDetailID: 0,
      JobCostingDetailID: 0,
      LaborDistributionDetailID: 0,
    };
    tripsOf(who).set(ownPersonOf(who).weid, {
      id,
      day: who.book.today,
      state: UNDER_WAY,
      route: [pointOf(point, 0, who)],
      details,
    });
    return { value: id };
  },
  'EMPLOYEE.MILEAGECALCULATOR.ADD_STOP': (point, who) => {
    const { route } = find(point, who);
    if (route.length > mostStops) decline(who, texts.full);
    route.push(pointOf(point, point.Distance, who));
    return { StopsAdded: route.length - 1 };
  },
  'EMPLOYEE.MILEAGECALCULATOR.END_TRIP': (point, who) => {
    const trip = find(point, who);
    trip.route.push(pointOf(point, point.Distance, who));
    trip.state = ENDED;
    return { value: true };
  },
  'EMPLOYEE.MILEAGECALCULATOR.CANCEL_TRIP': (asked, who) => {
    find(asked, who);
    return { value: tripsOf(who).delete(ownPersonOf(who).weid) };
  },

  'EMPLOYEE.MILEAGECALCULATOR.GET_ROUTE': (asked, who) => ({ value: find(asked, who).route }),
  'EMPLOYEE.MILEAGECALCULATOR.UPDATE_ROUTE': ({ Route, ...asked }, who) => {
    const trip = find(asked, who);
    if (Route.length === 0) decline(who, texts.gone);
    trip.route = Route;
    if (Route.length === 1) trip.state = UNDER_WAY;
    return { value: true };
  },
  'EMPLOYEE.MILEAGECALCULATOR.GET_TRIP_DETAILS': (asked, who) => find(asked, who).details,
  'EMPLOYEE.MILEAGECALCULATOR.SAVE_TRIP_DETAILS': (
    { MileageCalculationDataID, ...details },
    who,
  ) => {
    find({ MileageCalculationDataID }, who).details = details;
    return { value: true };
  },
  'EMPLOYEE.MILEAGECALCULATOR.SUBMIT_TRIP': (
    { MileageCalculationDataID, ...details },
    who,
    query,
  ) => {
    const trip = find({ MileageCalculationDataID }, who);
    const miles = milesOf(trip);
    if (miles === 0) decline(who, texts.short);
    const { book } = who;
    const { PayAdjustmentID, Notes } = details;
    const where = book.laborLevels.bookingOf(details);
    // The user can't choose a day. If the day of the trip is locked, the miles are paid for today.
    const PayAdjustmentDate = midnight(isOpenFor(who, trip.day) ? trip.day : book.today);
    const adjustment = {
      ...where,
      PayAdjustmentID,
      Notes,
      PayAdjustmentDate,
      Unit: new BigDecimal(miles),
    };
    const answer = payAdjustments['EMPLOYEE.PAYADJUSTMENTDATA.SAVE_PAY_ADJUSTMENT_DATA'](
      adjustment,
      who,
      query,
    );
    routesByAdjustment(book).set(answer.value, trip.route);
    Object.assign(trip, { state: SUBMITTED, details });
    return answer;
  },
};
