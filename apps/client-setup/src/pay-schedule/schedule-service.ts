import { type Day, dayOf } from '@vandrel/core/day';
import {
  idsAsStrings,
  mapAnswer,
  record,
  rows,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { get, patch, post, restService } from '@vandrel/framework/rest-service';
import type { PayFrequency, PaySchedule } from '@vandrel/payroll/pay-schedule';
import { mapValues, sortBy } from 'es-toolkit';

/** Sent when a pay schedule changes. Screens that show it reload. */
export const PAY_SCHEDULE = 'vandrel.app.payroll.paySchedule.changed';
const change = { changesClient: true, tells: PAY_SCHEDULE };

export interface StoredSchedule extends PaySchedule {
  scheduleId: string;
}
/** A pay period with its real dates. `actualCheckDate` is always a day on which banks are open. */
export interface PreviewedPeriod {
  startDate: Day;
  endDate: Day;
  /** The day on which the payroll is due. */
  actualReportingDate: Day;
  actualCheckDate: Day;
  calculatedCheckDate: Day;
}

const normalSchedule = ({ scheduleDetails, ...schedule }: StoredSchedule): StoredSchedule => ({
  ...schedule,
  scheduleDetails: sortBy(scheduleDetails ?? [], ['cycleNumber']).map((cycle) => ({
    ...cycle,
    initialStartDate: dayOf(cycle.initialStartDate),
    initialCalculatedCheckDate: dayOf(cycle.initialCalculatedCheckDate),
  })),
});

const company = '/payroll/:caid';
const account = 'cltacctnbrs=:cltacctnbrs';

/**
 * The service for the pay schedules of new clients. The other payroll services only answer users
 * who already run payroll.
 */
export const scheduleService = restService(
  ['quon.payroll.schedules.remote.url', '/payroll-rem'],
  {
    /** Only the sandbox has this request. The list is empty if the company has no schedule yet. */
    schedules: mapAnswer(
      rows(get<StoredSchedule>()(`${company}/payschedules?${account}`)),
      (schedules) => schedules.map(normalSchedule),
    ),
    /** Only the sandbox has this request. Returns the pay periods of the first year. */
    preview: mapAnswer(
      rows(post<PreviewedPeriod, PaySchedule>()(`${company}/payschedules/preview?${account}`)),
      (periods) => periods.map((period): PreviewedPeriod => mapValues(period, (day) => dayOf(day))),
    ),
    saveFrequency: record(
      post<{ frequency: PayFrequency }>()(
        `${company}/payfrequencies?frequency=:frequency&${account}`,
        change,
      ),
      'payFrequencyConfiguration',
    ),
    /**
     * Adds a schedule. If the company had none and the request is sent again, no second one is
     * created. Returns the id, as `changeSchedule` does.
     */
    addSchedule: record(
      post<string, PaySchedule>()(`${company}/payschedules?${account}`, change),
      'scheduleId',
    ),
    changeSchedule: record(
      patch<string, PaySchedule>()(`${company}/payschedules/:payScheduleId?${account}`, change),
      'scheduleId',
    ),
    appointmentRules: rows(
      get<{ appointmentRuleId?: string }>()(`${company}/appointmentrules?${account}`),
    ),
    addAppointmentRules: record(
      post<string, { payScheduleId: string }>()(`${company}/appointmentrules?${account}`, change),
      'appointmentRuleId',
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
