import { done, idsAsStrings, inLanguage, mapAnswer, recordWithEnvelope, rows } from '@vandrel/framework/answers';
import type { CalendarDate } from '@vandrel/framework/calendar-date';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { companyBase } from '../client/client';
import type { CompanyLocation, Position, PositionWorker } from '../records/records';

/** Whoever shows a company’s places, or who works there, follows this. */
export const PLACES_CHANGED = 'vandrel.app.company.locations.changed';
const change = { changesClient: true, tells: PLACES_CHANGED };

export interface PlaceAddress {
  addressLine1?: string;
  addressLine2?: string;
  city?: string;
  /** "US-KY". */
  countrySubdivision?: string;
  /** Instead of it: "KY". */
  state?: string | { reportingCode?: string };
  postalCode?: string;
  countryCodeISO?: string;
}
export interface Place extends CompanyLocation {
  address?: PlaceAddress;
  phone?: string;
}
/** Without a `primaryId` it is new. */
export type PlaceDraft = Partial<Pick<Place, 'primaryId'>> & Pick<Place, 'locationName' | 'address' | 'phone' | 'startDate' | 'endDate'>;

/** What the post makes of an address that it doesn’t know as it was typed: it offers a better one, or knows none. */
export interface AddressCleanseInfo {
  /** It may be saved as it is once somebody says so. */
  invalidAddress?: boolean;
  normalizedAddress?: PlaceAddress;
  /** What is wrong with it. */
  messages?: { messageText: string }[];
}
export interface SavedPlace {
  companyLocation?: Place;
  /** There instead of the place: nothing is saved yet. */
  addressCleanseInfo?: AddressCleanseInfo;
  /** Some answers have it here. */
  items?: { addressCleanseInfo?: AddressCleanseInfo };
}
/** Somebody of the company, and where they work by now. */
export interface PlaceWorker {
  workerId: string;
  name: string;
  locationId?: string;
  endDate?: CalendarDate;
}
/** Some services call the same so. */
interface WorkerSummary {
  workerID: string;
  workerName: string;
}

const places = '/:caid/locations';
const place = `${places}/:locationId` as const;

export const placeService = restService(
  companyBase,
  {
    places: rows(get<Place>()(`${places}?includeWorkerCount=:includeWorkerCount?`), 'companyLocations'),
    /** With `skipAddressCleanse` the address is taken as it was typed. */
    save: recordWithEnvelope(post<SavedPlace, { companyLocation: PlaceDraft; skipAddressCleanse?: boolean }>()(places, change)),
    change: recordWithEnvelope(put<SavedPlace, { companyLocation: PlaceDraft; skipAddressCleanse?: boolean }>()(place, change)),
    remove: done(del()(place, change)),
    workers: mapAnswer(rows(get<PlaceWorker & WorkerSummary>()(`${places}/workers`), 'workers'), (found) =>
      found.map(({ workerID, workerName, ...one }) => ({ ...one, workerId: one.workerId ?? workerID, name: one.name ?? workerName })),
    ),
    /** From now on they work there. */
    move: done(post<unknown, { workerIds: string[] }>()(`${place}/workers`, change)),

    positions: rows(get<Position>()('/:caid/positions?includeWorkerCount=:includeWorkerCount?'), 'companyPositions'),
    /** Where there is nobody it fails with the error `noWorkersFoundId`. */
    positionWorkers: mapAnswer(
      rows(get<PositionWorker & { partyItems?: PositionWorker[] }>()('/:caid/positions/:clientPositionId/employees')),
      (found) => found.flatMap((one): PositionWorker[] => one.partyItems ?? [one]),
    ),
  },
  { ...inLanguage, ...idsAsStrings },
);
