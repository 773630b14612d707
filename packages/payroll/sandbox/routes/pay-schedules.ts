import { type SandboxRequest as AskedOf, area, refuse } from '@vandrel/sandbox/area';
import { forClientChanges } from '@vandrel/sandbox/refusals';
import { type PayFrequency, periodsPerYear } from '../../src/pay-schedule/pay-schedule';
import { refuseWith } from '../messages';
import { reshapePayrollAnswer } from '../other-forms';
import { PayScheduleBook } from '../schedules';
import { contentAnswer } from './requests';

declare module '@vandrel/sandbox/world' {
  interface Books {
    paySchedules: PayScheduleBook;
  }
}
type AreaRequest = AskedOf<'paySchedules'>;

/** For requests that send a schedule. Invalid ones are refused. */
const withSchedule = (work: (asked: AreaRequest) => unknown) => (asked: AreaRequest) => {
  const faults = asked.book.faultsIn(asked.body ?? {});
  return faults.length > 0 ? refuseWith(faults, asked, 422) : work(asked);
};
const saveSchedule = ({ book, body }: AreaRequest) =>
  contentAnswer({ scheduleId: book.saveSchedule(body) });
const rulesOf = ({ appointmentRuleId }: PayScheduleBook) =>
  appointmentRuleId ? [{ appointmentRuleId }] : [];

const company = '/payroll-rem/payroll/:caid';

/**
 * The sample service for pay schedules of new clients. The payroll service itself is only for
 * companies that already run payroll.
 */
export const paySchedules = area('paySchedules', {
  canAsk: ({ kind }, { isNew }) => isNew === true && (kind === 'admin' || kind === 'staff'),
  book: (company) => new PayScheduleBook(company),
  reshapeAnswer: reshapePayrollAnswer,
  routes: {
    [`GET ${company}/payschedules`]: ({ book: { schedule } }) =>
      contentAnswer(schedule ? [schedule] : []),
    [`POST ${company}/payschedules/preview`]: withSchedule(({ book, body }) =>
      contentAnswer(book.preview(body)),
    ),
    [`POST ${company}/payfrequencies`]: forClientChanges(
      ({ book, parameters: { frequency = '' }, language }) => {
        if (!Object.hasOwn(periodsPerYear, frequency))
          return refuseWith('SCHEDULE131', { language }, 422);
        book.frequency = frequency as PayFrequency;
        return contentAnswer({ payFrequencyConfiguration: { frequency } });
      },
    ),
    [`POST ${company}/payschedules`]: forClientChanges(
      withSchedule((asked) =>
        asked.book.frequency
          ? saveSchedule(asked)
          : refuse(409, { reason: 'Save the pay frequency first.' }),
      ),
    ),
    [`PATCH ${company}/payschedules/:payScheduleId`]: forClientChanges(
      withSchedule((asked) =>
        asked.book.schedule?.scheduleId === asked.parameters['payScheduleId']
          ? saveSchedule(asked)
          : refuse(404),
      ),
    ),
    [`GET ${company}/appointmentrules`]: ({ book }) => contentAnswer(rulesOf(book)),
    [`POST ${company}/appointmentrules`]: forClientChanges(({ book, body }) =>
      book.schedule?.scheduleId === body?.payScheduleId
        ? contentAnswer({ appointmentRuleId: book.saveAppointmentRule() })
        : refuse(404),
    ),
  },
});
