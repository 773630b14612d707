import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { Company } from '@vandrel/sandbox/world';
import { startCase, uniq } from 'es-toolkit';
import type {
  CheckWithholdingsRecord,
  NumberOrText,
  RegulationType,
  WithholdingRecord,
} from '../src/records/records';
import {
  atLeastZero,
  decimalOf,
  equalPartOf,
  figureToSend,
  orZero,
  percentOf,
  smaller,
  sumOf,
  zero,
} from './amounts';

/**
 * Tax brackets: the yearly income from which a rate applies. The figures are from a recent year,
 * and simpler than the real rules.
 */
type Brackets = readonly (readonly [from: number, percent: string])[];

const federalIncome: Brackets = [
  [6_000, '10'],
  [17_600, '12'],
  [53_150, '22'],
  [106_525, '24'],
  [197_950, '32'],
  [249_725, '35'],
  [615_350, '37'],
];
const socialSecurity = { percent: '6.2', upTo: 168_600 };
const medicare: Brackets = [
  [0, '1.45'],
  [200_000, '2.35'],
];
/**
 * The rate for payrolls outside the schedule, in percent. Without a pay frequency, no yearly income
 * can be estimated.
 */
const supplementalRate = '22';

interface LocalTax {
  name: string;
  regulationType?: RegulationType;
  rate?: string;
  /** A fixed amount for every check. */
  flat?: string;
}
interface StateTaxes {
  name: string;
  minimumWage: string;
  income?: Brackets;
  others: readonly { name: string; regulationType: RegulationType; rate: string }[];
  /**
   * The local taxes. The first one is that of the worker's home. The others apply only to earnings
   * that are assigned to them, unless they are fixed amounts.
   */
  locals?: readonly LocalTax[];
}
/** States without a company, in which workers sometimes work. */
export const neighbors = ['MISSOURI', 'NEW_JERSEY', 'NEW_YORK', 'OREGON'];

const states: Readonly<Record<string, StateTaxes>> = {
  OHIO: {
    name: 'Ohio',
    minimumWage: '10.45',
    income: [
      [26_050, '2.75'],
      [100_000, '3.5'],
    ],
    others: [],
    locals: [{ name: 'Columbus City Tax', rate: '2.5' }],
  },
  WASHINGTON: {
    name: 'Washington',
    minimumWage: '16.28',
    others: [
      { name: 'Washington Paid Leave', regulationType: 'DISABILITY', rate: '0.53' },
      {
        name: 'Washington Long-Term Care',
        regulationType: 'MISCELLANEOUS_PAYROLL_TAX',
        rate: '0.58',
      },
      {
        name: 'Washington Workers’ Compensation',
        regulationType: 'WORKERS_COMPENSATION',
        rate: '0.3',
      },
    ],
  },
  KENTUCKY: { name: 'Kentucky', minimumWage: '7.25', income: [[0, '4']], others: [] },
  PENNSYLVANIA: {
    name: 'Pennsylvania',
    minimumWage: '7.25',
    income: [[0, '3.07']],
    others: [],
    locals: [
      { name: 'Erie Township', rate: '0' },
      { name: 'Pittsburgh City', rate: '1' },
      { name: 'Philadelphia City', rate: '3.44' },
      { name: 'Local Services Tax', regulationType: 'LOCAL_SERVICES_TAX', flat: '1' },
    ],
  },
  COLORADO: {
    name: 'Colorado',
    minimumWage: '14.81',
    income: [[0, '4.25']],
    others: [{ name: 'Colorado Paid Leave', regulationType: 'DISABILITY', rate: '0.45' }],
    locals: [
      {
        name: 'Denver Occupational Privilege Tax',
        regulationType: 'OCCUPATIONAL_PRIVILEGE_TAX',
        flat: '2.65',
      },
    ],
  },
  MISSOURI: {
    name: 'Missouri',
    minimumWage: '13.75',
    income: [[0, '4.7']],
    others: [],
    locals: [
      { name: 'St. Louis Payroll Tax', regulationType: 'MISCELLANEOUS_PAYROLL_TAX', rate: '0.5' },
    ],
  },
  NEW_JERSEY: {
    name: 'New Jersey',
    minimumWage: '15.49',
    income: [[0, '1.4']],
    others: [],
    locals: [
      { name: 'Newark Payroll Tax', regulationType: 'MISCELLANEOUS_PAYROLL_TAX', rate: '1' },
    ],
  },
  NEW_YORK: {
    name: 'New York',
    minimumWage: '15.50',
    income: [[0, '4']],
    others: [],
    locals: [
      {
        name: 'Metropolitan Commuter Tax',
        regulationType: 'MISCELLANEOUS_PAYROLL_TAX',
        rate: '0.34',
      },
    ],
  },
  OREGON: {
    name: 'Oregon',
    minimumWage: '14.70',
    income: [[0, '4.75']],
    others: [
      {
        name: 'Oregon Statewide Transit Tax',
        regulationType: 'MISCELLANEOUS_PAYROLL_TAX',
        rate: '0.1',
      },
    ],
    locals: [
      {
        name: 'Lane Transit District Tax',
        regulationType: 'MISCELLANEOUS_PAYROLL_TAX',
        rate: '0.79',
      },
    ],
  },
};
/**
 * The usual income tax rates of all other states, in percent. States that are left out have no
 * income tax.
 */
const usualIncomeTaxRates: Readonly<Record<string, string>> = Object.fromEntries(
  (
    'ALABAMA 5, ARIZONA 2.5, ARKANSAS 3.9, CALIFORNIA 6, CONNECTICUT 5, DELAWARE 5.2, DISTRICT_OF_COLUMBIA 6.5, GEORGIA 5.39, HAWAII 7.2, ' +
    'IDAHO 5.695, ILLINOIS 4.95, INDIANA 3.05, IOWA 3.8, KANSAS 5.2, LOUISIANA 3, MAINE 6.75, MARYLAND 4.75, MASSACHUSETTS 5, ' +
    'MICHIGAN 4.25, MINNESOTA 6.8, MISSISSIPPI 4.4, MONTANA 4.7, NEBRASKA 5.2, NEW_MEXICO 4.3, NORTH_CAROLINA 4.25, NORTH_DAKOTA 1.95, ' +
    'OKLAHOMA 4.75, RHODE_ISLAND 3.75, SOUTH_CAROLINA 6, UTAH 4.55, VERMONT 3.35, VIRGINIA 5.75, WEST_VIRGINIA 4.44, WISCONSIN 4.4'
  )
    .split(', ')
    .map((row) => row.split(' ') as [string, string]),
);
const federalMinimumWage = '7.25';
/** Returns the taxes of a state. The id is, for example, "NEW_YORK". */
function taxesIn(state: string): StateTaxes {
  const rate = usualIncomeTaxRates[state];
  const name = startCase(state.toLowerCase()).replace(' Of ', ' of ');
  return (
    states[state] ?? {
      name,
      minimumWage: federalMinimumWage,
      ...(rate && { income: [[0, rate]] }),
      others: [],
    }
  );
}
/**
 * Returns the areas in which the company withholds taxes: its own states, those of its places, and
 * those where its employees may work.
 */
export function taxAreasOf(company: Company, statesOfPlaces: readonly string[]) {
  const mayWorkElsewhere = company.states.length > 1 || company.products.includes('JOB_COSTING');
  const states = uniq([
    ...company.states,
    ...statesOfPlaces,
    ...(mayWorkElsewhere ? neighbors : []),
  ]);
  return states.map((state) => {
    const { name, locals = [] } = taxesIn(state);
    return { state, name, locals: locals.map((local) => local.name) };
  });
}
export const minimumWage = (state: string) => decimalOf(taxesIn(state).minimumWage);

/** Returns the id of a tax. Its name is unique within a state. */
export const withholdingIdOf = ({
  state,
  name,
}: Pick<WithholdingRecord, 'state' | 'name'>): string => [state, name].filter(Boolean).join(' ');

const newTax = (
  values: Partial<WithholdingRecord> & Pick<WithholdingRecord, 'name' | 'regulationType'>,
): WithholdingRecord => ({
  id: withholdingIdOf({ state: null, ...values }),
  regulationName: values.name,
  state: null,
  selectedCalculationMethod: { type: 'NORMAL', rate: null },
  availableCalculationMethods: [
    { type: 'NORMAL', rate: null },
    { type: 'OVERRIDE', rate: null },
  ],
  amount: null,
  percent: null,
  additionalAmount: null,
  overrideAdditionalAmount: null,
  additionalPercent: null,
  overrideAdditionalPercent: null,
  doNotWithhold: false,
  exempt: false,
  metPeriodToDateMaximum: false,
  isSocialSecurity: values.regulationType === 'SOCIAL_SECURITY',
  isMedicare: values.regulationType === 'MEDICARE',
  nonIncomeTaxState: false,
  resident: false,
  reciprocalState: null,
  percentOfEarningsTaxed: null,
  allocation: null,
  disableAmount: false,
  taxAmount: null,
  ...values,
});

function localTax(
  { name, flat, regulationType = 'INCOME_TAX' }: LocalTax,
  state: string,
  { isHome }: { isHome: boolean },
) {
  const taxedPercent = isHome ? 100 : 0;
  return newTax({
    name,
    regulationType,
    state,
    resident: isHome,
    percentOfEarningsTaxed: flat ? null : taxedPercent,
  });
}

const stateTaxes = (
  { name, income, others }: StateTaxes,
  values: Partial<WithholdingRecord>,
): WithholdingRecord[] => [
  ...(income
    ? [newTax({ name: `${name} Income Tax`, regulationType: 'INCOME_TAX', ...values })]
    : []),
  ...others.map(({ rate: _rate, ...tax }) => newTax({ ...tax, ...values })),
];

/**
 * Returns the taxes of an employee. `otherState` is a second state in which they sometimes work.
 * Its taxes apply only to earnings that are assigned to it.
 */
export function employeeTaxesIn(homeState: string, otherState?: string): CheckWithholdingsRecord {
  const federalIncomeTax = newTax({ name: 'Federal Income Tax', regulationType: 'INCOME_TAX' });
  federalIncomeTax.availableCalculationMethods.splice(1, 0, {
    type: 'SUPPLEMENTAL',
    rate: supplementalRate,
  });
  const home = taxesIn(homeState);
  const other = otherState ? taxesIn(otherState) : undefined;
  return {
    federalWithholdings: [
      federalIncomeTax,
      newTax({ name: 'Social Security', regulationType: 'SOCIAL_SECURITY' }),
      newTax({ name: 'Medicare', regulationType: 'MEDICARE' }),
    ],
    stateWithholdings: [
      ...stateTaxes(home, {
        state: homeState,
        resident: true,
        allocation: 100,
        nonIncomeTaxState: !home.income,
      }),
      // Workers with disability insurance in their home state don't need a second one.
      ...(other
        ? stateTaxes(other, { state: otherState, allocation: 0 }).filter(
            ({ regulationType }) => regulationType !== 'DISABILITY',
          )
        : []),
    ],
    localWithholdings: [
      ...(home.locals ?? []).map((local, index) =>
        localTax(local, homeState, { isHome: index === 0 }),
      ),
      ...(other?.locals ?? [])
        .filter(({ flat }) => !flat)
        .map((local) => localTax(local, otherState!, { isHome: false })),
    ],
  };
}

/** Returns the tax on a yearly income. Each rate applies only to the part within its bracket. */
function yearlyTax(brackets: Brackets, yearlyIncome: BigDecimal): BigDecimal {
  const taxes = brackets.map(([from, percent], index) => {
    const [upTo] = brackets[index + 1] ?? [];
    const limited = upTo === undefined ? yearlyIncome : smaller(yearlyIncome, new BigDecimal(upTo));
    const incomeInBracket = atLeastZero(limited.minus(new BigDecimal(from)));
    return percentOf(incomeInBracket, percent);
  });
  return sumOf(taxes);
}

/**
 * The pay that taxes are calculated from: all wages, and those without deductions before income
 * tax.
 */
export interface TaxablePay {
  wages: BigDecimal;
  income: BigDecimal;
  /** The wages from earlier payrolls of the year. */
  yearToDate: BigDecimal;
  /** The number of pay periods in a year. Undefined for payrolls outside the schedule. */
  periodsPerYear: number | undefined;
  /** Returns the percentage of the pay that a tax applies to, if single earnings define it. */
  taxedPercentOf?(tax: WithholdingRecord): NumberOrText | undefined;
}

function usualTax(
  tax: WithholdingRecord,
  { wages, income, yearToDate, periodsPerYear }: TaxablePay,
): BigDecimal {
  const incomeTax = (brackets: Brackets) => {
    const periods = periodsPerYear ?? 1;
    const yearlyIncome = income.times(new BigDecimal(periods));
    return equalPartOf(yearlyTax(brackets, yearlyIncome), periods);
  };
  if (tax.isSocialSecurity) {
    const remainingUntilLimit = new BigDecimal(socialSecurity.upTo).minus(yearToDate);
    return percentOf(smaller(wages, atLeastZero(remainingUntilLimit)), socialSecurity.percent);
  }
  if (tax.isMedicare)
    return yearlyTax(medicare, yearToDate.plus(wages)).minus(yearlyTax(medicare, yearToDate));
  if (!tax.state)
    return periodsPerYear ? incomeTax(federalIncome) : percentOf(income, supplementalRate);
  const { income: brackets = [], locals = [], others } = taxesIn(tax.state);
  const otherTax = [...locals, ...others].find(({ name }) => name === tax.name);
  if (!otherTax) return incomeTax(brackets);
  return 'flat' in otherTax
    ? smaller(wages, decimalOf(otherTax.flat!))
    : percentOf(wages, otherTax.rate!);
}

function taxOn(tax: WithholdingRecord, taxablePay: TaxablePay): BigDecimal {
  if (tax.doNotWithhold || tax.exempt || tax.metPeriodToDateMaximum) return zero;
  const method = tax.selectedCalculationMethod;
  if (method?.type === 'OVERRIDE')
    return tax.amount === null
      ? percentOf(taxablePay.income, tax.percent ?? 0)
      : decimalOf(tax.amount);
  if (method?.type === 'SUPPLEMENTAL') return percentOf(taxablePay.income, method.rate ?? 0);
  const taxedPercent =
    taxablePay.taxedPercentOf?.(tax) ?? tax.allocation ?? tax.percentOfEarningsTaxed ?? 100;
  const additionalAmount = orZero(tax.overrideAdditionalAmount ?? tax.additionalAmount);
  const additionalPercent = tax.overrideAdditionalPercent ?? tax.additionalPercent ?? 0;
  return percentOf(usualTax(tax, taxablePay), taxedPercent)
    .plus(additionalAmount)
    .plus(percentOf(taxablePay.income, additionalPercent));
}

/** Stores the amount of each tax on it, and returns the total. */
export function withhold(taxes: CheckWithholdingsRecord, taxablePay: TaxablePay): BigDecimal {
  let total = zero;
  for (const tax of Object.values(taxes).flat()) {
    const amount = taxOn(tax, taxablePay);
    tax.taxAmount = figureToSend(amount);
    total = total.plus(amount);
  }
  return total;
}
