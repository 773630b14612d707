import { daysFrom } from '@vandrel/core/day';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Person } from '@vandrel/sandbox/world';
import { orderBy } from 'es-toolkit';
import { serviceStatusCodes } from '../../src/codes/codes';
import type { GeoPunchLocation, PlacesOperations } from '../../src/places/places';
import type { Punch, TimeBook } from '../book';
import { refuseBecause, requestedRange, type TimeHandlers } from '../handlers';
import { bookForAdmin, mustBeAdministrator } from '../people/administrators';
import { filterPeople } from '../people/status-board';
import { userIdOf } from '../schedules/usual';
import { mapServiceKey } from './map-service';

const listChangedText = {
  en: 'The list has changed. Refresh it.',
  es: 'La lista ha cambiado mientras tanto. Cárguela de nuevo.',
} as const;
const mostOnPage = 500;

/**
 * The addresses of a company's units. They are all around one town, and a unit always has the same
 * one.
 */
const shops = [
  { address: '40 Main Street, Columbus, OH 43215', latitude: 39.957, longitude: -82.999 },
  { address: '1 Harbor Market, Columbus, OH 43215', latitude: 39.972, longitude: -83.011 },
  { address: '212 Finch Street, Columbus, OH 43206', latitude: 39.944, longitude: -82.972 },
  { address: '17 Station Road, Delaware, OH 43015', latitude: 40.299, longitude: -83.068 },
] as const;
/** In metres. 0 for devices that don't send it. */
const accuracies = [8, 12, 25, 0, 40, 180] as const;

/**
 * True if the employee punches with a phone. Most use a time clock, which is always at the same
 * place.
 */
const punchesWithPhone = (person: Person, { company, canSignIn }: TimeBook) =>
  company.headcount > 100
    ? userIdOf(person) % 8 === 0
    : canSignIn(person) || /driver/i.test(person.job) || userIdOf(person) % 3 === 0;

function punchLocation(person: Person, punch: Punch, book: TimeBook): GeoPunchLocation {
  const { laborLevels } = book;
  const [, location] = laborLevels.pathTo(laborLevels.unitFor(person, punch).LLDetailID);
  const { address, latitude, longitude } = shops[(location?.LLDetailID ?? 0) % shops.length]!;
  const { UserID, FirstName, LastName } = book.nameOf(person);
  // Moves each punch a little, so that no two markers are at the same position.
  const north = (punch.id % 17) - 8;
  const east = (punch.id % 23) - 11;
  return {
    TimeSlicePreID: punch.id,
    FirstName,
    LastName,
    Accuracy: accuracies[punch.id % accuracies.length]!,
    PunchDateTime: `${book.wallClock(punch.at)}Z`,
    ...sandboxOnly({
      UserID,
      TransactionType: punch.type,
      Latitude: latitude + north / 20_000,
      Longitude: longitude + east / 20_000,
      Address: address,
    }),
  };
}

export const placeHandlers: TimeHandlers<PlacesOperations> = {
  'ADMIN.TIMECARD.GET_PUNCH_LOCATIONS_BY_DATE': (params, context) => {
    const {
      fromDate,
      toDate,
      transactionTypes,
      userIds,
      filterId,
      maxPunchRecords,
      refTimeSlicePreID,
    } = params;
    const book = bookForAdmin(context);
    const days = daysFrom(...requestedRange(context, fromDate, toDate));
    const people = filterPeople(context, {
      UserSearchString: '',
      CustomFilterIDs: filterId ? [filterId] : [],
    }).filter(
      (person) =>
        punchesWithPhone(person, book) &&
        (userIds.length === 0 || userIds.includes(userIdOf(person))),
    );
    const hasRequestedType = ({ type }: Punch) =>
      transactionTypes.length === 0 || transactionTypes.includes(type);
    const punchesOf = (person: Person) =>
      days
        .flatMap((day) => book.shiftsOf(person, day))
        .flatMap(({ punches }) => punches.filter(hasRequestedType));
    const sortedPunches = orderBy(
      people.flatMap((person) => punchesOf(person).map((punch) => ({ person, punch }))),
      [({ punch }) => punch.at, ({ punch }) => punch.id],
      ['desc', 'desc'],
    );
    // The reference is the last punch of the previous page. 0 for the first page.
    const lastSeenIndex = sortedPunches.findIndex(({ punch }) => punch.id === refTimeSlicePreID);
    if (refTimeSlicePreID !== 0 && lastSeenIndex < 0) refuseBecause(context, listChangedText);
    const start = lastSeenIndex + 1;
    const end = start + Math.min(Math.max(1, maxPunchRecords), mostOnPage);
    return {
      StatusCode: serviceStatusCodes.SUCCESS,
      Punches: sortedPunches
        .slice(start, end)
        .map(({ person, punch }) => punchLocation(person, punch, book)),
      MoreDataExist: end < sortedPunches.length,
      TotalPunches: sortedPunches.length,
    };
  },
  'ADMIN.TIMETRACK.GEOLOCATION.GET_MAP_SERVICE_KEY': (_, context) => {
    mustBeAdministrator(context);
    return { value: mapServiceKey };
  },
};
