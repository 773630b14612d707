import { addDays, type Day, daysBetween, yearOf } from '@vandrel/core/day';
import type { assetClasses } from '../../src/shared/codes';
import type { PlanFund } from '../../src/shared/plan-records';
import { bankingDayOnOrBefore } from './banking-days';

type AssetClass = (typeof assetClasses)[number];

/** Something with a daily price: a fund, or the index that it is compared with. */
interface PriceHistory {
  /** The price on the first day, in cents. */
  firstPrice: number;
  firstDay: Day;
  /** The average growth in a year. */
  growth: number;
  /** How much the price varies around its average growth. */
  volatility: number;
}
export interface Fund extends PriceHistory {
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

/** Returns the fund for people who retire around that year. Later funds grow and vary more. */
const targetDateFund = (
  year: number,
  publicTickerSymbol: string,
  firstDay: Day,
  more: Partial<Fund> = {},
): Fund => {
  const yearsFrom2030 = year - 2030;
  return {
    fundId: `T${year}`,
    publicTickerSymbol,
    description: `Harborline Retirement ${year} Fund`,
    assetClass: 'TARGET_DATE',
    firstPrice: 1400 + yearsFrom2030 * 12,
    firstDay,
    growth: 0.046 + yearsFrom2030 * 0.0005,
    volatility: 0.04 + yearsFrom2030 * 0.0015,
    bornAround: year - 66,
    ...more,
  };
};

export const funds: readonly Fund[] = [
  targetDateFund(2030, 'HRTAX', '2010-05-03'),
  targetDateFund(2040, 'HRTDX', '2010-05-03'),
  targetDateFund(2050, 'HRTFX', '2010-05-03', { isPlanDefault: true, isParticipantPrimary: true }),
  targetDateFund(2060, 'HRTHX', '2018-09-04'),
  targetDateFund(2070, 'HRTKX', '2025-02-03', { hasNoProspectus: true }),
  {
    fundId: 'LC500',
    publicTickerSymbol: 'CWFIX',
    description: 'Clearwater 500 Index Fund',
    assetClass: 'LARGE_CAP',
    firstPrice: 3120,
    firstDay: '2004-03-01',
    growth: 0.082,
    volatility: 0.11,
    isParticipantPrimary: true,
  },
  {
    fundId: 'LCVAL',
    publicTickerSymbol: 'PGVLX',
    description: 'Pine Grove Large Value Fund',
    assetClass: 'LARGE_CAP',
    firstPrice: 2240,
    firstDay: '2008-06-02',
    growth: 0.064,
    volatility: 0.09,
  },
  {
    fundId: 'MCIDX',
    publicTickerSymbol: 'CWMCX',
    description: 'Clearwater Mid Cap Index Fund',
    assetClass: 'MID_CAP',
    firstPrice: 2860,
    firstDay: '2006-01-03',
    growth: 0.071,
    volatility: 0.12,
  },
  {
    fundId: 'SCGRO',
    publicTickerSymbol: 'OTSGX',
    description: 'Otterbein Small Growth Fund',
    assetClass: 'SMALL_CAP',
    firstPrice: 1975,
    firstDay: '2012-10-01',
    growth: 0.067,
    volatility: 0.17,
  },
  {
    fundId: 'INTEQ',
    publicTickerSymbol: 'CWINX',
    description: 'Clearwater International Fund',
    assetClass: 'INTERNATIONAL',
    firstPrice: 1610,
    firstDay: '2009-04-01',
    growth: 0.041,
    volatility: 0.13,
    isParticipantSecondary: true,
  },
  {
    fundId: 'EMRGM',
    publicTickerSymbol: 'OTEMX',
    description: 'Otterbein Emerging Markets Fund',
    assetClass: 'INTERNATIONAL',
    firstPrice: 1285,
    firstDay: '2022-11-01',
    growth: 0.036,
    volatility: 0.19,
  },
  {
    fundId: 'BDAGG',
    publicTickerSymbol: 'CWBDX',
    description: 'Clearwater Total Bond Fund',
    assetClass: 'BOND',
    firstPrice: 1045,
    firstDay: '2005-02-01',
    growth: 0.004,
    volatility: 0.03,
    interest: 0.034,
  },
  // Only retirement plans can buy this fund, so it has no public ticker symbol.
  {
    fundId: 'STBLV',
    publicTickerSymbol: undefined,
    description: 'Granite Stable Value Account',
    assetClass: 'MONEY_MARKET',
    firstPrice: 100,
    firstDay: '2003-01-02',
    growth: 0,
    volatility: 0,
    interest: 0.026,
    isParticipantSecondary: true,
  },
];
export const fundWith = (id: string): Fund => funds.find(({ fundId }) => fundId === id)!;
export const stableFund = fundWith('STBLV');
export const fundFor = (birthYear: number): Fund =>
  funds.find(({ bornAround }) => bornAround !== undefined && birthYear < bornAround + 5) ??
  funds[3]!;

const indices: Partial<Record<AssetClass, { name: string } & PriceHistory>> = {
  LARGE_CAP: {
    name: 'Meridian 500 Index',
    firstPrice: 210_000,
    firstDay: '1990-01-02',
    growth: 0.083,
    volatility: 0.11,
  },
  MID_CAP: {
    name: 'Meridian Mid Cap Index',
    firstPrice: 120_000,
    firstDay: '1995-01-03',
    growth: 0.073,
    volatility: 0.12,
  },
  SMALL_CAP: {
    name: 'Meridian Small Cap Index',
    firstPrice: 98_000,
    firstDay: '1995-01-03',
    growth: 0.062,
    volatility: 0.16,
  },
  INTERNATIONAL: {
    name: 'Meridian World ex US Index',
    firstPrice: 87_000,
    firstDay: '1998-01-02',
    growth: 0.043,
    volatility: 0.13,
  },
  BOND: {
    name: 'Meridian US Bond Index',
    firstPrice: 54_000,
    firstDay: '1992-01-02',
    growth: 0.036,
    volatility: 0.03,
  },
  TARGET_DATE: {
    name: 'Meridian Balanced Index',
    firstPrice: 61_000,
    firstDay: '2002-01-02',
    growth: 0.057,
    volatility: 0.07,
  },
};

/** Waves that make prices rise and fall: the length of each in days, and its weight. */
const waves = [
  [1460, 0.5],
  [533, 0.3],
  [97, 0.14],
  [23, 0.06],
] as const;
const prices = new WeakMap<PriceHistory, Map<Day, number>>();
/**
 * Returns the price in cents. On a day without trading, it is the price of the last banking day.
 */
export function priceOf(history: PriceHistory, day: Day): number {
  const knownPrices = prices.get(history) ?? new Map<Day, number>();
  prices.set(history, knownPrices);
  let price = knownPrices.get(day);
  if (price === undefined) {
    const age = daysBetween(history.firstDay, bankingDayOnOrBefore(day));
    const wave = waves.reduce(
      (all, [length, weight]) => all + weight * Math.sin((age * 2 * Math.PI) / length),
      0,
    );
    price = Math.round(
      history.firstPrice * Math.exp((history.growth * age) / 365) * (1 + history.volatility * wave),
    );
    knownPrices.set(day, price);
  }
  return price;
}

const percent = (part: number) => Math.round(part * 10_000) / 100;
function yieldsOf(
  history: PriceHistory,
  interest: number,
  day: Day,
): NonNullable<PlanFund['performance']> {
  const since = (from: Day) => {
    const years = daysBetween(from, day) / 365.25;
    if (from < history.firstDay || years <= 0) return undefined;
    const grown = priceOf(history, day) / priceOf(history, from);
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
    lifeTimeYield: since(history.firstDay),
  };
}

export const performanceOf = (one: Fund, day: Day) =>
  yieldsOf(one, one.interest ?? 0, bankingDayOnOrBefore(day));
/** Returns the index that a fund is compared with. Funds with a constant price have none. */
export function benchmarkOf({ assetClass }: Fund, day: Day): PlanFund['benchmarkPerformance'] {
  const index = indices[assetClass];
  return index && { name: index.name, ...yieldsOf(index, 0, bankingDayOnOrBefore(day)) };
}
