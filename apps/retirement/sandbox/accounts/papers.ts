import type { Day } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { fileAnswer } from '@vandrel/sandbox/file-answer';
import { reportFormats, type TitledTable } from '@vandrel/sandbox/files';
import type { Account } from './account';
import { activityIn, holdingsOn } from './activity';
import { bankingDayOnOrBefore } from './banking-days';
import { benchmarkOf, type Fund, performanceOf, priceOf } from './funds';
import { unitsPerShare } from './ledger';
import type { Language } from './movement-texts';

const amount = (figure: number | undefined) => new BigDecimal(figure ?? 0);

export const pdfAnswer = async (name: string, sheet: TitledTable) =>
  fileAnswer(
    new Uint8Array(await reportFormats.PDF.make(sheet)),
    reportFormats.PDF.type,
    'attachment',
    `${name}.pdf`,
  );

const words = {
  en: {
    statement: 'Quarterly statement',
    fund: 'Fund',
    price: 'Price',
    shares: 'Shares',
    value: 'Value',
    balance: 'Balance',
    total: 'Total',
  },
  es: {
    statement: 'Estado trimestral',
    fund: 'Fondo',
    price: 'Precio',
    shares: 'Participaciones',
    value: 'Valor',
    balance: 'Saldo',
    total: 'Total',
  },
} as const;
const sums: Readonly<Record<string, Record<Language, string>>> = {
  STARTING_BALANCE: { en: 'Starting balance', es: 'Saldo inicial' },
  CONTRIBUTIONS: { en: 'Contributions', es: 'Aportes' },
  GAINS_LOSSES: { en: 'Gains and losses', es: 'Ganancias y pérdidas' },
  GAINS_LOSSES_2: { en: 'Interest', es: 'Intereses' },
  FEES: { en: 'Fees', es: 'Comisiones' },
  LOANS: { en: 'Loans', es: 'Préstamos' },
  LOAN_REPAYMENTS: { en: 'Loan repayments', es: 'Pagos de préstamos' },
  ROLLOVERS: { en: 'Rollovers', es: 'Traspasos' },
  WITHDRAWALS: { en: 'Withdrawals', es: 'Retiros' },
  FORFEITURES: { en: 'Forfeitures', es: 'Fondos no adquiridos' },
  ENDING_BALANCE: { en: 'Ending balance', es: 'Saldo final' },
};

export function statementSheet(
  account: Account,
  [from, to]: readonly [Day, Day],
  language: Language,
): TitledTable {
  const { entries, employeeNumber, standing } = account;
  const { summary = [] } = activityIn([from, to], [{ employeeNumber, entries }], language);
  const { firstName = '', lastName = '' } = standing.details;
  const text = words[language];
  return {
    title: text.statement,
    subtitle: `${firstName} ${lastName} · ${from} – ${to}`,
    head: summary.map(
      ({ activity, value }) => `${sums[activity]![language]}: ${amount(value).toString(2)}`,
    ),
    columns: [text.fund, text.price, text.shares, text.value],
    rows: holdingsOn(to, entries).map(({ fund, shares, cents }) => [
      fund.description,
      amount(priceOf(fund, to) / 100),
      `${shares / unitsPerShare}`,
      amount(cents / 100),
    ]),
  };
}

export function fundSheet(fund: Fund, paper: 'fact-sheet' | 'prospectus', today: Day): TitledTable {
  const isProspectus = paper === 'prospectus';
  const performance = performanceOf(fund, today);
  const benchmark = benchmarkOf(fund, today);
  const spans = {
    threeMonthYield: '3 months',
    yearToDateYield: 'This year',
    oneYearYield: '1 year',
    threeYearYield: '3 years',
    fiveYearYield: '5 years',
    tenYearYield: '10 years',
    lifeTimeYield: 'Since it began',
  } as const;
  return {
    title: fund.description,
    subtitle: `${isProspectus ? 'Prospectus' : 'Fact sheet'} · ${bankingDayOnOrBefore(today)}`,
    head: [
      `${fund.publicTickerSymbol ?? 'Not traded'} · since ${fund.firstDay}`,
      ...(isProspectus
        ? ['Shares may be worth less than they cost. Read this before you invest.']
        : []),
    ],
    columns: ['', 'Fund, percent a year', benchmark?.name ?? ''],
    rows: Object.entries(spans).map(([span, label]) => [
      label,
      amount(performance[span as keyof typeof spans]),
      benchmark ? amount(benchmark[span as keyof typeof spans]) : '',
    ]),
  };
}

const daysOfQuarter: Readonly<Record<string, readonly [first: string, last: string]>> = {
  1: ['01-01', '03-31'],
  2: ['04-01', '06-30'],
  3: ['07-01', '09-30'],
  4: ['10-01', '12-31'],
};
/** Returns the first and last day of a quarter. `name` is for example "2026-3". */
export function quarterIn(name: string | undefined): readonly [Day, Day] | undefined {
  const [, year, quarter] = /^(\d{4})-([1-4])$/.exec(name ?? '') ?? [];
  if (!year) return undefined;
  const [firstDay, lastDay] = daysOfQuarter[quarter!]!;
  return [`${year}-${firstDay}`, `${year}-${lastDay}`];
}
