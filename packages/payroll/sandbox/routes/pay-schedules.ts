import { type Asked as AskedOf, area, refuse } from '@vandrel/sandbox/area';
import { change } from '@vandrel/sandbox/refusals';
import { type PayFrequency, periodsOfYear } from '../../src/pay-schedule/pay-schedule';
import { refuseWith } from '../messages';
import { payrollForms } from '../other-forms';
import { Schedules } from '../schedules';
import { contentAnswer } from './requests';

declare module '@vandrel/sandbox/world' {
  interface Books {
    /** When a new client is to pay. */
    paySchedules: Schedules;
  }
}
type Asked = AskedOf<'paySchedules'>;

/** For addresses that are sent a schedule. */
const withSchedule = (work: (asked: Asked) => unknown) => (asked: Asked) => {
  const faults = asked.book.faultsIn(asked.body ?? {});
  return faults.length > 0 ? refuseWith(faults, asked, 422) : work(asked);
};
const keep = ({ book, body }: Asked) => contentAnswer({ scheduleId: book.keep(body) });
const rulesOf = ({ appointmentRuleId }: Schedules) => (appointmentRuleId ? [{ appointmentRuleId }] : []);

const company = '/payroll-rem/payroll/:caid';

/** Payroll itself answers only companies that run it already. */
export const paySchedules = area('paySchedules', {
  for: ({ kind }, { isNew }) => isNew === true && (kind === 'admin' || kind === 'staff'),
  book: (company) => new Schedules(company),
  otherForms: payrollForms,
  routes: {
    [`GET ${company}/payschedules`]: ({ book: { schedule } }) => contentAnswer(schedule ? [schedule] : []),
    [`POST ${company}/payschedules/preview`]: withSchedule(({ book, body }) => contentAnswer(book.preview(body))),
    [`POST ${company}/payfrequencies`]: change(({ book, parameters: { frequency = '' }, language }) => {
      if (!Object.hasOwn(periodsOfYear, frequency)) return refuseWith('SCHEDULE131', { language }, 422);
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
