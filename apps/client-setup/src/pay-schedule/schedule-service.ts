import { type Day, dayOf } from '@vandrel/core/day';
import { idsAsStrings, inLanguage, mapAnswer, record, rows } from '@vandrel/framework/answers';
import { get, patch, post, restService } from '@vandrel/framework/rest-service';
import type { PayFrequency, PaySchedule } from '@vandrel/payroll/pay-schedule';
import { mapValues, sortBy } from 'es-toolkit';

/** Whoever shows when a company pays follows this. */
export const PAY_SCHEDULE = 'vandrel.app.payroll.paySchedule.changed';
const change = { changesClient: true, tells: PAY_SCHEDULE };

export interface StoredSchedule extends PaySchedule {
  scheduleId: string;
}
/** As it will really be: `actualCheckDate` is a banking day. */
export interface PreviewedPeriod {
  startDate: Day;
  endDate: Day;
  /** When the payroll is due. */
  actualReportingDate: Day;
  actualCheckDate: Day;
  calculatedCheckDate: Day;
}

const scheduleIn = ({ scheduleDetails, ...schedule }: StoredSchedule): StoredSchedule => ({
  ...schedule,
  scheduleDetails: sortBy(scheduleDetails ?? [], ['cycleNumber']).map((cycle) => ({
    ...cycle,
    initialStartDate: dayOf(cycle.initialStartDate),
    initialCalculatedCheckDate: dayOf(cycle.initialCalculatedCheckDate),
  })),
});

const company = '/payroll/:caid';
const of = 'cltacctnbrs=:cltacctnbrs';

/** When a new client pays. Payroll itself answers only whoever runs it already. */
export const scheduleService = restService(
  ['quon.payroll.schedules.remote.url', '/payroll-rem'],
  {
    /** Ours. The company has none yet, or one. */
    schedules: mapAnswer(rows(get<StoredSchedule>()(`${company}/payschedules?${of}`)), (all) => all.map(scheduleIn)),
    /** Ours. The periods of the first year. */
    preview: mapAnswer(rows(post<PreviewedPeriod, PaySchedule>()(`${company}/payschedules/preview?${of}`)), (all) =>
      all.map((period): PreviewedPeriod => mapValues(period, (day) => dayOf(day))),
    ),
    saveFrequency: record(
      post<{ frequency: PayFrequency }>()(`${company}/payfrequencies?frequency=:frequency&${of}`, change),
      'payFrequencyConfiguration',
    ),
    /** Of a company without any: sent again it is the same one. Answers its id, as the next one does. */
    addSchedule: record(post<string, PaySchedule>()(`${company}/payschedules?${of}`, change), 'scheduleId'),
    changeSchedule: record(patch<string, PaySchedule>()(`${company}/payschedules/:payScheduleId?${of}`, change), 'scheduleId'),
    appointmentRules: rows(get<{ appointmentRuleId?: string }>()(`${company}/appointmentrules?${of}`)),
    addAppointmentRules: record(
      post<string, { payScheduleId: string }>()(`${company}/appointmentrules?${of}`, change),
      'appointmentRuleId',
    ),
  },
  { ...inLanguage, ...idsAsStrings },
);
