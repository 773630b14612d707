import { answers, withoutAnswer } from '@vandrel/framework/answers';
import type { CalendarDate } from '@vandrel/framework/calendar-date';
import { members } from '@vandrel/framework/contracts';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { companyBase } from '../client/client';
import type { CompanyLocation, Position, PositionWorker } from '../records/records';

/** Whoever shows a company’s places, or who works there, follows this. */
export const PLACES = 'vandrel.app.company.locations.changed';
const change = { changesClient: true, tells: PLACES };

export interface PlaceAddress {
  addressLine1?: string;
  addressLine2?: string;
  city?: string;
  /** "US-KY". */
  countrySubdivision?: string;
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

const places = '/:caid/locations';
const place = `${places}/:locationId` as const;

export const placeService = {
  ...restService(
    companyBase,
    {
      all: get<{ companyLocations: Place[]; hasLocations?: boolean; usesOrgs?: boolean }>()(
        `${places}?includeWorkerCount=:includeWorkerCount?`,
      ),
      /** With `skipAddressCleanse` the address is taken as it was typed. Sent again, it is the place that is there already. */
      save: post<SavedPlace, { companyLocation: PlaceDraft; skipAddressCleanse?: boolean }>()(places, change),
      change: put<SavedPlace, { companyLocation: PlaceDraft; skipAddressCleanse?: boolean }>()(place, change),
      workers: get<{ workers: PlaceWorker[] }>()(`${places}/workers`),
      /** From now on they work there. */
      move: post<{ workers: PlaceWorker[] }, { workerIds: string[] }>()(`${place}/workers`, change),

      positions: get<{ companyPositions: Position[]; hasPositions?: boolean }>()(
        '/:caid/positions?includeWorkerCount=:includeWorkerCount?',
      ),
      /** Where there is nobody it fails with the error `noWorkersFound`. */
      positionWorkers: get<{ content?: PositionWorker[] }>()('/:caid/positions/:clientPositionId/employees'),
    },
    { ...answers, read: (response) => members(answers.read!(response)) },
  ),
  ...restService(
    companyBase,
    {
      /** Refused while somebody works there. */
      remove: del()(place, change),
    },
    withoutAnswer,
  ),
};
