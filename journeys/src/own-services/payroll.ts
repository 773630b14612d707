import type {
  CheckRecord,
  ClientPayComponent,
  ClientPayrollData,
  PayeeRecord,
  PayPeriod,
  PayPeriodStatus,
  PayPeriodWithTotalsAnswer,
  PayrollTilePayPeriod,
  PayrollTotalsRecord,
  SaveChecksAnswer,
  SaveChecksRequest,
  SubmissionState,
  SubmitPayrollRequest,
  TotalsRecord,
} from '@vandrel/payroll/records';
import { sumBy } from 'es-toolkit';
import { Hono } from 'hono';
import { company, type Person, samplePeople } from './sample-people';
import { type SentRecord, serviceTimestamp } from './sent';

const regular: SentRecord<ClientPayComponent> = {
  clientPayComponentId: { entityKey: 1 },
  name: 'Regular',
  kind: 'earning',
  reportCode: 'R',
  payRateTypeId: 'HOUR',
  calcTypeId: 'RATE_X_HOURS',
};
const dates = {
  startDate: '2026-12-14',
  endDate: '2026-12-27',
  checkDate: '2026-12-31',
  submitDateTime: '2026-12-29T22:00:00',
};

/** The payroll service. It has one payroll, with employees who are paid by the hour. */
export function payrollService() {
  const hoursOf = new Map<number, number>();
  let submission: { submissionId: string; submittedAt: string } | undefined;

  const status = (): PayPeriodStatus =>
    submission ? 'SUBMITTED' : hoursOf.size > 0 ? 'ENTRY' : 'INITIAL';
  const payPeriod = (): SentRecord<PayPeriod> => ({
    primaryId: { entityKey: 30 },
    payPeriodStatusType: { id: status() },
    ...dates,
    checkCount: hoursOf.size,
  });
  const paid = () => samplePeople.filter(({ id }) => hoursOf.has(id));
  const hours = () => sumBy(paid(), ({ id }) => hoursOf.get(id)!);
  const amount = () => sumBy(paid(), ({ id, rate }) => hoursOf.get(id)! * rate);
  const totals = (): SentRecord<TotalsRecord> => ({
    amount: amount(),
    hours: hours(),
    checkCount: hoursOf.size,
  });
  const standing = (): SentRecord<PayPeriodWithTotalsAnswer> => ({
    payPeriod: payPeriod(),
    totals: { HOURLY: totals() },
  });

  /** Each employee has one check with one line. */
  const checkOf = ({ id, rate }: Person): SentRecord<CheckRecord> => ({
    id: { correlationId: `check-${id}`, entityKey: hoursOf.has(id) ? id : undefined },
    checkSequenceNumber: 1,
    checkType: { value: 'REGULAR' },
    checkParameters: { checkEntryMethod: 'GTON' },
    payComponents: [
      {
        id: hoursOf.has(id) ? id : undefined,
        correlationId: `line-${id}`,
        clientPayCompId: 1,
        kind: 'earning',
        name: 'Regular',
        payRateTypeId: 'HOUR',
        calcTypeId: 'RATE_X_HOURS',
        hours: hoursOf.get(id),
        rate,
      },
    ],
  });
  const payeeOf = ({ id, firstName, lastName, rate }: Person): SentRecord<PayeeRecord> => ({
    pk: id,
    workerPayType: 'HOURLY',
    worker: {
      workerID: { entityKey: id },
      demographics: { partyName: { firstName, lastName } },
      rate,
      allPayRates: { HOUR: rate },
    },
  });
  const data: SentRecord<ClientPayrollData> = {
    clientPayComponents: [regular],
    defaultClientPayComponents: [regular],
  };

  const app = new Hono();
  app.get('/payroll-rem/payperiods', (c) => c.json([payPeriod()]));
  app.get('/payroll-rem/payperiods/30', (c) => c.json(payPeriod()));
  app.get('/payroll-rem/clientpayrolldata', (c) => c.json(data));
  app.get('/payroll-rem/quickpayroll', (c) => c.json({ isAutoCheckForPayHourly: false }));
  app.get('/payroll-rem/payees/30', (c) => c.json(samplePeople.map(payeeOf)));
  app.post('/payroll-rem/payees/30/checks', async (c) => {
    const { pks } = await c.req.json();
    const asked = samplePeople.filter(({ id }) => pks.map(Number).includes(id));
    return c.json(asked.map((person) => ({ ...payeeOf(person), checks: [checkOf(person)] })));
  });
  app.post('/payroll-rem/checks/30/save', async (c) => {
    const { payees }: SaveChecksRequest = await c.req.json();
    const sent = samplePeople.filter(({ id }) => payees.some(({ pk }) => Number(pk) === id));
    for (const { pk, checks } of payees) {
      const changed = checks
        .flatMap(({ payComponents }) => payComponents)
        .find(({ changes }) => changes.hours !== undefined);
      if (changed) hoursOf.set(Number(pk), Number(changed.changes.hours ?? 0));
    }
    return c.json({
      ...standing(),
      payPeriodChecks: sent.map(checkOf),
    } satisfies SentRecord<SaveChecksAnswer>);
  });
  app.post('/payroll-rem/reviewpayroll/grouptotals/30', (c) => c.json(totals()));
  app.get('/payroll-rem/loadPayrollTotals', (c) =>
    c.json({
      checkTotals: {
        totalChecks: hoursOf.size,
        hours: [{ payComponentName: 'Regular', hours: hours() }],
        totalHours: hours(),
        totalEarnings: amount(),
      },
      payrollTotal: { earningsDecimal: amount() },
    } satisfies SentRecord<PayrollTotalsRecord>),
  );
  app.get('/payroll-rem/payrollsubmissions/30', (c) =>
    c.json({ payPeriod: payPeriod(), submission } satisfies SentRecord<SubmissionState>),
  );
  app.post('/payroll-rem/payrollsubmissions/30', async (c) => {
    const { submissionId }: SubmitPayrollRequest = await c.req.json();
    submission ??= { submissionId, submittedAt: serviceTimestamp() };
    return c.json({ payPeriod: payPeriod(), submission } satisfies SentRecord<SubmissionState>);
  });

  app.get(`/intelligentpayroll-rem/payrolltile/${company.caid}`, (c) =>
    c.json([
      {
        payPeriodId: 30,
        payPeriodStatusId: status(),
        ...dates,
      } satisfies SentRecord<PayrollTilePayPeriod>,
    ]),
  );
  return app;
}
