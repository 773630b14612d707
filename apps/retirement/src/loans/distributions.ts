import type { Distribution } from '../shared/account-records';
import { rels } from '../shared/codes';
import { rowIdAdder } from '../shared/identified';
import type { Participant, StatusVariant } from '../shared/records';
import { ask } from '../shared/remote';
import type { TypedColumns } from '../shared/typed-columns';
import type { Key } from './texts/en';

/** Adds an id to each row. It is the same in the list of the plan and in that of the employee. */
export const withDistributionIds = <Row extends Distribution>(rows: readonly Row[]): Row[] =>
  rows.map(
    rowIdAdder<'distributionId', Row>('distributionId', ({ type, requestDate, amount }) => [
      type,
      requestDate,
      amount,
    ]),
  );
export const loadDistributions = async (employee: Participant): Promise<Distribution[]> =>
  withDistributionIds(await ask.rows<Distribution>(employee, rels.employeeDistributions));

export const typeTexts = {
  withdrawal: 'retirement.distribution.withdrawal',
  hardship: 'retirement.distribution.hardship',
  rollover: 'retirement.distribution.rollover',
  rolloverIn: 'retirement.distribution.rolloverIn',
} as const satisfies Record<NonNullable<Distribution['type']>, Key>;

/** Returns the text for a type. It also works if the type is missing. */
export const nameKeyOf = (type: string | undefined): Key =>
  typeTexts[type as keyof typeof typeTexts] ?? 'retirement.distribution';

export const statusTexts = {
  requested: 'retirement.distributionStatus.requested',
  inReview: 'retirement.distributionStatus.inReview',
  paid: 'retirement.distributionStatus.paid',
  declined: 'retirement.distributionStatus.declined',
} as const satisfies Record<string, Key>;
const statusLooks: Readonly<Record<string, StatusVariant>> = {
  requested: 'neutral',
  inReview: 'informational',
  paid: 'affirmative',
  declined: 'danger',
};

export const distributionColumns = {
  requestDate: { text: 'retirement.distribution.requested', type: 'dateCell', sort: 'desc' },
  status: {
    text: 'retirement.distribution.status',
    type: 'statusCell',
    sort: 'asc',
    texts: statusTexts,
    looks: statusLooks,
  },
  paidDate: { text: 'retirement.distribution.paidDate', type: 'dateCell', sort: 'desc' },
  amount: { text: 'retirement.distribution.amount', type: 'currencyCell', sort: 'desc' },
} as const satisfies TypedColumns<Distribution>;
