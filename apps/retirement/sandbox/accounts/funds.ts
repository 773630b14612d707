import { addDays, type Day, daysBetween, yearOf } from '@vandrel/core/day';
import type { assetClasses } from '../../src/shared/codes';
import type { PlanFund } from '../../src/shared/plan-records';
import { bankingDayOnOrBefore } from './banking-days';

type AssetClass = (typeof assetClasses)[number];

/** Something with a daily price: a fund, or the index that it is compared with. */
interface Course {
  /** The price on the first day, in cents. */
  first: number;
  begins: Day;
  /** The average growth in a year. */
  growth: number;
  /** How much the price varies around its average growth. */
  unrest: number;
}
export interface Fund extends Course {
  fundId: string;
  description: string;
  publicTickerSymbol?: string;
  assetClass: AssetClass;
  /** The yearly interest. It is paid each quarter, and invested in the fund again. */
  interest?: number;
  /** For a target-date fund: the birth year of the people who retire in its target year. */
  bornAround?: number;
  isParticipantPrimary?: boolean;
  isParticipantSecondary?: boolean;
  isPlanDefault?: boolean;
  hasNoProspectus?: true;
}

const fund = (
  [fundId, publicTickerSymbol, description, assetClass]: [
    string,
    string | undefined,
    string,
    AssetClass,
  ],
  [first, begins, growth, unrest]: [number, Day, number, number],
  more: Partial<Fund> = {},
): Fund => ({
  fundId,
  publicTickerSymbol,
  description,
  assetClass,
  first,
  begins,
  growth,
  unrest,
  ...more,
});
const retiring = (year: number, ticker: string, begins: Day, more: Partial<Fund> = {}): Fund =>
  fund(
    [`T${year}`, ticker, `Harborline Retirement ${year} Fund`, 'TARGET_DATE'],
    [
      1400 + (year - 2030) * 12,
      begins,
      0.046 + (year - 2030) * 0.0005,
      0.04 + (year - 2030) * 0.0015,
    ],
    {
      bornAround: year - 66,
      ...more,
    },
  );

export const funds: readonly Fund[] = [
  retiring(2030, 'HRTAX', '2010-05-03'),
  retiring(2040, 'HRTDX', '2010-05-03'),
  retiring(2050, 'HRTFX', '2010-05-03', { isPlanDefault: true, isParticipantPrimary: true }),
  retiring(2060, 'HRTHX', '2018-09-04'),
  retiring(2070, 'HRTKX', '2025-02-03', { hasNoProspectus: true }),
  fund(
    ['LC500', 'CWFIX', 'Clearwater 500 Index Fund', 'LARGE_CAP'],
    [3120, '2004-03-01', 0.082, 0.11],
    { isParticipantPrimary: true },
  ),
  fund(
    ['LCVAL', 'PGVLX', 'Pine Grove Large Value Fund', 'LARGE_CAP'],
    [2240, '2008-06-02', 0.064, 0.09],
  ),
  fund(
    ['MCIDX', 'CWMCX', 'Clearwater Mid Cap Index Fund', 'MID_CAP'],
    [2860, '2006-01-03', 0.071, 0.12],
  ),
  fund(
    ['SCGRO', 'OTSGX', 'Otterbein Small Growth Fund', 'SMALL_CAP'],
    [1975, '2012-10-01', 0.067, 0.17],
  ),
  fund(
    ['INTEQ', 'CWINX', 'Clearwater International Fund', 'INTERNATIONAL'],
    [1610, '2009-04-01', 0.041, 0.13],
    {
      isParticipantSecondary: true,
    },
  ),
  fund(
    ['EMRGM', 'OTEMX', 'Otterbein Emerging Markets Fund', 'INTERNATIONAL'],
    [1285, '2022-11-01', 0.036, 0.19],
  ),
  fund(
    ['BDAGG', 'CWBDX', 'Clearwater Total Bond Fund', 'BOND'],
    [1045, '2005-02-01', 0.004, 0.03],
    { interest: 0.034 },
  ),
  // Only retirement plans can buy this fund, so it has no public ticker symbol.
  fund(
    ['STBLV', undefined, 'Granite Stable Value Account', 'MONEY_MARKET'],
    [100, '2003-01-02', 0, 0],
    {
      interest: 0.026,
      isParticipantSecondary: true,
    },
  ),
];
export const fundWith = (id: string): Fund => funds.find(({ fundId }) => fundId === id)!;
export const stableFund = fundWith('STBLV');
export const fundFor = (birthYear: number): Fund =>
  funds.find(({ bornAround }) => bornAround !== undefined && birthYear < bornAround + 5) ??
  funds[3]!;

const indices: Partial<Record<AssetClass, { name: string } & Course>> = {
  LARGE_CAP: {
    name: 'Meridian 500 Index',
    first: 210_000,
    begins: '1990-01-02',
    growth: 0.083,
    unrest: 0.11,
  },
  MID_CAP: {
    name: 'Meridian Mid Cap Index',
    first: 120_000,
    begins: '1995-01-03',
    growth: 0.073,
    unrest: 0.12,
  },
  SMALL_CAP: {
    name: 'Meridian Small Cap Index',
    first: 98_000,
    begins: '1995-01-03',
    growth: 0.062,
    unrest: 0.16,
  },
  INTERNATIONAL: {
    name: 'Meridian World ex US Index',
    first: 87_000,
    begins: '1998-01-02',
    growth: 0.043,
    unrest: 0.13,
  },
  BOND: {
    name: 'Meridian US Bond Index',
    first: 54_000,
    begins: '1992-01-02',
    growth: 0.036,
    unrest: 0.03,
  },
  TARGET_DATE: {
    name: 'Meridian Balanced Index',
    first: 61_000,
    begins: '2002-01-02',
    growth: 0.057,
    unrest: 0.07,
  },
};

/** Waves that make prices rise and fall: the length of each in days, and its weight. */
const moods = [
  [1460, 0.5],
  [533, 0.3],
  [97, 0.14],
  [23, 0.06],
] as const;
const prices = new WeakMap<Course, Map<Day, number>>();
/**
 * Returns the price in cents. On a day without trading, it is the price of the last banking day.
 */
export function priceOf(course: Course, day: Day): number {
  const known = prices.get(course) ?? new Map<Day, number>();
  prices.set(course, known);
  let price = known.get(day);
  if (price === undefined) {
    const age = daysBetween(course.begins, bankingDayOnOrBefore(day));
    const mood = moods.reduce(
      (all, [length, weight]) => all + weight * Math.sin((age * 2 * Math.PI) / length),
      0,
    );
    price = Math.round(
      course.first * Math.exp((course.growth * age) / 365) * (1 + course.unrest * mood),
    );
    known.set(day, price);
  }
  return price;
}

const percent = (part: number) => Math.round(part * 10_000) / 100;
function yieldsOf(
  course: Course,
  interest: number,
  day: Day,
): NonNullable<PlanFund['performance']> {
  const since = (from: Day) => {
    const years = daysBetween(from, day) / 365.25;
    if (from < course.begins || years <= 0) return undefined;
    const grown = priceOf(course, day) / priceOf(course, from);
    // For more than one year, this is the average yield of a year.
    return percent((years > 1 ? grown ** (1 / years) : grown) - 1 + interest * Math.min(1, years));
  };
  const yearsAgo = (years: number) =>
    since(`${yearOf(day) - years}${day.slice(4).replace('02-29', '02-28')}`);
  return {
    threeMonthYield: since(addDays(day, -91)),
    yearToDateYield: since(`${yearOf(day) - 1}-12-31`),
    oneYearYield: yearsAgo(1),
    threeYearYield: yearsAgo(3),
    fiveYearYield: yearsAgo(5),
    tenYearYield: yearsAgo(10),
    lifeTimeYield: since(course.begins),
  };
}

export const performanceOf = (one: Fund, day: Day) =>
  yieldsOf(one, one.interest ?? 0, bankingDayOnOrBefore(day));
/** Returns the index that a fund is compared with. Funds with a constant price have none. */
export function benchmarkOf({ assetClass }: Fund, day: Day): PlanFund['benchmarkPerformance'] {
  const index = indices[assetClass];
  return index && { name: index.name, ...yieldsOf(index, 0, bankingDayOnOrBefore(day)) };
}
