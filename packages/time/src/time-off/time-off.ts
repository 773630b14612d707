import type { Seconds, UtcDateTime, WallClock } from '../records/records';

/** Stands in place of a balance that has no end. */
export const unlimitedBalance: Seconds = 2_147_483_647;

/** In full hundredths, or whatever a company shows: nobody is promised more than there is. */
export const hoursIn = (seconds: Seconds, decimals = 2): number => Math.floor((seconds * 10 ** decimals) / 3600) / 10 ** decimals;

/** What has become of a request, or of one of its days. */
export type TimeOffStatus =
  | 'Requested'
  | 'Approved'
  | 'PartiallyApproved'
  | 'Denied'
  | 'CancellationRequested'
  | 'CancellationPartiallyApproved'
  | 'CancellationApproved'
  | 'CancellationDenied';

/** What somebody may be paid for instead of taking it off. */
export interface BuyoutBalance {
  AvailableBuyoutBalance: Seconds;
  /** At the end of the year. */
  ProjectedBuyoutBalance: Seconds;
  /** For an hour. */
  EmployeePayRate: number;
}

/** One kind of time off, by the rules for one person. */
export interface TimeOffPolicyDetail {
  TimeOffPolicyID: number;
  TimeOffPolicyDetailID: number;
  PayTypeID: number;
  PayType: { PayTypeName: string };
  /** Its person may ask for days off, or to be paid for hours. */
  TORAllowed: boolean;
  AllowEEBuyout: boolean;
  /** No more can be earned before some of it is taken. */
  BalanceCapApproaching: boolean;
  EmpDashDisplayEnabled: boolean;
  /** Today's. */
  TimeOffBalance: { AvailableSecs: Seconds };
  BuyoutDetail?: BuyoutBalance;
  /** How many days before the first day off it is asked for; whoever is late is refused, or only warned. */
  MinRequiredDaysBeforeTOR: number;
  RestrictTORByMinDays: boolean;
  HideBalanceOnEmpTOR: boolean;
  /** Nothing may be asked for that leaves less than `MaxNegativeSecs` below nothing. Without that, only the service can tell. */
  DoNotAllowTORBelowMaxNegative: boolean;
  MaxNegativeSecs?: Seconds;
}

export interface TimeOffPolicyData {
  TimeOffPolicyDetails: TimeOffPolicyDetail[];
  NoOfDecimalPlacesToDisplay: number;
  /** When a day off begins, unless its person says otherwise. Only the time of day counts. */
  DefaultTimeOffStartTime: WallClock;
  DefaultTORToSecs: Seconds;
}

/** Days off, or hours to be paid for, that somebody has asked for, as the service tells them. */
export interface TimeOffRequest {
  TimeOffRequestID: number;
  PayTypeID: number;
  PayTypeName: string;
  /** Some services write it with blanks: "Cancellation Approved". */
  StatusType: string;
  IsBuyoutRequest: boolean;
  StartDateTime: WallClock;
  EndDateTime: WallClock;
  DateTimeSubmitted: UtcDateTime;
  DurationPerDaySecs: Seconds;
  EmpNotes?: string;
  /** One for each day. */
  GetTimeOffRequestDetails: {
    StartDateTime: WallClock;
    /** Left out, it is the request's. */
    DetailStatus?: string;
    MgrNotes?: string;
  }[];
}

interface DayOff {
  start: WallClock;
  status: TimeOffStatus;
  note: string | undefined;
}
/** The same, as screens show it. */
export interface ShownRequest extends Omit<TimeOffRequest, 'StatusType' | 'GetTimeOffRequestDetails'> {
  StatusType: TimeOffStatus;
  days: readonly DayOff[];
  /** Of all its days. */
  seconds: Seconds;
}

export function shownRequest({ GetTimeOffRequestDetails, ...record }: TimeOffRequest): ShownRequest {
  const statusIn = (text: string) => text.replaceAll(' ', '') as TimeOffStatus;
  const days = GetTimeOffRequestDetails.map(({ StartDateTime: start, DetailStatus, MgrNotes: note }) => ({
    start,
    status: statusIn(DetailStatus ?? record.StatusType),
    note,
  }));
  return { ...record, StatusType: statusIn(record.StatusType), days, seconds: days.length * record.DurationPerDaySecs };
}

const standing: readonly TimeOffStatus[] = ['Requested', 'Approved', 'CancellationRequested', 'CancellationDenied'];
/** The day is free, or will be once somebody has agreed. */
export const stands = ({ status }: DayOff): boolean => standing.includes(status);

export type AccrualType =
  | 'ACCRUAL'
  | 'GRANTED'
  | 'USED'
  | 'ADJUSTMENT'
  | 'ANCHORPOINT'
  | 'ROLLOVER'
  | 'ROLLOVERTRANSFEROUT'
  | 'ROLLOVERTRANSFERIN'
  | 'ACCRUALCAPREACHED'
  | 'PAUSE'
  | 'ADDEDACCRUALS';

/** One line of the ledger. */
export interface TimeOffAccrual {
  ActionType: AccrualType;
  ApplyToDateTime: WallClock;
  /** Below 0 for what has gone. */
  DurationSecs: Seconds;
  /** What there was after it. */
  AvailableSecs: Seconds;
  Notes: string;
}
