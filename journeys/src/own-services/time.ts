import { type PunchType, punchTypes, type StatusType, statusTypes } from '@vandrel/time/codes';
import type { TimeOperations } from '@vandrel/time/operations';
import { Hono } from 'hono';
import { type SentRecord, serviceTimestamp } from './sent';

type Answers = {
  [Name in keyof TimeOperations]?: (
    asked: TimeOperations[Name]['params'],
  ) => SentRecord<TimeOperations[Name]['answer']>;
};

const { CLOCK_IN, CLOCK_OUT } = punchTypes;
const { WORKING, OUT } = statusTypes;

/** The time service. It only stores Ben's punches, as nobody else clocks in. */
export function timeService() {
  const punches: { type: PunchType; at: number }[] = [];
  const status = (): StatusType => {
    const isAtWork = punches.at(-1)?.type === CLOCK_IN;
    return isAtWork ? WORKING : OUT;
  };

  const answers: Answers = {
    'EMPLOYEE.TIMEUSER.GET_TIMEUSER': () => ({ UserID: 501, MobileWebPunchEnabled: true }),
    'EMPLOYEE.USER_PREFERENCE.GET_USER_PREFERENCE_ASSIGNMENT': () => ({
      PreferenceID: 1,
      TimeFormatType: 1,
    }),
    'EMPLOYEE.FEATUREASSIGNMENT.GET_CUSTOMER_FEATURE_ASSIGNMENTS': () => ({
      value: [{ FeatureType: 'DEFAULTTOQUONEXPERIENCE' }],
    }),
    'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_ASSIGNMENTS_FOR_DATE': () => ({ value: [] }),
    'EMPLOYEE.LABORLEVEL.GET_LABORLEVEL_HIERARCHY_FOR_DATE': () => ({ value: [] }),
    'EMPLOYEE.STATUSBOARD.GET_EMPLOYEE_STATUS': () => {
      const last = punches.at(-1);
      return {
        UserID: 501,
        FirstName: 'Ben',
        LastName: 'Okafor',
        StatusType: status(),
        TransactionUTCDateTime: last && serviceTimestamp(last.at),
      };
    },
    'EMPLOYEE.PUNCH.GET_NEXT_LOGICAL_TRANSACTION_TYPE': () => ({
      value: status() === WORKING ? CLOCK_OUT : CLOCK_IN,
    }),
    'EMPLOYEE.PUNCH.ADD_PUNCH': ({ TransactionType }) => {
      punches.push({ type: TransactionType, at: Date.now() });
      return { Value: '' };
    },
    'EMPLOYEE.TIMECARD.GET_SHIFT_TOTALS': () => ({ value: 0 }),
  };

  const app = new Hono();
  app.post('/token', (c) => c.json({ token: 'clock' }));
  app.post('/:operation', async (c) => {
    const answer = answers[c.req.param('operation') as keyof TimeOperations] as
      | ((asked: unknown) => object)
      | undefined;
    return answer ? c.json(answer(await c.req.json())) : c.notFound();
  });
  return app;
}
