import type { Company } from '@vandrel/sandbox/world';
import type {
  CheckTemplateRecord,
  ClientPayComponent,
  EarningsLayoutRecord,
  FilterGroupRecord,
  PayComponentKind,
} from '../../src/records/records';

type Row = [
  id: string,
  name: string,
  kind: PayComponentKind,
  reportCode: string,
  more?: Partial<ClientPayComponent>,
];
const hourly = (overtimeFactor: number): Partial<ClientPayComponent> => ({
  payRateTypeId: 'HOUR',
  overtimeFactor,
});

const rows: Row[] = [
  ['1001', 'Regular', 'earning', '1', hourly(1)],
  [
    '1002',
    'Overtime',
    'earning',
    '2',
    { ...hourly(1.5), calcTypeId: 'STANDARD_OR_PREMIUM_OVERTIME' },
  ],
  ['1003', 'Holiday', 'earning', '3', hourly(1)],
  ['1004', 'Paid time off', 'earning', '4', hourly(1)],
  ['1005', 'Salary', 'earning', '5'],
  ['1006', 'Bonus', 'earning', '6'],
  ['1007', 'Contract work', 'earning', '7', { payRateTypeId: 'UNIT', overtimeFactor: 1 }],
  [
    '1008',
    'Phone allowance',
    'earning',
    '8',
    { recurring: true, calcTypeId: 'FLAT_DOLLAR_AMOUNT' },
  ],
  ['1010', 'Mileage', 'earning', '10'],
  ['1011', 'Tool allowance', 'earning', '11'],
  ['1012', 'On-call pay', 'earning', '12'],
  ['1013', 'Time off paid out', 'earning', '13'],
  ['1020', 'Employer retirement match', 'otherItem', '20'],
  [
    '1031',
    'Medical plan',
    'deduction',
    '31',
    { recurring: true, calcTypeId: 'FLAT_DOLLAR_AMOUNT' },
  ],
  ['1032', 'Retirement plan', 'deduction', '32', { recurring: true, calcTypeId: 'PERCENTAGE' }],
  [
    '1033',
    'Union dues',
    'deduction',
    '33',
    { recurring: true, calcTypeId: 'FLAT_DOLLAR_AMOUNT', classificationTypeId: 'UNION_DUES' },
  ],
  [
    '1034',
    'Child support',
    'deduction',
    '34',
    { recurring: true, calcTypeId: 'FLAT_DOLLAR_AMOUNT' },
  ],
  ['1035', 'Uniform', 'deduction', '35'],
];

const componentOf = ([id, name, kind, reportCode, more]: Row): ClientPayComponent => ({
  clientPayComponentId: { entityKey: id },
  name,
  kind,
  reportCode,
  recurring: false,
  payRateTypeId: 'AMOUNT',
  calcTypeId: null,
  overtimeFactor: null,
  directDepositIndicator: false,
  ...more,
});
/** The pay components of all sample companies. */
export const payComponents: readonly ClientPayComponent[] = rows.map(componentOf);
/**
 * Returns a company's additional pay components. One company pays the minimum wages of several
 * states.
 */
export const ownPayComponents = ({ caid }: Company): ClientPayComponent[] =>
  caid === 'A10120'
    ? [
        componentOf([
          '1009',
          'Minimum wage adjustment',
          'earning',
          '9',
          { ...hourly(1), minimumWageAdjustment: true },
        ]),
      ]
    : [];
export const payComponent = (id: string) =>
  payComponents.find((one) => one.clientPayComponentId.entityKey === id);

export const regularPayId = '1001';
export const overtimePayId = '1002';
export const vacationPayId = '1004';
export const salaryId = '1005';
export const bonusId = '1006';
export const contractWorkId = '1007';
export const phoneAllowanceId = '1008';
export const mileageId = '1010';
export const medicalPlanId = '1031';
export const retirementPlanId = '1032';
export const unionDuesId = '1033';
export const childSupportId = '1034';
export const uniformId = '1035';

/** The pay components by the numbers that time cards use. */
export const componentIdByAdjustment: Readonly<Record<number, string>> = {
  1: mileageId,
  2: '1011',
  3: '1012',
  4: uniformId,
  5: bonusId,
  6: '1013',
};

/** Deductions that are taken before taxes, and before which taxes. */
export const taxesReducedBy: Record<string, 'all' | 'income'> = {
  [medicalPlanId]: 'all',
  [retirementPlanId]: 'income',
};

const layout = (
  id: string,
  name: string,
  measuresById: Record<string, string[]>,
): EarningsLayoutRecord => ({
  id,
  name,
  shared: true,
  default_rows: 1,
  owner: '',
  pay_components: Object.entries(measuresById).map(([pk, measures], index) => ({
    pk,
    audience: null,
    sequence: index,
    sequence_collection: measures.map((measure, sequence) => ({ measure, sequence })),
  })),
});

export const earningsLayouts = (): EarningsLayoutRecord[] => [
  layout('HOURLY', 'Hours', { 1001: ['HOURS', 'RATE'], 1002: ['HOURS', 'RATE'], 1006: ['AMOUNT'] }),
  layout('SALARY', 'Salaries', { 1005: ['AMOUNT'], 1006: ['AMOUNT'] }),
  layout('OTHER', 'Contract work', { 1007: ['UNITS', 'RATE'] }),
  layout('DEDUCTIONS', 'Pay and deductions', {
    1001: ['HOURS', 'RATE', 'SHIFTS', 'WCCC'],
    1002: ['HOURS', 'RATE', 'OT_FACTOR'],
    1006: ['AMOUNT'],
    1008: ['AMOUNT', 'ADDITIONAL_AMOUNT'],
    1031: ['AMOUNT', 'SHORTFALL'],
    1032: ['PERCENT', 'AMOUNT', 'ADDITIONAL_AMOUNT'],
    1035: ['AMOUNT'],
  }),
  layout('TIME_OFF', 'Hours and time off', { 1001: ['HOURS'], 1003: ['HOURS'], 1004: ['HOURS'] }),
];

export const filterGroups = (): FilterGroupRecord[] => [
  {
    id: { entityKey: 'NIGHT' },
    displayName: 'Night shift',
    criteria: [{ key: 'SHIFT', value: 'Night', displayName: 'Night' }],
  },
];

export const checkTemplates = (): CheckTemplateRecord[] => [
  { id: { entityKey: 'T1' }, name: 'Bonus check', clientPayCompIds: [bonusId] },
];
