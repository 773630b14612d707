import type { PunchType } from '../codes/codes';
import type { Op, UserId, UtcDateTime, ValueAnswer, WallClock } from '../records/records';

/** Where somebody has punched. */
export interface GeoPunchLocation {
  /** By which the next page is asked for. */
  TimeSlicePreID: number;
  FirstName?: string;
  LastName?: string;
  /** In metres: it may be as far off as that. 0 where the device did not say. */
  Accuracy?: number;
  /** Reads as the company’s clock, whether a "Z" ends it or not. */
  PunchDateTime?: UtcDateTime;
  UserID?: UserId;
  TransactionType?: PunchType;
  Latitude?: number;
  Longitude?: number;
  Address?: string;
}

export interface PlacesQuery {
  fromDate: WallClock;
  toDate: WallClock;
  /** Kinds of punches. None narrow nothing. */
  transactionTypes: readonly PunchType[];
  /** None are everybody: whoever has narrowed them down to nobody does not ask. */
  userIds: readonly UserId[];
  /** 0 for none. */
  filterId: number;
  maxPunchRecords: number;
  /** The last punch of the page before; 0 for the first page. */
  refTimeSlicePreID: number;
}

export interface PlacesOperations {
  /** The latest first. */
  'ADMIN.TIMECARD.GET_PUNCH_LOCATIONS_BY_DATE': Op<
    PlacesQuery,
    { StatusCode: number; Punches?: GeoPunchLocation[]; MoreDataExist: boolean; TotalPunches?: number }
  >;
  /** By which the outside map service knows the firm. Empty where there is none: places are then told by their addresses. */
  'ADMIN.TIMETRACK.GEOLOCATION.GET_MAP_SERVICE_KEY': Op<Record<string, never>, ValueAnswer<string>>;
}
