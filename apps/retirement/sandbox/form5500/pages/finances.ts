/*
 * Declares the questions on assets, debts, income, expenses and single investments, along with the
 * totals drawn from them. Totals are formulas in text form, put together from question keys when
 * the module loads; no amounts are added here. The lists of keys feed those formulas, while the
 * questions are written out separately, so the two have to be kept in step.
 */
import { range } from 'es-toolkit';
import {
  currencyQuestion,
  formPage,
  formSection,
  questionGrouping,
  requiredRule,
  textQuestion,
} from '../questions';

/**
 * The options in `more` go to both questions, not to the grouping. That is why `divider` is added
 * by spreading the returned grouping where it is needed.
 */
const bothDays = (key: string, displayName: string, more = {}) =>
  questionGrouping(
    2,
    [
      currencyQuestion(`${key}_BEGIN`, 'On the first day', more),
      currencyQuestion(`${key}_END`, 'On the last day', more),
    ],
    { displayName },
  );
/**
 * Totals for the first and the last day. They are calculated from questions whose keys have the
 * same endings.
 */
const totals = (key: string, displayName: string, expression: (day: 'BEGIN' | 'END') => string) =>
  questionGrouping(
    2,
    [
      currencyQuestion(`${key}_BEGIN`, 'On the first day', {
        calcExpression: `calc:${expression('BEGIN')}`,
      }),
      currencyQuestion(`${key}_END`, 'On the last day', {
        calcExpression: `calc:${expression('END')}`,
      }),
    ],
    { displayName },
  );
/**
 * Joins keys into the text of a formula: 'INTEREST' and 'DIVIDENDS' give 'INTEREST + DIVIDENDS'.
 */
const sumOf = (keys: readonly string[]) => keys.join(' + ');

/**
 * Keys without the ending for the day. For the first day the formula starts with `CASH_BEGIN +
 * RECEIVABLE_BEGIN`. An asset that has questions in section 40 but no key here would be absent
 * from the total.
 */
const assets = ['CASH', 'RECEIVABLE', 'FUNDS', 'CONTRACTS', 'LOANS'] as const;
/**
 * These keys are used in the formula as they stand, because income is asked once for the year and
 * not for two days.
 */
const income = [
  'EMPLOYER_CONTRIBUTIONS',
  'PEOPLE_CONTRIBUTIONS',
  'ROLLOVERS',
  'INTEREST',
  'DIVIDENDS',
  'GAINS',
] as const;
/**
 * The same holds for expenses: a new question in section 43 counts in `EXPENSES` only if its key
 * is added here.
 */
const expenses = ['BENEFITS_PAID', 'CORRECTIONS_PAID', 'FEES_PAID'] as const;

/** The keys of the questions about each investment. */
export const holdings = range(1, 101).map((number) => ({
  number,
  name: `HOLDING_${number}_NAME`,
  cost: `HOLDING_${number}_COST`,
  value: `HOLDING_${number}_VALUE`,
}));

/**
 * The totals build on each other: `ASSETS` goes into `NET_ASSETS`, and its first-day value goes
 * into `EXPECTED_ASSETS` together with `RESULT`. With net assets of 1,000 on the first day, a
 * result of 200 and 50 moved away, the expected assets are 1,150. `ASSETS_MOVED` is asked on the
 * benefits page. The end of `range` is exclusive, so there are 100 investments, and `HOLDINGS`
 * adds up `HOLDING_1_VALUE` to `HOLDING_100_VALUE`.
 */
export const financesPage = formPage(0, 'FINANCES', 'Plan finances', [
  formSection(40, 'Assets', [
    bothDays('CASH', 'Cash'),
    bothDays('RECEIVABLE', 'Contributions receivable'),
    bothDays('FUNDS', 'Funds and other investments', { validationRules: requiredRule }),
    bothDays('CONTRACTS', 'Contracts with insurance carriers'),
    { ...bothDays('LOANS', 'Loans to participants'), divider: true },
    totals('ASSETS', 'All assets', (day) => sumOf(assets.map((key) => `${key}_${day}`))),
  ]),
  formSection(41, 'Debts', [
    bothDays('BENEFITS_OWED', 'Benefits due'),
    { ...bothDays('OTHER_DEBTS', 'Other debts'), divider: true },
    totals(
      'NET_ASSETS',
      'Assets less debts',
      (day) => `ASSETS_${day} - BENEFITS_OWED_${day} - OTHER_DEBTS_${day}`,
    ),
  ]),
  formSection(42, 'Income', [
    questionGrouping(2, [
      currencyQuestion('EMPLOYER_CONTRIBUTIONS', 'Employer contributions', {
        validationRules: requiredRule,
      }),
      currencyQuestion('PEOPLE_CONTRIBUTIONS', 'Participant contributions', {
        validationRules: requiredRule,
      }),
      currencyQuestion('ROLLOVERS', 'Rollovers from other plans'),
      currencyQuestion('INTEREST', 'Interest'),
      currencyQuestion('DIVIDENDS', 'Dividends'),
      currencyQuestion('GAINS', 'Gains (enter losses with a minus sign)'),
      currencyQuestion('INCOME', 'All income', { calcExpression: `calc:${sumOf(income)}` }),
    ]),
  ]),
  formSection(43, 'Expenses', [
    questionGrouping(2, [
      currencyQuestion('BENEFITS_PAID', 'Benefits'),
      currencyQuestion('CORRECTIONS_PAID', 'Refunded contributions'),
      currencyQuestion('FEES_PAID', 'Fees', {
        tooltip: 'Everything the plan paid for its administration.',
      }),
      currencyQuestion('EXPENSES', 'All expenses', { calcExpression: `calc:${sumOf(expenses)}` }),
    ]),
  ]),
  formSection(
    44,
    'Result of the year',
    [
      questionGrouping(2, [
        currencyQuestion('RESULT', 'Income less expenses', {
          calcExpression: 'calc:INCOME - EXPENSES',
        }),
        currencyQuestion('EXPECTED_ASSETS', 'Calculated assets on the last day', {
          calcExpression: 'calc:NET_ASSETS_BEGIN + RESULT - ASSETS_MOVED',
        }),
      ]),
    ],
    { summaryType: 'NO_EDIT' },
  ),
  formSection(
    45,
    'Investments on the last day',
    holdings.map(({ number, name, cost, value }) =>
      questionGrouping(
        3,
        [
          textQuestion(name, 'Investment'),
          currencyQuestion(cost, 'Bought for'),
          currencyQuestion(value, 'Worth'),
        ],
        {
          displayName: `Investment ${number}`,
        },
      ),
    ),
    { helpText: 'List each investment the plan held on the last day, with its cost.' },
  ),
  formSection(
    46,
    'Investments together',
    [
      questionGrouping(1, [
        currencyQuestion('HOLDINGS', 'Worth of the list', {
          calcExpression: `calc:${sumOf(holdings.map(({ value }) => value))}`,
        }),
      ]),
    ],
    { summaryType: 'NO_EDIT' },
  ),
]);
