import {
  done,
  idsAsStrings,
  mapAnswer,
  recordWithEnvelope,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import type { CalendarDate } from '@vandrel/framework/calendar-date';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { companyBase } from '../client/client';
import type { CompanyLocation, Position, PositionWorker } from '../records/records';

/** Reported when a company's places have changed, or the people who work there. */
export const PLACES_CHANGED = 'vandrel.app.company.locations.changed';
const change = { changesClient: true, tells: PLACES_CHANGED };

export interface PlaceAddress {
  addressLine1?: string;
  addressLine2?: string;
  city?: string;
  /** Such as "US-KY". */
  countrySubdivision?: string;
  /** Sent instead of `countrySubdivision`, such as "KY". */
  state?: string | { reportingCode?: string };
  postalCode?: string;
  countryCodeISO?: string;
}
export interface Place extends CompanyLocation {
  address?: PlaceAddress;
  phone?: string;
}
/** The place as it is saved. A new place has no `primaryId`. */
export type PlaceDraft = Partial<Pick<Place, 'primaryId'>> &
  Pick<Place, 'locationName' | 'address' | 'phone' | 'startDate' | 'endDate'>;

/**
 * The result of checking an address that the postal service doesn't know. It contains a corrected
 * address if there is one.
 */
export interface AddressCleanseInfo {
  /** True if there is no correction. The user can confirm the address and save it unchanged. */
  invalidAddress?: boolean;
  normalizedAddress?: PlaceAddress;
  /** What is wrong with the address. */
  messages?: { messageText: string }[];
}
export interface SavedPlace {
  companyLocation?: Place;
  /** Sent instead of the place if the address has to be confirmed first. Nothing is saved then. */
  addressCleanseInfo?: AddressCleanseInfo;
  /** Some services send it here. */
  items?: { addressCleanseInfo?: AddressCleanseInfo };
}
/** An employee with their current place. */
export interface PlaceWorker {
  workerId: string;
  name: string;
  locationId?: string;
  endDate?: CalendarDate;
}
/** Some services use these names for the same data. */
interface WorkerSummary {
  workerID: string;
  workerName: string;
}

const places = '/:caid/locations';
const place = `${places}/:locationId` as const;

export const placeService = restService(
  companyBase,
  {
    places: rows(
      get<Place>()(`${places}?includeWorkerCount=:includeWorkerCount?`),
      'companyLocations',
    ),
    /** With `skipAddressCleanse`, the address is saved unchanged. */
    save: recordWithEnvelope(
      post<SavedPlace, { companyLocation: PlaceDraft; skipAddressCleanse?: boolean }>()(
        places,
        change,
      ),
    ),
    change: recordWithEnvelope(
      put<SavedPlace, { companyLocation: PlaceDraft; skipAddressCleanse?: boolean }>()(
        place,
        change,
      ),
    ),
    remove: done(del()(place, change)),
    workers: mapAnswer(
      rows(get<PlaceWorker & WorkerSummary>()(`${places}/workers`), 'workers'),
      (workers) =>
        workers.map(({ workerID, workerName, ...worker }) => ({
          ...worker,
          workerId: worker.workerId ?? workerID,
          name: worker.name ?? workerName,
        })),
    ),
    /** Moves employees to this place. */
    move: done(post<unknown, { workerIds: string[] }>()(`${place}/workers`, change)),

    positions: rows(
      get<Position>()('/:caid/positions?includeWorkerCount=:includeWorkerCount?'),
      'companyPositions',
    ),
    /** Fails with the error code `noWorkersFoundId` if nobody has the position. */
    positionWorkers: mapAnswer(
      rows(
        get<PositionWorker & { partyItems?: PositionWorker[] }>()(
          '/:caid/positions/:clientPositionId/employees',
        ),
      ),
      (entries) => entries.flatMap((entry): PositionWorker[] => entry.partyItems ?? [entry]),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
