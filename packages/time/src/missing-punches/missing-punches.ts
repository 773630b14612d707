import type { Day } from '@vandrel/core/day';
import {
  done,
  optionalRecord,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';
import { dayIn } from '../clock/clock';
import type { MissingPunchInsight } from '../insights/insights';
import type {
  OrgDetails,
  UserId,
  UtcDateTime,
  WallClock,
  WithOptional,
  WorkDetails,
} from '../records/records';

/** A part of the day on which a punch is missing. */
export interface RecordedShift extends Partial<OrgDetails> {
  /** -1 means work. Meals and breaks are separate entries. */
  PayTypeID: number;
  PayTypeName?: string;
  RoundedDateTimeIn?: WallClock | '';
  RoundedDateTimeOut?: WallClock | '';
  /** 0 if the punch exists. */
  MissingPunchTypeIn?: number;
  MissingPunchTypeOut?: number;
  TimeSlicePreIDIn?: number;
  TimeSlicePreIDOut?: number;
}
/** A punch that the service suggests for the missing one. */
export interface PredictedPunch {
  datetime?: WallClock;
  punchType?: string;
  punchInOut?: string;
  reasoning?: { header?: string; details?: string }[];
}
export interface MissingPunchDay {
  insightId: string;
  date: Day;
  dayData: {
    /** The punches that the employee has already sent from memory. */
    MissingPunches?: {
      TransactionType?: number;
      TransactionLocalDateTime?: WallClock;
      EmployeeNote?: string;
    }[];
    timeCard?: { TimeCardShifts: RecordedShift[]; ApplyToDate?: WallClock };
    tellrunUserId?: UserId;
  };
  clientData: { tellruntimecaid?: string };
  predictions?: PredictedPunch[];
  /** The name of the employee who has sent the punches. */
  providerName?: string;
  photoUrl?: string;
}

/** The response of the service, in which some members may be missing. */
type AnsweredDay = WithOptional<Omit<MissingPunchDay, 'dayData'>, 'date' | 'clientData'> & {
  dayData?: Omit<MissingPunchDay['dayData'], 'timeCard'> & {
    timeCard?: { TimeCardShifts?: RecordedShift[]; ApplyToDate?: WallClock };
  };
};
export async function readMissingPunchDay(insight: {
  caid: string;
  insightId: string;
}): Promise<MissingPunchDay> {
  const answer = await MissingPunchInsightService.day(insight);
  const { date, clientData = {}, dayData = {}, ...day } = answer;
  const { timeCard } = dayData;
  return {
    ...day,
    date: date ?? dayIn(timeCard?.ApplyToDate),
    clientData,
    dayData: {
      ...dayData,
      timeCard: timeCard && { ...timeCard, TimeCardShifts: timeCard.TimeCardShifts ?? [] },
    },
  };
}

/** Missing punches that an employee sends. A manager may have to review them. */
export interface EmployeeMissingPunches {
  caid: string;
  insightId: string;
  tellrunCaid: string;
  timeSlicePreId: number;
  punches: { TransactionLocalDateTime: WallClock; TransactionType: string; EmployeeNote: string }[];
}
export interface ManagerMissingPunches {
  caid: string;
  insightId: string;
  qelssouserguid: string;
  tellrunCaid: string;
  userId: UserId;
  applyToDate: UtcDateTime | WallClock | '';
  punches: (WorkDetails & {
    PunchSource: 0;
    TransactionLocalDateTime: WallClock;
    TransactionType: number;
    MgrNote: string;
    EmployeeNote?: string;
    IsSwipeAndGo: false;
    LocationCoordinates: '';
  })[];
}

/** Detects missing punches, and saves the ones that users enter for them. */
export const MissingPunchInsightService = restService(
  ['tovlik.time.insights.remote.url', '/time-insights-rem'],
  {
    ofWorker: rows(get<MissingPunchInsight>()('/companies/:caid/workers/:userId/worker-insights')),
    day: record(get<AnsweredDay>()('/companies/:caid/insights/:insightId/day-data')),
    saveEmployeeMissingTimePunch: optionalRecord(
      post<{ pendingAdminReview?: boolean }, EmployeeMissingPunches>()(
        '/saveEmployeeMissingTimePunch',
      ),
    ),
    saveMissingTimePunch: done(post<unknown, ManagerMissingPunches>()('/saveMissingTimePunch')),
  },
  // The service's reasons are shown to the user, so they must be in the user's language.
  textsInUserLanguage,
);
