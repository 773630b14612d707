import { isDay } from '@vandrel/core/day';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { type Asked as AskedOf, area, refuse } from '@vandrel/sandbox/area';
import { change } from '@vandrel/sandbox/refusals';
import { type PayFrequency, periodsOfYear } from '../../src/pay-schedule/pay-schedule';
import { message, refuseWith } from '../messages';
import { payrollForms } from '../other-forms';
import { type ScheduleFault, Schedules } from '../schedules';
import { contentAnswer } from './requests';

declare module '@vandrel/sandbox/world' {
  interface Books {
    /** When a new client is to pay. */
    paySchedules: Schedules;
  }
}
type Asked = AskedOf<'paySchedules'>;

function refuseFor(faults: readonly ScheduleFault[], { language }: Asked): Response {
  const { format } = new Intl.DateTimeFormat(language, { dateStyle: 'long' });
  const written = (arg: string) => (isDay(arg) ? format(CalendarDate.of(arg).getDate()) : arg);
  const messages = faults.map(({ id, args = [], entityKey }) => message({ id, args: args.map(written) }, language, { entityKey }));
  return refuse(422, messages);
}
/** For addresses that are sent a schedule. */
const withSchedule = (work: (asked: Asked) => unknown) => (asked: Asked) => {
  const faults = asked.book.faultsIn(asked.body ?? {});
  return faults.length > 0 ? refuseFor(faults, asked) : work(asked);
};
const keep = ({ book, body }: Asked) => contentAnswer({ scheduleId: book.keep(body) });
const rulesOf = ({ appointmentRuleId }: Schedules) => (appointmentRuleId ? [{ appointmentRuleId }] : []);

const company = '/payroll-rem/payroll/:caid';

/** Payroll itself answers only companies that run it already. */
export const paySchedules = area('paySchedules', {
  for: ({ kind }, { isNew }) => isNew === true && (kind === 'admin' || kind === 'staff'),
  book: (company, world) => new Schedules(company, world),
  otherForms: payrollForms,
  routes: {
    [`GET ${company}/payschedules`]: ({ book: { schedule } }) => contentAnswer(schedule ? [schedule] : []),
    [`POST ${company}/payschedules/preview`]: withSchedule(({ book, body }) => contentAnswer(book.preview(body))),
    [`POST ${company}/payfrequencies`]: change(({ book, parameters: { frequency = '' }, language }) => {
      if (!Object.hasOwn(periodsOfYear, frequency)) return refuseWith({ id: 'SCHEDULE131' }, language, 422);
      book.frequency = frequency as PayFrequency;
      return contentAnswer({ payFrequencyConfiguration: { frequency } });
    }),
    [`POST ${company}/payschedules`]: change(
      withSchedule((asked) => (asked.book.frequency ? keep(asked) : refuse(409, [], 'Save the pay frequency first.'))),
    ),
    [`PATCH ${company}/payschedules/:payScheduleId`]: change(
      withSchedule((asked) => (asked.book.schedule?.scheduleId === asked.parameters['payScheduleId'] ? keep(asked) : refuse(404))),
    ),
    [`GET ${company}/appointmentrules`]: ({ book }) => contentAnswer(rulesOf(book)),
    [`POST ${company}/appointmentrules`]: change(({ book, body }) =>
      book.schedule?.scheduleId === body?.payScheduleId ? contentAnswer({ appointmentRuleId: book.keepRules() }) : refuse(404),
    ),
  },
});
