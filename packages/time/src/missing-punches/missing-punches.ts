import type { Day } from '@vandrel/core/day';
import { done, inLanguage, optionalRecord, record, rows } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';
import { dayIn } from '../clock/clock';
import type { MissingPunchInsight } from '../insights/insights';
import type { OrgDetails, UserId, UtcDateTime, WallClock, WithOptional, WorkDetails } from '../records/records';

/** A stretch of the day on which a punch is missing. */
export interface RecordedShift extends Partial<OrgDetails> {
  /** -1 is work; meals and breaks stand between. */
  PayTypeID: number;
  PayTypeName?: string;
  RoundedDateTimeIn?: WallClock | '';
  RoundedDateTimeOut?: WallClock | '';
  /** 0 where the punch is there. */
  MissingPunchTypeIn?: number;
  MissingPunchTypeOut?: number;
  TimeSlicePreIDIn?: number;
  TimeSlicePreIDOut?: number;
}
/** What the service expects somebody to have punched. */
export interface PredictedPunch {
  datetime?: WallClock;
  /** "work", "meal" or "break". */
  punchType?: string;
  /** "in" or "out". */
  punchInOut?: string;
  reasoning?: { header?: string; details?: string }[];
}
export interface MissingPunchDay {
  insightId: string;
  date: Day;
  dayData: {
    /** What the employee remembers, and has sent already. */
    MissingPunches?: { TransactionType?: number; TransactionLocalDateTime?: WallClock; EmployeeNote?: string }[];
    timeCard?: { TimeCardShifts: RecordedShift[]; ApplyToDate?: WallClock };
    tellrunUserId?: UserId;
  };
  clientData: { tellruntimecaid?: string };
  predictions?: PredictedPunch[];
  /** Who has sent the punches. */
  providerName?: string;
  photoUrl?: string;
}

/** As it may come. */
type AnsweredDay = WithOptional<Omit<MissingPunchDay, 'dayData'>, 'date' | 'clientData'> & {
  dayData?: Omit<MissingPunchDay['dayData'], 'timeCard'> & { timeCard?: { TimeCardShifts?: RecordedShift[]; ApplyToDate?: WallClock } };
};
export async function readMissingPunchDay(of: { caid: string; insightId: string }): Promise<MissingPunchDay> {
  const { date, clientData = {}, dayData = {}, ...day } = await MissingPunchInsightService.day(of);
  const { timeCard } = dayData;
  return {
    ...day,
    date: date ?? dayIn(timeCard?.ApplyToDate),
    clientData,
    dayData: { ...dayData, timeCard: timeCard && { ...timeCard, TimeCardShifts: timeCard.TimeCardShifts ?? [] } },
  };
}

/** As the employee sends them: a manager may still have to look at them. */
export interface EmployeeMissingPunches {
  caid: string;
  insightId: string;
  tellrunCaid: string;
  timeSlicePreId: number;
  punches: { TransactionLocalDateTime: WallClock; TransactionType: string; EmployeeNote: string }[];
}
/** As a manager enters them. */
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

/** What the service has noticed about people’s days. It keeps what is entered for them. */
export const MissingPunchInsightService = restService(
  ['tovlik.time.insights.remote.url', '/time-insights-rem'],
  {
    /** Of one worker, for those who are responsible for them. */
    ofWorker: rows(get<MissingPunchInsight>()('/companies/:caid/workers/:userId/worker-insights')),
    day: record(get<AnsweredDay>()('/companies/:caid/insights/:insightId/day-data')),
    saveEmployeeMissingTimePunch: optionalRecord(
      post<{ pendingAdminReview?: boolean }, EmployeeMissingPunches>()('/saveEmployeeMissingTimePunch'),
    ),
    saveMissingTimePunch: done(post<unknown, ManagerMissingPunches>()('/saveMissingTimePunch')),
  },
  // Why it expects a punch, and why it refuses one, is for the user to read.
  inLanguage,
);
