import { BigDecimal } from '@vandrel/framework/big-decimal';
import { CalendarDate } from '@vandrel/framework/calendar-date';
import { BaseDTO, contract } from '@vandrel/framework/contracts';
import type { InsightWorker } from '@vandrel/payroll/records';

export interface RateEntry {
  targetPayType: NonNullable<InsightWorker['payType']>;
  /** As typed into the form, for example "1500.00". */
  amount: string;
  payRateTypeId?: string;
  payFrequencyId?: string;
  lastRaiseDate?: { year: number; month: number; date: number };
}
export interface ChangeRequestKey {
  cltAcctNbr: string;
  changeRequestId: string;
  weid: string;
  ssoCaid: string;
}

const weekly = '1009913';
const defaultRateType = '1001';
const timePeriods: Record<RateEntry['targetPayType'], string> = {
  HOURLY: 'HOUR',
  SALARY: 'PAY_PERIOD',
};

const dto = 'com.vandrel.qel.common.party.dto';

/**
 * Creates a record as the service expects it: with all fields in their order, empty ones too. The
 * fields in `changedFields` are marked as changed.
 */
function record<const F extends string>(
  ns: string,
  fields: readonly F[],
  changedFields: readonly F[] = [],
) {
  const Record = contract<{ [name in F]?: unknown }>(ns, BaseDTO, fields);
  return (values: { [name in F]?: unknown }): BaseDTO => {
    const created = new Record(...fields.map((name) => values[name] ?? null));
    for (const name of changedFields) created.getAttribute(name)!.changed = true;
    return created;
  };
}

const SplitRate = record(
  `${dto}.SplitRate`,
  [
    'primaryId',
    'payPeriodId',
    'applyDate',
    'payPeriodStartDate',
    'payPeriodEndDate',
    'payPeriodCheckDate',
    'payPeriodStatus',
    'validateSplitRate',
    'validateSamePayPeriodSplit',
    'oldRate',
    'newRate',
    'oldHour',
    'newHour',
    'oldAmount',
    'newAmount',
    'oldCalculatedRate',
    'newCalculatedRate',
    'oldSalary',
    'newSalary',
  ],
  ['validateSplitRate'],
);

const StandardPay = record(`${dto}.CalculatedStandardPay`, [
  'standardPayPeriodHours',
  'standardOvertimeHours',
  'payFrequency',
  'eligibleForBenefits',
  'benefitsPayFrequency',
  'eligibleForBenefitsDate',
  'lastSavedEligibleForBenefitsDate',
  'payRateType',
  'ratePerUnit',
  'ratePerDay',
  'ratePerHour',
  'ratePerPayPeriod',
  'ratePerYear',
  'ratePerHourForAllRates',
]);

const PayRate = record(
  `${dto}.PayRate`,
  [
    'isDefault',
    'payRateType',
    'organizationId',
    'timePeriodType',
    'amount',
    'description',
    'shift',
    'lastRaiseDate',
    'splitRate',
    'nextRaiseDate',
    'nextReviewDate',
    'standardPay',
    'rateStdHours',
    'rateStdOTHours',
    'useRateStandardHoursIndicator',
    'projectedNextRaiseDate',
  ],
  ['timePeriodType', 'amount', 'splitRate'],
);

const typeOf = ({ payRateTypeId = defaultRateType }: RateEntry) => ({
  ns: 'com.vandrel.type.PayRateType',
  id: payRateTypeId,
});

export const standardPayOf = (entry: RateEntry) =>
  StandardPay({
    standardPayPeriodHours: BigDecimal.ZERO,
    standardOvertimeHours: BigDecimal.ZERO,
    payFrequency: { ns: 'com.vandrel.type.PayrollFrequency', id: entry.payFrequencyId ?? weekly },
    payRateType: typeOf(entry),
  });

export const payRateOf = (entry: RateEntry) =>
  PayRate({
    isDefault: true,
    payRateType: typeOf(entry),
    timePeriodType: { ns: 'com.vandrel.type.TimePeriodType', id: timePeriods[entry.targetPayType] },
    amount: new BigDecimal(entry.amount),
    lastRaiseDate:
      entry.lastRaiseDate &&
      new CalendarDate(
        entry.lastRaiseDate.year,
        entry.lastRaiseDate.month,
        entry.lastRaiseDate.date,
      ),
    splitRate: SplitRate({ validateSplitRate: true }),
    standardPay: standardPayOf(entry),
  });

/** All fields are marked as changed, as the service may ignore the others. */
const rateRequestFields = ['ssoCaid', 'weid', 'payRate'] as const;
const RateRequest = record(`${dto}.SavePayRateRequest`, rateRequestFields, rateRequestFields);
export const PayRateRequest = (ssoCaid: string, weid: string, entry: RateEntry) =>
  RateRequest({ ssoCaid, weid, payRate: payRateOf(entry) });

const changeRequestFields = ['clientAcctNum', 'changeRequestId', 'weid', 'ssoCaid'] as const;
const DirectDepositRequest = record(
  'com.vandrel.party.dto.ApproveDirectDepositRequest',
  changeRequestFields,
  changeRequestFields,
);
export const ApproveDirectDepositRequest = ({ cltAcctNbr, ...key }: ChangeRequestKey) =>
  DirectDepositRequest({ clientAcctNum: cltAcctNbr, ...key });
