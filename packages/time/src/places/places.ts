import type { PunchType } from '../codes/codes';
import type { Op, UserId, UtcDateTime, ValueAnswer, WallClock } from '../records/records';

export interface GeoPunchLocation {
  /** The id of the punch. It is sent to request the next page. */
  TimeSlicePreID: number;
  FirstName?: string;
  LastName?: string;
  /** In metres: the real position may be this far away. 0 if the device didn't send it. */
  Accuracy?: number;
  /** A time on the company's clock, even if it ends with "Z". */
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
  /** Kinds of punches. If empty, all kinds are returned. */
  transactionTypes: readonly PunchType[];
  /**
   * If empty, everybody is returned. So don't send the request if the user's filters match nobody.
   */
  userIds: readonly UserId[];
  /** 0 means none. */
  filterId: number;
  maxPunchRecords: number;
  /** The last punch of the previous page, or 0 for the first page. */
  refTimeSlicePreID: number;
}

export interface PlacesOperations {
  /** The latest comes first. */
  'ADMIN.TIMECARD.GET_PUNCH_LOCATIONS_BY_DATE': Op<
    PlacesQuery,
    {
      StatusCode: number;
      Punches?: GeoPunchLocation[];
      MoreDataExist: boolean;
      TotalPunches?: number;
    }
  >;
  /**
   * Returns the firm's key for the external map service. If it is empty, places are shown as
   * addresses instead of on a map.
   */
  'ADMIN.TIMETRACK.GEOLOCATION.GET_MAP_SERVICE_KEY': Op<Record<string, never>, ValueAnswer<string>>;
}
